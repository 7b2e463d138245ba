#include "careless/Glance.h"

#include "app/Game.h"
#include "compliance/data_policy/GDPRDialogView.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Screen.h"
#include "engine/widgets/UITouch.h"
#include "engine/widgets/Widget.h"
#include "support/Journey.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"

#include <algorithm>

using engine::Ref;
using engine::SceneObject;

namespace careless {

namespace {

// Most dialogs fade in and are counted, and some do only one of the two. The parts of the HUD fade in too.
bool IsDialog(const SceneObject &object) {
	return object.Get<ModalDialogCounter>() || object.Get<GDPRDialogView>() ||
		   (object.Get<Component_Lumo_UITransition>() && !object.Name().starts_with("Place_"));
}

bool IsOnScreen(engine::Vec2 pixel) {
	return pixel.x >= 0 && pixel.y >= 0 && pixel.x < float(engine::Screen::Width()) &&
		   pixel.y < float(engine::Screen::Height());
}

} // namespace

Glance::Glance() : place(Game::GameState == GameStateID::InLevel ? Journey::Place() : engine::Scenes::Current()) {
	for (Ref<engine::Widget> widget : engine::Scenes::FindAll<engine::Widget>()) {
		Ref<SceneObject> object = widget->Object();
		if (!widget->ReceivesTouches() || !object->Get<engine::TouchListener>())
			continue;
		engine::Vec2 pixel = OnScreen(object);
		if (!IsOnScreen(pixel) || engine::UITouch::ObjectAt(pixel) != object)
			continue;
		std::string path = object->Name();
		for (; !IsDialog(*object) && object->Parent(); object = object->Parent())
			path = object->Parent()->Name() + "/" + path;
		targets.push_back({path, pixel});
		if (IsDialog(*object) && std::ranges::find(dialogs, object->Name()) == dialogs.end())
			dialogs.push_back(object->Name());
	}
}

} // namespace careless
