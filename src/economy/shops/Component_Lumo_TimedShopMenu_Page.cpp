// The merchant's page of the shop panel.
#include "app/Game.h"
#include "economy/Currencies.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/Component_Lumo_TimedShopMenu_Scroll_Item.h"
#include "economy/shops/ShopPages.h"
#include "economy/shops/ShopSaveManager.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/assets/PrefabNames.h"
#include "save/records/SaveData_Shop.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <utility>

using ShopPages::Hud;

namespace Component_Lumo_TimedShopMenu {

namespace {

engine::Ref<engine::Grid> Grid() {
	return ShopPages::GridOf(&Hud::TimedShopMenu_Grid);
}

bool HasMysteryRow() {
	return smartTimedShopIds.size() > MYSTERY_POSITION;
}

// How many rows of the stock are on sale.
size_t OfferCount() {
	// While the mystery row is locked the count stops at 3, so loops visit positions 0 to 2 and
	// the panel stands for the fourth. Once those three are sold out it is the whole stock, and
	// with no stock it is 0.
	return HasMysteryRow() && !IsMysteryItemUnlocked() ? MYSTERY_POSITION : smartTimedShopIds.size();
}

} // namespace

void RefreshCountButtonAndPips() {
	if (!Game::InAHomeArea())
		return;
	TimedShopCount = 0;
	for (size_t position = 0; position < OfferCount(); position++) {
		Row row = smartTimedShopIds[position];
		// The condition adds 1 or 0. Two offers within the player's means and one sold out make 2.
		TimedShopCount += ShopSaveManager::GetSaveDataForTimedShopDefinition(row) && !IsSoldOut(position) &&
						  Currencies::CanAfford(row->CurrencyType, row->GetCurrentCost());
	}
	TimedShopNewItemCount = HasStockBeenSeen() ? 0 : 1;
	ShopPages::RefreshShopButton();
}

void MenuButtonPressed() {
	TriggerTimedShopMenu();
}

void TriggerTimedShopMenu() {
	// An empty list is the sign that the page is not built. If AddAllMenuItems finds no home area
	// or no grid, the list stays empty and the next opening tries again.
	if (Lumo_MenuItems.empty())
		AddAllMenuItems();
	else
		UpdateAllMenuItems();
	ShopPages::Show(&Hud::TimedShopMenu_Container);
}

void HideTimedShopMenu() {
	ShopPages::Hide(&Hud::TimedShopMenu_Container);
}

void AddAllMenuItems() {
	if (!Game::InAHomeArea() || !Grid())
		return;
	for (size_t position = 0; position < OfferCount(); position++) {
		Row row = smartTimedShopIds[position];
		std::shared_ptr<SaveData_TimedShopEntry> entry = ShopSaveManager::GetSaveDataForTimedShopDefinition(row);
		// Only the mystery row can start hidden, and only while none of it has been bought. The
		// reveal itself is not saved, so a page built anew hides an unbought one again.
		AddItem(row, position == MYSTERY_POSITION && entry && entry->m_timesPurchased == 0);
	}
	if (HasMysteryRow() && !IsMysteryItemUnlocked())
		AddMysteryPanel();
}

void UpdateAllMenuItems() {
	// This loop has to end before AddItem runs below, because AddItem appends to the same list.
	for (engine::Ref<Component_Lumo_TimedShopMenu_Scroll_Item> offer : Lumo_MenuItems)
		offer->UpdateInfo();
	if (!Lumo_MysteryItemUnlockPanel)
		return;
	Lumo_MysteryItemUnlockPanel->RefreshTicks();
	if (IsMysteryItemUnlocked()) {
		// The reference is emptied as the panel is removed, so the next update returns early and
		// the offer is added once. The panel is only made when there is a fourth row, which is why
		// the position exists. The offer arrives hidden and waits for a tap.
		ShopPages::RemoveLine(std::exchange(Lumo_MysteryItemUnlockPanel, nullptr)->Object());
		AddItem(smartTimedShopIds.at(MYSTERY_POSITION), true);
	}
}

void AddItem(Row row, bool isItemLocked) {
	auto offer = ShopPages::AddLine(Grid(), PrefabDB::kPrefabName_Lumo_TimedShopMenu_Scroll_Item)
					 ->Get<Component_Lumo_TimedShopMenu_Scroll_Item>();
	// The row is set before the offer joins the list, since UpdateAllMenuItems refreshes its
	// members through their rows.
	offer->SetInfo(row, isItemLocked);
	Lumo_MenuItems.push_back(offer);
}

void AddMysteryPanel() {
	Lumo_MysteryItemUnlockPanel = ShopPages::AddLine(Grid(), PrefabDB::kPrefabName_Lumo_TimedShopMenu_Mystery_Item)
									  ->Get<Component_Lumo_TimedShopMenu_Mystery_Item>();
	Lumo_MysteryItemUnlockPanel->RefreshTicks();
}

// Called before the stock is drawn or loaded, because the offers on the page still hold rows of
// the old one.
void ClearPage() {
	ShopPages::RemoveAllLines(Grid());
	SceneChangeCleanup();
}

// The counts are only taken in a home area, and must not follow the player into a level.
void SceneChangeCleanup() {
	Lumo_MenuItems.clear();
	Lumo_MysteryItemUnlockPanel = nullptr;
	TimedShopCount = TimedShopNewItemCount = 0;
}

} // namespace Component_Lumo_TimedShopMenu
