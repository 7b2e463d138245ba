#pragma once

#include "engine/core/Ref.h"

#include <vector>

class Component_Lumo_TimedShopMenu_Mystery_Item;
class Component_Lumo_TimedShopMenu_Scroll_Item;
class TimedShopMenu_ItemDefinition;

// The merchant's stall in the camp. It stocks one row of each of three price tiers, and a fourth, mystery row that is
// sold once the other three are sold out. The daily quest says when the stock is drawn anew.
namespace Component_Lumo_TimedShopMenu {

using Row = engine::Def<TimedShopMenu_ItemDefinition>;

// The place of the mystery row in the stock.
inline constexpr size_t MYSTERY_POSITION = 3;

// The catalogue, by tier.
inline std::vector<Row> Slot1MenuItemDefinitions;
inline std::vector<Row> Slot2MenuItemDefinitions;
inline std::vector<Row> Slot3MenuItemDefinitions;
inline std::vector<Row> SlotMysteryMenuItemDefinitions;
// One tier of the catalogue, and what it is called.
struct Tier {
	// The name is as the sheet writes it.
	const char *name;
	std::vector<Row> *rows;
};
inline constexpr Tier TIERS[] = {{"1", &Slot1MenuItemDefinitions},
								 {"2", &Slot2MenuItemDefinitions},
								 {"3", &Slot3MenuItemDefinitions},
								 {"Mystery", &SlotMysteryMenuItemDefinitions}};
// The stock, in the order of the tiers. ShopSaveManager holds its entries in the same order.
inline std::vector<Row> smartTimedShopIds;

// The page, as far as it is built in this scene.
inline std::vector<engine::Ref<Component_Lumo_TimedShopMenu_Scroll_Item>> Lumo_MenuItems;
inline engine::Ref<Component_Lumo_TimedShopMenu_Mystery_Item> Lumo_MysteryItemUnlockPanel;
// These two are as last counted: the offers that the player can buy now, and 1 while the stock has not been seen.
inline int TimedShopCount = 0;
inline int TimedShopNewItemCount = 0;

// The stock
// Draws a new one and saves it. With an empty tier there is none.
void GenerateItemsForSmartTimedShop();
// Draws a new one when none is saved, or when the saved one no longer fits the catalogue.
void LoadItemsForSmartTimedShopFromSave();
bool IsSoldOut(size_t position);
bool IsMysteryItemUnlocked();
bool HasStockBeenSeen();
void SetStockSeen(bool isSeen);
void RefreshCountButtonAndPips();

// The page
void MenuButtonPressed();
void TriggerTimedShopMenu();
void HideTimedShopMenu();
void AddAllMenuItems();
void UpdateAllMenuItems();
void AddItem(Row row, bool isItemLocked);
void AddMysteryPanel();
// Empties the page, so that its next opening builds it anew.
void ClearPage();
void SceneChangeCleanup();

} // namespace Component_Lumo_TimedShopMenu
