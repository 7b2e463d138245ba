#pragma once

#include "economy/shops/ShopButtonID.h"
#include "engine/core/Callback.h"
#include "engine/core/Ref.h"

#include <map>
#include <string>
#include <vector>

class Component_Lumo_ShopMenu_Scroll_Item;
class ShopMenu_ItemDefinition;
namespace engine {
class Grid;
}

// The shop for chests and eggs, with a view for each. A level's shop tags say which rows it offers. The lines of a view
// are built when it is first opened in a scene.
namespace Component_Lumo_ShopMenu {

using Rows = std::vector<engine::Def<ShopMenu_ItemDefinition>>;
using Lines = std::vector<engine::Ref<Component_Lumo_ShopMenu_Scroll_Item>>;

// The catalogue. A row with several tags stands in several lists.
inline std::map<std::string, Rows, std::less<>> MenuItemDefinitionsPerTag;
inline Lines Lumo_ChestButton_ShopItems;
inline Lines Lumo_EggButton_ShopItems;
inline ShopButtonID s_mostRecentShopButton = ShopButtonID::NONE;

// As last counted: whether a view has a row that isn't locked, how many of those the player can pay, and how many wait
// for the tap that unlocks them.
inline bool IsShopActive = false;
inline bool IsEggShopActive = false;
inline int ShopCount = 0;
inline int EggShopCount = 0;
inline int ShopReadyToUnlockCount = 0;
inline int EggShopReadyToUnlockCount = 0;

void ShopMenuButtonPressed(ShopButtonID view);
void TriggerShopMenu(ShopButtonID view);
void TriggerShopMenu_Finalize(ShopButtonID view);
void Hide();
// Tells whether the tutorial of a challenge waits for the player to open the shop.
bool IsTutorialAtShopButton();

Rows GetCandidateShopItemDefinitions(ShopButtonID view);
// The one that the fewest further stars unlock. None when all are unlocked.
engine::Def<ShopMenu_ItemDefinition> GetNextUnlockableItemFromCandidateList(const Rows &candidates);
void AddAllMenuItems(ShopButtonID view, const engine::Callback<ShopButtonID> &done);
void AddAllMenuItems_FilterAndAdd(engine::Ref<engine::Grid> grid, Lines &lines, ShopButtonID view,
								  const engine::Callback<ShopButtonID> &done);
void UpdateAllMenuItems(ShopButtonID view);
void RefreshCurrentlyShowingMenuItems();
void ReoderItems(engine::Ref<engine::Grid> grid, Lines &lines);

void RefreshShopCountButtonAndPips();
void RefreshShopCountButtonAndPips_ChestButtonFilter();
void RefreshShopCountButtonAndPips_EggButtonFilter();

// Empties both views, so that their next opening builds them anew.
void ClearGrid();
void SceneChangeCleanup();

} // namespace Component_Lumo_ShopMenu
