#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The gem store: a row for each pack that is sold for money. Each opening first asks the partner's mall for the prices.
class Component_Lumo_PremiumCurrencyMenu : public engine::Component {
public:
	// Opens the store once the mall has answered. Opened from the shop's panel, it brings that back when it closes.
	static void TriggerMenu(bool isRevealedFromShop) { NotBuilt("shops"); }
	static void HideMenu() { NotBuilt("shops"); }
	static void SceneChangeCleanup() { NotBuilt("shops"); }
};
