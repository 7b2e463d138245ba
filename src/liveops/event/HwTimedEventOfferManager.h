#pragma once

#include "liveops/event/HwLiveEventResponse.h"

#include <memory>
#include <optional>
#include <string>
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

// Gives what the event's offer holds, once it is paid for.
void OnPurchaseEventOffer(std::shared_ptr<HwEventDefinition> definition);
// Delivers an item that is meant for that level: into the list for the orb while the player is there, else to the camp.
void ProcessReward(std::vector<std::string> &orbRewards, const HwEventRewardItem &item, const std::string &targetLevel);
void DropRewardsInsideOrb(const std::vector<std::string> &names);
// The kinds of the coins that are worth so much together.
std::vector<std::string> GetCoinRewards(int amount);

} // namespace HwTimedEventOfferManager
