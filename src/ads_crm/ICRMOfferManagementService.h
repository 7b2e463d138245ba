#pragma once

#include "framework/IService.h"

#include <string>

// The offers that are open to the player.
class ICRMOfferManagementService : public virtual IService {
public:
	virtual void LoadOffers() = 0;
	// Without an id the first one that fits.
	virtual bool ShowOffer(const std::string &offerId) = 0;
};
