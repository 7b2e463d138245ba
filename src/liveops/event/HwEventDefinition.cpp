/*
 * Checks a live event that came from the server and answers questions about its prizes and
 * schedule. The constructor keeps the response, turns its timestamps into dates and its tiers'
 * running totals into rewardTiers, and throws where something essential is missing. Other methods
 * lean on that: they read the parameters and the last tier without checking again. Progress is
 * worked out from the points handed in and the state from the server's clock, so neither is
 * stored.
 */
#include "liveops/event/HwEventDefinition.h"

#include "engine/core/Exception.h"
#include "engine/log/Log.h"
#include "foundation/text/LanguageManager.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"

#include <algorithm>

using engine::DateTime;
using engine::TimeSpan;

namespace {

DateTime Now() {
	return HwServices::GetTimerService()->UtcNow();
}

void Require(bool isSo, const char *otherwise) {
	if (!isSo)
		throw engine::Exception(otherwise);
}

} // namespace

// The dates are read from the member, not from the parameter, which has been moved from by then.
// This works because liveEventResponse is declared before them.
HwEventDefinition::HwEventDefinition(HwLiveEventResponse response)
	: liveEventResponse(std::move(response)),
	  eventTeaser(DateTime::FromUnixSeconds(double(liveEventResponse.TeaserStartDateTimestamp))),
	  eventStart(DateTime::FromUnixSeconds(double(liveEventResponse.StartDateTimestamp))),
	  eventEnd(DateTime::FromUnixSeconds(double(liveEventResponse.EndDateTimestamp))) {
	Require(!liveEventResponse.ID.empty(), "the event has no ID");
	Require(liveEventResponse.CustomParameters.has_value(), "the event has no CustomParameters");
	Require(liveEventResponse.RewardData && !liveEventResponse.RewardData->Tiers.empty(), "the event has no tiers");
	int previous = 0;
	for (const LiveEventRewardTierRO &tier : liveEventResponse.RewardData->Tiers) {
		// Equal thresholds pass and make a tier of no points. As previous starts at 0, a negative
		// first threshold is refused.
		Require(tier.Tier >= previous, "the thresholds of the event's tiers fall");
		// GetMaxLevel() is the size before the push, hence the new tier's index. Thresholds 10, 30
		// and 60 give tiers of 10, 20 and 30 points.
		rewardTiers.push_back({GetMaxLevel(), tier.Tier, tier.RewardObjectID, tier.Tier - previous});
		previous = tier.Tier;
	}
}

std::string HwEventDefinition::EventName() const {
	return liveEventResponse.GetLocalization("title", LanguageManager::CurrentLangaugeCode());
}

std::string HwEventDefinition::GetEventOfferKey() const {
	if (!hwEventCustomData().offerKey.empty())
		return hwEventCustomData().offerKey;
	engine::Log::Error("Event offer Key not specified");
	return "event_offer";
}

std::unordered_map<int, std::string> HwEventDefinition::GetCurrencyToPrefabNameDict() const {
	return {liveEventResponse.CurrencyToPrefabNameDict.begin(), liveEventResponse.CurrencyToPrefabNameDict.end()};
}

std::string HwEventDefinition::GetExternalResourcePath(const std::string &key) const {
	auto path = liveEventResponse.ExternalResources.find(key);
	return path == liveEventResponse.ExternalResources.end() ? ""
															 : hwEventCustomData().productionServerUrl + path->second;
}

// ---- The track of prizes ----

const HwEventRewardTier *HwEventDefinition::GetRewardTierAtIndex(int index) const {
	return index >= 0 && index < GetMaxLevel() ? &rewardTiers[size_t(index)] : nullptr;
}

std::vector<std::string> HwEventDefinition::GetRewardsIds() const {
	std::vector<std::string> ids;
	for (const HwEventRewardTier &tier : rewardTiers)
		ids.push_back(tier.rewardId);
	return ids;
}

std::vector<int> HwEventDefinition::GetRewardTierSegments() const {
	std::vector<int> segments;
	for (const HwEventRewardTier &tier : rewardTiers)
		segments.push_back(tier.pointsInTier);
	return segments;
}

// The first threshold above the points marks the current tier. With thresholds 10 and 30, 15
// points are 5 of 20 in tier 1, and 10 points already stand at 0 of 20 there.
HwEventProgress HwEventDefinition::GetEventProgress(int points) const {
	for (const HwEventRewardTier &tier : rewardTiers)
		if (tier.scoreThreshold > points)
			return {tier.level, tier.pointsInTier, points - (tier.scoreThreshold - tier.pointsInTier), tier.rewardId};
	// All tiers are won: the last one is given as full, and points beyond it are dropped.
	const HwEventRewardTier &last = rewardTiers.back();
	return {GetMaxLevel(), last.pointsInTier, last.pointsInTier, last.rewardId};
}

// ---- The schedule ----

TimeSpan HwEventDefinition::GetTimeUntilEventTeaeser() const {
	return eventTeaser - Now();
}

TimeSpan HwEventDefinition::GetTimeUntilEventStarts() const {
	return eventStart - Now();
}

TimeSpan HwEventDefinition::GetTimeUntilEventEnds() const {
	return eventEnd - Now();
}

HwEventDefinition::EventState HwEventDefinition::GetEventState() const {
	// One reading of the clock serves all comparisons, so the state can't mix two moments.
	DateTime now = Now();
	if (now < eventTeaser)
		return EventState::Pending;
	if (now < eventStart)
		return EventState::Countdown;
	return now < eventEnd ? EventState::Live : EventState::Finished;
}
