/*
 * Runs the shop page in its two views, chests and eggs, each with its own grid and list of lines.
 * TriggerShopMenu makes the lines when a view's list is empty and refreshes them otherwise; both
 * ways end in TriggerShopMenu_Finalize, which sorts them, shows the view and moves the tutorial
 * on. The rows on sale come from GetCandidateShopItemDefinitions, which goes by the level's tags
 * and the row's flag for the view. The counts start from the same candidates, so they don't need
 * the lines.
 */
#include "economy/shops/Component_Lumo_ShopMenu.h"

#include "app/Game.h"
#include "economy/shops/Component_Lumo_ShopMenu_Scroll_Item.h"
#include "economy/shops/ShopMenu_ItemDefinition.h"
#include "economy/shops/ShopPages.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/assets/PrefabNames.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/OneWrite.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>

using engine::Ref;
using ShopPages::Hud;
using TutorialState = HwChallengeLevelController::TutorialState;

namespace Component_Lumo_ShopMenu {

namespace {

Lines &LinesOf(ShopButtonID view) {
	// A view other than ChestShop, NONE included, gets the egg list, and GridOf follows the same
	// rule.
	return view == ShopButtonID::ChestShop ? Lumo_ChestButton_ShopItems : Lumo_EggButton_ShopItems;
}

Ref<engine::Grid> GridOf(ShopButtonID view) {
	return ShopPages::GridOf(view == ShopButtonID::ChestShop ? &Hud::ShopMenu_Grid : &Hud::EggMenu_Grid);
}

TutorialState StateOfTutorial() {
	return HwChallengeLevelController::Exists() ? HwChallengeLevelController::Instance()->ShopTutorialState
												: TutorialState::Disabled;
}

} // namespace

// ---- Opening ----

void ShopMenuButtonPressed(ShopButtonID view) {
	TriggerShopMenu(view);
}

void TriggerShopMenu(ShopButtonID view) {
	// Set before the grid is checked, as RefreshCurrentlyShowingMenuItems goes by the view last
	// asked for.
	s_mostRecentShopButton = view;
	if (!GridOf(view))
		return;
	// No row is a candidate for NONE, so building lines for it would be pointless. It goes on with
	// whatever egg lines exist.
	if (view != ShopButtonID::NONE && LinesOf(view).empty()) {
		AddAllMenuItems(view, TriggerShopMenu_Finalize);
		return;
	}
	UpdateAllMenuItems(view);
	TriggerShopMenu_Finalize(view);
}

void TriggerShopMenu_Finalize(ShopButtonID view) {
	ReoderItems(GridOf(view), LinesOf(view));
	ShopPages::Show(view == ShopButtonID::ChestShop ? &Hud::ShopMenu_Container : &Hud::EggMenu_Container);
	if (Ref<Component_Lumo_UITransition> banner = Hud::Instance()->Obj_EggButtonSpendBannerTransitioner;
		banner && view == ShopButtonID::EggShop)
		banner->HideImmediate();
	// The state moves on only from ShowShopButton, so later openings leave the tutorial alone.
	// Instance() can be used here because StateOfTutorial gives Disabled when there is no
	// controller.
	if (IsTutorialAtShopButton())
		HwChallengeLevelController::Instance()->ShopTutorialState = TutorialState::ShopIsOpen;
}

bool IsTutorialAtShopButton() {
	return StateOfTutorial() == TutorialState::ShowShopButton && BrightmarrowAppConfig::CHALLENGE_LEVELS_ENABLED();
}

// One view may still be fading while the other shows.
void Hide() {
	ShopPages::Hide(&Hud::ShopMenu_Container);
	ShopPages::Hide(&Hud::EggMenu_Container);
}

// ---- Rows and lines ----

Rows GetCandidateShopItemDefinitions(ShopButtonID view) {
	Rows candidates;
	auto addRowsOf = [&](std::string_view tag) {
		auto tagged = MenuItemDefinitionsPerTag.find(tag);
		if (tagged == MenuItemDefinitionsPerTag.end())
			return;
		for (engine::Def<ShopMenu_ItemDefinition> row : tagged->second) {
			bool isInView = (view == ShopButtonID::EggShop && row->ShowInShopMenu_Eggs) ||
							(view == ShopButtonID::ChestShop && row->ShowInShopMenu_Chest);
			// A row that bears two of the level's tags is met twice but added once, at its first
			// place.
			if (isInView && std::ranges::find(candidates, row) == candidates.end())
				candidates.push_back(row);
		}
	};
	// The tutorial's rows come first, and they don't need the level to list their tag.
	if (StateOfTutorial() != TutorialState::Disabled)
		addRowsOf("shop_tutorial");
	if (Game::InLevelOrHome())
		for (const std::string &tag : Game::Instance->CurrentLevel->Data->ShopTags)
			addRowsOf(tag);
	return candidates;
}

engine::Def<ShopMenu_ItemDefinition> GetNextUnlockableItemFromCandidateList(const Rows &candidates) {
	engine::Def<ShopMenu_ItemDefinition> next;
	for (engine::Def<ShopMenu_ItemDefinition> row : candidates)
		if (!row->Unlocked() && (!next || row->UnlockIn() < next->UnlockIn()))
			next = row;
	return next;
}

void AddAllMenuItems(ShopButtonID view, const engine::Callback<ShopButtonID> &done) {
	AddAllMenuItems_FilterAndAdd(GridOf(view), LinesOf(view), view, done);
}

void AddAllMenuItems_FilterAndAdd(Ref<engine::Grid> grid, Lines &lines, ShopButtonID view,
								  const engine::Callback<ShopButtonID> &done) {
	// Each limited row saves when it is first shown.
	HwSaveLoad::InOneWrite([&] {
		for (engine::Def<ShopMenu_ItemDefinition> row : GetCandidateShopItemDefinitions(view)) {
			if (!row->CanShowInShop())
				continue;
			auto line = ShopPages::AddLine(grid, PrefabDB::kPrefabName_Lumo_ShopMenu_Scroll_Item)
							->Get<Component_Lumo_ShopMenu_Scroll_Item>();
			line->SetInfo(row, view);
			lines.push_back(line);
		}
	});
	// Called even when no row was added, so that an empty view still opens.
	done(view);
}

void UpdateAllMenuItems(ShopButtonID view) {
	for (Ref<Component_Lumo_ShopMenu_Scroll_Item> line : LinesOf(view))
		line->UpdateInfo();
}

void RefreshCurrentlyShowingMenuItems() {
	UpdateAllMenuItems(s_mostRecentShopButton);
}

void ReoderItems(Ref<engine::Grid> grid, Lines &lines) {
	// Equal lines keep their order, which at first is that of the candidates.
	std::ranges::stable_sort(lines, ShopPages::ComesBefore);
	for (size_t place = 0; place < lines.size(); place++)
		ShopPages::PutAt(grid, lines[place], place);
}

// ---- Counts ----

void RefreshShopCountButtonAndPips() {
	// The event test below reads CurrentLevel, so it is made only in a level or home area.
	// Elsewhere the old counts stay.
	if (!Game::InLevelOrHome())
		return;
	bool isEvent = Game::Instance->CurrentLevel->Data->IsEventLevel();
	// An event level has no egg counts, and the egg filter that would overwrite the old ones is
	// skipped there. They are cleared before the chest filter runs, because that one already
	// refreshes the shop button.
	if (isEvent) {
		IsEggShopActive = false;
		EggShopCount = EggShopReadyToUnlockCount = 0;
	}
	RefreshShopCountButtonAndPips_ChestButtonFilter();
	if (!isEvent)
		RefreshShopCountButtonAndPips_EggButtonFilter();
}

// Unlike the eggs, chests count before their discovery is made.
void RefreshShopCountButtonAndPips_ChestButtonFilter() {
	ShopPages::Count count;
	for (engine::Def<ShopMenu_ItemDefinition> row : GetCandidateShopItemDefinitions(ShopButtonID::ChestShop))
		count.Add(*row);
	IsShopActive = count.isActive;
	ShopCount = count.payable;
	ShopReadyToUnlockCount = count.readyToUnlock;
	ShopPages::RefreshShopButton();
}

void RefreshShopCountButtonAndPips_EggButtonFilter() {
	ShopPages::Count count;
	for (engine::Def<ShopMenu_ItemDefinition> row : GetCandidateShopItemDefinitions(ShopButtonID::EggShop))
		if (row->CanShowInShop())
			count.Add(*row);
	IsEggShopActive = count.isActive;
	EggShopCount = count.payable;
	EggShopReadyToUnlockCount = count.readyToUnlock;
	ShopPages::RefreshShopButton();
}

// ---- Cleaning up ----

void ClearGrid() {
	ShopPages::RemoveAllLines(GridOf(ShopButtonID::ChestShop));
	ShopPages::RemoveAllLines(GridOf(ShopButtonID::EggShop));
	// The lists must be emptied along with the grids. If they stayed full, the next opening would
	// refresh the removed lines instead of making new ones.
	SceneChangeCleanup();
}

void SceneChangeCleanup() {
	Lumo_ChestButton_ShopItems.clear();
	Lumo_EggButton_ShopItems.clear();
}

} // namespace Component_Lumo_ShopMenu
