#pragma once

#include "engine/core/Component.h"

#include <memory>
#include <vector>

class Component_Lumo_BringHomeMenuItem;
class Component_Lumo_CloseWithBackButton;
class DrawnObject;
class MatchObjectDefinition;
struct SaveData_BringHome;
namespace engine {
class Grid;
}

// The menu after a win, in which the player picks what goes to the camp: rewards of the level and things from its
// board, some free and some for gems. The HUD owns its widgets and ends it; the component itself only minds the back
// key.
class Component_Lumo_BringHomeMenu : public engine::Component {
public:
	using Rows = std::vector<engine::Ref<Component_Lumo_BringHomeMenuItem>>;
	using Kind = engine::Def<MatchObjectDefinition>;

	// The rows, in the order in which they were added.
	static Rows Lumo_MenuItems;
	static inline int s_numSelected = 0;
	// What the ticked rows have taken from the purse. Until the choice is made, saves count these gems as the player's.
	static inline int GemsOnHold = 0;

	// Opens the menu. Without any row the win goes on at once.
	static void TriggerBringHomeMenu();
	static void AddAllMenuItems();
	// A kind that is none gets no row, and the answer is false.
	static bool AddMenuItem(engine::Ref<engine::Grid> grid, Kind def, bool isFreeItem, int count);
	static void AddMenuItem(engine::Ref<engine::Grid> grid, engine::Ref<DrawnObject> obj, bool isFreeItem);
	static void AddVictoryChestMenuItem(engine::Ref<engine::Grid> grid, Kind def);

	// Whether the player is choosing: from the opening until the menu is hidden.
	static bool IsOpen() { return s_isOpen; }
	static void UpdateNumSelected(int delta);
	static void UpdateAffordabilityOfAllItems();
	static Rows GetSelectedItems();
	// The record of all that waits for the camp: older things first, then what is ticked. It is none when nothing is
	// ticked.
	static std::shared_ptr<SaveData_BringHome> GetSaveDataObject();
	static void TrackSelectedPurchases();
	static void HideMenu();
	static void SceneChangeCleanup();

	static void Describe(engine::Description<Component_Lumo_BringHomeMenu> &d);

private:
	void Awake() override;
	void Update() override;
	void OnDestroy() override;

	static inline bool s_isOpen = false;
	engine::Ref<Component_Lumo_CloseWithBackButton> m_closer;
};
