#pragma once

#include "framework/IService.h"

#include <string>

// The offers that are open to the player.
class ICRMOfferManagementService : public virtual IService {
public:
	virtual bool ShowOffer(const std::string &offerId) = 0;
};
