/*
 * Runs the page of the build menu and the counts behind its button. TriggerBuildMenu makes the
 * lines if the list is empty and refreshes them otherwise, then sorts them and shows the page.
 * SceneChangeCleanup empties the list, so that the next opening makes new lines. The counts come
 * from the catalogue rows and not from the lines, so they don't need the menu to have been opened.
 */
#include "economy/shops/Component_Lumo_BuildMenu.h"

#include "app/Game.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "economy/shops/Component_Lumo_BuildMenu_Scroll_Item.h"
#include "economy/shops/ShopPages.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>

using engine::Ref;
using ShopPages::Hud;

namespace Component_Lumo_BuildMenu {

void BuildMenuButtonPressed() {
	TriggerBuildMenu();
}

void TriggerBuildMenu() {
	Ref<engine::Grid> grid = ShopPages::GridOf(&Hud::BuildMenu_Grid);
	if (!grid)
		return;
	if (Lumo_MenuItems.empty())
		AddAllMenuItems();
	else
		UpdateAllMenuItems();
	// Sorting comes after the refresh, and at each opening, because locks may have changed since
	// the last one.
	ReorderItem(grid, Lumo_MenuItems);
	ShopPages::Show(&Hud::BuildMenu_Container);
	if (Ref<Component_Lumo_UITransition> banner = Hud::Instance()->Obj_BuildButtonSpendBannerTransitioner)
		banner->HideImmediate();
}

void HideBuildMenu() {
	ShopPages::Hide(&Hud::BuildMenu_Container);
}

void AddAllMenuItems() {
	for (engine::Def<BuildMenu_ItemDefinition> row : MenuItemDefinitions) {
		if (!row->IsOfferedHere())
			continue;
		auto line = ShopPages::AddLine(ShopPages::GridOf(&Hud::BuildMenu_Grid),
									   PrefabDB::kPrefabName_Lumo_BuildMenu_Scroll_Item)
						->Get<Component_Lumo_BuildMenu_Scroll_Item>();
		line->SetInfo(row);
		Lumo_MenuItems.push_back(line);
	}
}

void UpdateAllMenuItems() {
	for (Ref<Component_Lumo_BuildMenu_Scroll_Item> line : Lumo_MenuItems)
		line->UpdateInfo();
}

void ReorderItem(Ref<engine::Grid> grid, Lines &lines) {
	// The vector itself is sorted, and the loop then carries its order over to the grid. Lines
	// that ComesBefore ranks as equal keep their earlier order.
	std::ranges::stable_sort(lines, ShopPages::ComesBefore);
	for (size_t place = 0; place < lines.size(); place++)
		ShopPages::PutAt(grid, lines[place], place);
}

void RefreshBuildCountButtonAndPips() {
	// Outside a level or home area the last counts stay as they were.
	if (!Game::InLevelOrHome())
		return;
	ShopPages::Count count;
	for (engine::Def<BuildMenu_ItemDefinition> row : MenuItemDefinitions)
		if (row->IsOfferedHere())
			count.Add(*row);
	IsBuildShopActive = count.isActive;
	BuildShopCount = count.payable;
	BuildShopUnlockCount = count.readyToUnlock;
	ShopPages::RefreshShopButton();
}

void ShowNoBuilders() {
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(ScriptLocalization::Script::Dialog_NoBuilders_Title(),
															  ScriptLocalization::Script::Dialog_NoBuilders_Body()),
		PopupAdditionMode::STACK);
}

void SceneChangeCleanup() {
	// This drops the references only. An empty list is what makes TriggerBuildMenu build the lines
	// again.
	Lumo_MenuItems.clear();
}

} // namespace Component_Lumo_BuildMenu
