#pragma once

#include "foundation/NotBuilt.h"

// Gifts that wait until the player is in a camp. None are given yet.
class CRMRedeemPopupQueue {
public:
	void OnEnterCamp() { NotBuilt("offers"); }
};
