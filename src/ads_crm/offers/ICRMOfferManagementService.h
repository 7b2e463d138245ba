#pragma once

#include "engine/core/Callback.h"
#include "framework/IService.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class QDCRMOffer;
struct JsonText;
namespace engine {
class Texture;
}

// The offers that are open to the player. Each load makes new records of them, so they are compared by their Id.
class ICRMOfferManagementService : public virtual IService {
public:
	// Queues a question to the assignment service. With overwrite it replaces those that wait for the same experiment.
	virtual void RequestOffer(const std::string &experimentID, std::map<std::string, JsonText> attributes,
							  bool overwrite) = 0;
	// Ends an active offer, and then reads all of them anew.
	virtual void ExpireOffer(std::string id) = 0;
	// Makes the offer an active one, unless the game's rules or its history speak against that.
	virtual void MakeNewOffer(std::shared_ptr<QDCRMOffer> offer) = 0;
	// The active offers that have been shown.
	virtual std::vector<std::shared_ptr<QDCRMOffer>> GetOffers() = 0;
	// Reads everything anew for a level or the map, starts the countdowns and ends what is over.
	virtual void LoadOffers() = 0;
	// An active offer, shown or not.
	virtual std::shared_ptr<QDCRMOffer> GetOfferWithID(const std::string &id) = 0;
	virtual void GetOfferImage(std::shared_ptr<QDCRMOffer> offer,
							   engine::Callback<engine::Ref<engine::Texture>> onSuccess) = 0;
	// Starts the offer and pops it up, where the place allows that. With none it takes the first that waits and fits.
	virtual bool ShowOffer(std::shared_ptr<QDCRMOffer> offer) = 0;
	virtual void ShowPopup(std::shared_ptr<QDCRMOffer> offer, bool isFirstTime, bool fromShop) = 0;
	virtual void ShowButton(std::shared_ptr<QDCRMOffer> offer) = 0;
	// The offer that is being paid for with money, or none.
	virtual void SetPendingPurchaseOffer(std::shared_ptr<QDCRMOffer> offer) = 0;
	virtual std::shared_ptr<QDCRMOffer> GetPendingPurchaseOffer() = 0;
	virtual void OnOfferPurchased(const std::string &offerID) = 0;
	// One more than the times that the offer has ended.
	virtual int GetShowCount(const std::string &offerID) = 0;
	// Has a one-time offer wait for its turn like a new one. It doesn't come while it is being paid for.
	virtual void LetComeAgain(const std::string &id) = 0;
};
