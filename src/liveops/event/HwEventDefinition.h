#pragma once

#include "engine/core/Ref.h"
#include "engine/time/DateTime.h"
#include "liveops/event/HwLiveEventResponse.h"

#include <string>
#include <unordered_map>
#include <vector>

namespace engine {
class Texture;
}

// One prize of an event.
struct HwEventRewardTier {
	// The tier's index, counted from 0.
	int level = 0;
	// The points of this tier and all before it.
	int scoreThreshold = 0;
	std::string rewardId;
	int pointsInTier = 0;
};

// Where so many points stand on the way through the tiers.
struct HwEventProgress {
	// From 0 to 1. A tier of no points counts as full.
	float relativeProgressInCurrentTier() const {
		return pointsInCurrentTier > 0 ? float(progressInCurrentTier) / float(pointsInCurrentTier) : 1;
	}

	// The tier that is being worked on; the number of tiers when all are won.
	int level = 0;
	int pointsInCurrentTier = 0;
	int progressInCurrentTier = 0;
	std::string rewardId;
};

// A live event that the game has accepted: its schedule, its prizes, its parameters and its pictures. It has an id and
// at least one tier. All its times go by the server's clock.
class HwEventDefinition {
public:
	enum class EventState { Pending, Countdown, Live, Finished };

	// Throws for an event without an id, tiers or parameters, with falling thresholds, or with a time that no date
	// holds. It changes nothing outside itself: the manager hands its gacha and its offer on.
	explicit HwEventDefinition(HwLiveEventResponse response);

	// The two largest parts of a span, as in "1 d, 3 hr". One below 0 reads as no seconds.
	static std::string FormatTimeSpan(engine::TimeSpan span);
	// Writes the time in short and without days, as in "27h 20m".
	static std::string FormatTimeSpanWithUnits(engine::TimeSpan span);

	const HwEventCustomData &hwEventCustomData() const { return *liveEventResponse.CustomParameters; }
	// The title that players read, in their language.
	std::string EventName() const;
	const std::string &GetID() const { return liveEventResponse.ID; }
	// The name under which analytics knows the event.
	std::string GetEventName() const { return liveEventResponse.Name.empty() ? "UNDEFINED" : liveEventResponse.Name; }

	const std::string &GetLevelId() const { return hwEventCustomData().levelName; }
	HwEventType GetEventType() const { return hwEventCustomData().eventType; }
	int GetDragonPowerThreshold() const { return hwEventCustomData().dragonPowerThreshold; }
	int GetShopUnlockThreshold() const { return hwEventCustomData().shopUnlockThreshold; }
	int GetGachaUnlockThreshold() const { return hwEventCustomData().gachaUnlockThreshold; }
	int GetGachaProgressUnlockThreshold() const { return hwEventCustomData().gachaProgressUnlockThreshold; }
	int GetOfferNotificationThreshold() const { return hwEventCustomData().offerNotificationThreshold; }
	const std::string &GetEventAtlasName() const { return hwEventCustomData().eventAtlasName; }
	const std::string &GetEventResourceId() const { return hwEventCustomData().eventResourceId; }
	const std::string &GetEventResourceIconSpriteName() const {
		return hwEventCustomData().eventResourceIconSpriteName;
	}
	const std::string &GetEventTimedOfferIconSpriteName() const {
		return hwEventCustomData().eventTimedOfferIconSpriteName;
	}
	const std::string &GetEventBackdropSpriteName() const { return hwEventCustomData().eventBackdropSpriteName; }
	const std::string &GetEventBackdropShade() const { return hwEventCustomData().eventBackdropShade; }
	const std::vector<HwEventRewardItem> &GetFinalMissionRewards() const {
		return hwEventCustomData().finalMissionRewards;
	}
	bool HasFinalMissionRewards() const { return !GetFinalMissionRewards().empty(); }
	const std::optional<std::vector<HwEventRewardItem>> &GetEventOfferItems() const {
		return hwEventCustomData().offerItems;
	}
	// "event_offer", after a line in the log, when the event names none.
	std::string GetEventOfferKey() const;
	const std::vector<HwEventActionReward> &GetActionRewards() const { return hwEventCustomData().actionRewards; }
	const std::vector<std::string> &GetAssetBundleNames() const { return hwEventCustomData().assetBundles; }
	std::unordered_map<int, std::string> GetCurrencyToPrefabNameDict() const;

	// The address of a picture; empty when the event has none of that key.
	std::string GetExternalResourcePath(const std::string &key) const;
	std::string GetEventTeaserPath() const { return GetExternalResourcePath("teaser"); }
	std::string GetEventButtonIconPath() const { return GetExternalResourcePath("icon"); }
	std::string GetEventCountdownIconPath() const { return GetExternalResourcePath("countdown_icon"); }
	// Each picture is none until it has been downloaded.
	engine::Ref<engine::Texture> GetEventTeaserTexture() const { return teaserTexture; }
	engine::Ref<engine::Texture> GetEventButtonIconTexture() const { return iconTexture; }
	engine::Ref<engine::Texture> GetEventCountdownIconTexture() const { return _countdownIconTexture; }
	void SetEventTeaserTexture(engine::Ref<engine::Texture> image) { teaserTexture = image; }
	void SetEventButtonIconTexture(engine::Ref<engine::Texture> image) { iconTexture = image; }
	void SetEventCountdownIconTexture(engine::Ref<engine::Texture> image) { _countdownIconTexture = image; }

	const std::vector<HwEventRewardTier> &GetRewardTiers() const { return rewardTiers; }
	// None for an index outside the track.
	const HwEventRewardTier *GetRewardTierAtIndex(int index) const;
	int GetMaxLevel() const { return int(rewardTiers.size()); }
	std::vector<std::string> GetRewardsIds() const;
	// The points of each tier alone.
	std::vector<int> GetRewardTierSegments() const;
	HwEventProgress GetEventProgress(int points) const;

	engine::DateTime GetEventEndTime() const { return eventEnd; }
	// Each is negative once its time has passed.
	engine::TimeSpan GetTimeUntilEventTeaeser() const;
	engine::TimeSpan GetTimeUntilEventStarts() const;
	engine::TimeSpan GetTimeUntilEventEnds() const;
	// At a boundary the later state holds.
	EventState GetEventState() const;

	const HwLiveEventResponse liveEventResponse;
	engine::DateTime eventTeaser;
	engine::DateTime eventStart;
	engine::DateTime eventEnd;
	// The time between two free pulls.
	engine::TimeSpan gachaUnlockPeriod = engine::TimeSpan::FromHours(3);

private:
	std::vector<HwEventRewardTier> rewardTiers;
	engine::Ref<engine::Texture> teaserTexture;
	engine::Ref<engine::Texture> iconTexture;
	engine::Ref<engine::Texture> _countdownIconTexture;
};
