#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// The list of the offers that the makers have made to this player. Without an offer it doesn't open.
class Component_Lumo_CRMOfferMenu : public engine::Component {
public:
	// Opened from the shop's panel, it brings that back when it closes.
	static void TriggerMenu(bool isRevealedFromShop) { NotBuilt("offers"); }
};
