#pragma once

#include "engine/core/Ref.h"

class Component_Lumo_UberShop;
class Component_Lumo_UITransition;

namespace engine {
class Grid;
class SceneObject;
} // namespace engine

// A menu of rows that comes over the shop and gives way to it again: the gem store and the offers' menu. Each HUD has
// its own, so its parts are looked up anew when a scene has taken them away.
struct MenuOverShop {
	engine::Ref<engine::SceneObject> menu;
	engine::Ref<Component_Lumo_UITransition> transition;
	engine::Ref<engine::Grid> grid;
	// The player came from the shop, which opens again when this menu closes.
	bool isRevealedViaShop = false;

	// The shop's panel. The map has none.
	static engine::Ref<Component_Lumo_UberShop> Shop();

	// Looks up what is gone, below this object of the HUD. False, with a report, when something is missing there.
	bool Find(engine::Ref<engine::SceneObject> menuOfHud);
	bool IsShowing() const;
	void Hide();
};
