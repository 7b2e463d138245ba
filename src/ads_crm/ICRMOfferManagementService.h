#pragma once

#include "framework/IService.h"

#include <memory>
#include <string>
#include <vector>

class QDCRMOffer;

// The offers that are open to the player.
class ICRMOfferManagementService : public virtual IService {
public:
	// The active offers that have been shown.
	virtual std::vector<std::shared_ptr<QDCRMOffer>> GetOffers() = 0;
	// One more than the times that the offer has ended.
	virtual int GetShowCount(const std::string &offerID) = 0;
	virtual void LoadOffers() = 0;
	// Without an id the first one that fits.
	virtual bool ShowOffer(const std::string &offerId) = 0;
};
