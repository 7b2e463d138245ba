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
	// Ends an active offer.
	virtual void ExpireOffer(const std::string &id) = 0;
	// The offer that is being paid for with money, or none.
	virtual void SetPendingPurchaseOffer(std::shared_ptr<QDCRMOffer> offer) = 0;
	virtual std::shared_ptr<QDCRMOffer> GetPendingPurchaseOffer() = 0;
	virtual void OnOfferPurchased(const std::string &offerID) = 0;
};
