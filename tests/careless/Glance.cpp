/*
 * Takes a snapshot of what a finger could reach at this moment. Each touchable widget in the
 * scenes is projected through the cameras to a pixel, and is kept if a touch there would really
 * land on it. A walk up its parents then builds its path and finds the dialog that it belongs to.
 */
#include "careless/Glance.h"

#include "app/Game.h"
#include "compliance/data_policy/GDPRDialogView.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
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

// The windows of the platform's kits have cameras of their own.
std::optional<engine::Vec2> WhereToTouch(engine::Widget &widget) {
	for (const engine::Camera *camera : engine::Camera::InOrder()) {
		if (!camera->Draws(widget.Object()->Layer()))
			continue;
		engine::Vec2 pixel = camera->WorldToScreen(engine::Vec3(widget.WorldBounds().Center())).XY();
		// The hit test drops a widget whose center is covered by something else, even if its edges
		// are free.
		if (IsOnScreen(pixel) && engine::UITouch::ObjectAt(pixel) == widget.Object())
			return pixel;
	}
	return {};
}

} // namespace

bool IsOnScreen(engine::Vec2 pixel) {
	// The far edges are excluded: on a screen 100 wide, x = 99 counts and x = 100 doesn't.
	return pixel.x >= 0 && pixel.y >= 0 && pixel.x < float(engine::Screen::Width()) &&
		   pixel.y < float(engine::Screen::Height());
}

Glance::Glance() : place(Game::GameState == GameStateID::InLevel ? Journey::Place() : engine::Scenes::Current()) {
	for (Ref<engine::Widget> widget : engine::Scenes::FindAll<engine::Widget>()) {
		Ref<SceneObject> object = widget->Object();
		if (!widget->ReceivesTouches() || !object->Get<engine::TouchListener>())
			continue;
		std::optional<engine::Vec2> pixel = WhereToTouch(*widget);
		if (!pixel)
			continue;
		std::string path = object->Name();
		// The walk ends at the dialog or at an object without a parent. IsDialog is asked again
		// below to tell these two ends apart.
		for (; !IsDialog(*object) && object->Parent(); object = object->Parent())
			path = object->Parent()->Name() + "/" + path;
		targets.push_back({path, *pixel});
		if (IsDialog(*object) && std::ranges::find(dialogs, object->Name()) == dialogs.end())
			dialogs.push_back(object->Name());
	}
}

} // namespace careless
