#pragma once

#include "foundation/NotBuilt.h"

// Counts on how many days in a row the player came. Nothing asks for that yet.
class CRMOfferManager {
public:
	static CRMOfferManager &Instance() {
		static CRMOfferManager instance;
		return instance;
	}
	void UpdateLoginCounter() { NotBuilt("offers"); }
};
