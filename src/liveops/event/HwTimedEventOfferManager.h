#pragma once

#include "liveops/event/HwLiveEventResponse.h"

#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

class HwEventDefinition;

// The one offer for money that a live event may make. The manager holds its items, and delivers them once they are
// paid.
namespace HwTimedEventOfferManager {

// Takes the offer of an event that has just been accepted.
void LoadTimedOffer(std::shared_ptr<HwEventDefinition> definition);
// None while the event has no offer.
const std::optional<std::vector<HwEventRewardItem>> &GetCurrentOffer();
// The id of its pack in the catalogue.
const std::string &GetCurrentOfferKey();
// The shop remembers the purchase under this id.
std::string GetUniqueEventIdForTimedOffer(const HwEventDefinition &definition);
// Whether a live event has an offer that the player hasn't bought.
bool IsOfferForSale();

// Whether the current event's offer has been shown. Nothing sets it back.
bool CurrentOfferShown();
void SetCurrentOfferShown(bool shown);

// The event whose offer is being paid for, or none. The next event may be the current one before the payment is made.
void SetPendingPurchaseEvent(std::shared_ptr<HwEventDefinition> event);
std::shared_ptr<HwEventDefinition> GetPendingPurchaseEvent();
// Gives what the event's offer holds, once it is paid for. What the event's island can't use any more goes to the camp.
void OnPurchaseEventOffer(std::shared_ptr<HwEventDefinition> definition);
// Delivers an item that is meant for the camp, or for the island that is open: into the list for the orb, or to the
// rewards that wait for the camp while that isn't at hand.
void ProcessReward(std::vector<std::string> &orbRewards, const HwEventRewardItem &item, const std::string &targetLevel);
void DropRewardsInsideOrb(const std::vector<std::string> &names);
// The kinds of coins by what each is worth.
std::unordered_map<int, std::string> GetKindsOfCoins();
// The kinds of the coins that are worth so much together.
std::vector<std::string> GetCoinRewards(int amount);

} // namespace HwTimedEventOfferManager
