#pragma once

#include "foundation/NotBuilt.h"

#include <memory>
#include <string>

class QDCRMOffer;

// Counts on how many days in a row the player came. Nothing asks for that yet.
class CRMOfferManager {
public:
	static CRMOfferManager &Instance() {
		static CRMOfferManager instance;
		return instance;
	}
	void UpdateLoginCounter() { NotBuilt("offers"); }
	// Each gives what was bought.
	void OnPurchaseCRMOffer(std::shared_ptr<QDCRMOffer> offer) { NotBuilt("offers"); }
	void OnPurchasePremiumLandOffer(const std::string &packID) { NotBuilt("offers"); }
};
