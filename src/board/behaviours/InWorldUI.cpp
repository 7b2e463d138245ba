/*
 * Puts widgets on the board's panel and undoes the panel's own scale, so that they keep their
 * intended size in the world. Create makes a widget and hands it to Attach, which also takes
 * widgets made elsewhere.
 */
#include "board/behaviours/InWorldUI.h"

#include "board/grid/Board.h"
#include "board/meters/Component_ProgressMeter.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "foundation/assets/PrefabDB.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

Vec3 InWorldUI::ToPanelScale(Vec3 sizeInWorld) {
	Vec3 outer = Board::InWorldUIRoot()->Scale();
	// On a panel scaled to 0.5, a width of 2 becomes 4. Depth passes through unchanged.
	return {sizeInWorld.x / outer.x, sizeInWorld.y / outer.y, sizeInWorld.z};
}

bool InWorldUI::Attach(Ref<SceneObject> widget) {
	Ref<SceneObject> panel = Board::InWorldUIRoot();
	if (!widget || !panel)
		return false;
	widget->SetParent(panel, false);
	widget->SetLayerBelow(panel->Layer());
	widget->SetLocalRotation({});
	widget->SetLocalScale(ToPanelScale(Component_ProgressMeter::k_LumotoWorldProgressMeterScale));
	return true;
}

Ref<SceneObject> InWorldUI::Create(std::string_view templateName, Vec3 position) {
	Ref<SceneObject> panel = Board::InWorldUIRoot();
	Ref<SceneObject> widget = panel ? engine::Instantiate(PrefabDB::GetPrefab(templateName), panel) : nullptr;
	// The place is set last, once the widget hangs below its panel. Without a panel the result is
	// null.
	if (Attach(widget))
		widget->SetPosition(position);
	return widget;
}
