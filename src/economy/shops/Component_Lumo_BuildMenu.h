#pragma once

#include "engine/core/Ref.h"

#include <vector>

class BuildMenu_ItemDefinition;
class Component_Lumo_BuildMenu_Scroll_Item;
namespace engine {
class Grid;
}

// The menu that sells building sites. Its lines are built when it is first opened in a scene.
namespace Component_Lumo_BuildMenu {

using Lines = std::vector<engine::Ref<Component_Lumo_BuildMenu_Scroll_Item>>;

// The catalogue, in the order of its sheet.
inline std::vector<engine::Def<BuildMenu_ItemDefinition>> MenuItemDefinitions;
inline Lines Lumo_MenuItems;

// As last counted: whether a row is offered that isn't locked, how many of those the player can pay, and how many wait
// for the tap that unlocks them.
inline bool IsBuildShopActive = false;
inline int BuildShopCount = 0;
inline int BuildShopUnlockCount = 0;

void BuildMenuButtonPressed();
void TriggerBuildMenu();
void HideBuildMenu();
void AddAllMenuItems();
void UpdateAllMenuItems();
void ReorderItem(engine::Ref<engine::Grid> grid, Lines &lines);
void RefreshBuildCountButtonAndPips();
void ShowNoBuilders();
void SceneChangeCleanup();

} // namespace Component_Lumo_BuildMenu
