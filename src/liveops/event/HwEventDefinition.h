#pragma once

#include "engine/text/EnumNames.h"
#include "foundation/NotBuilt.h"

#include <string>
#include <vector>

namespace engine {
class TimeSpan;
}

// What earns points in a live event.
enum class HwEventType { Grinding, Merge5, MergeCombo };
ENUM_NAMES(HwEventType, Grinding, Merge5, MergeCombo)

// One prize of an event.
struct HwEventRewardTier {
	// From 0.
	int level = 0;
	// The points of this tier and all before it.
	int scoreThreshold = 0;
	std::string rewardId;
	int pointsInTier = 0;
};

// Where so many points stand on the way through the tiers.
struct HwEventProgress {
	// The tier that is being worked on; the number of tiers when all are won.
	int level = 0;
	int pointsInCurrentTier = 0;
	int progressInCurrentTier = 0;
	std::string rewardId;
};

// A live event as its makers have planned it.
class HwEventDefinition {
public:
	enum class EventState { Pending, Countdown, Live, Finished };

	// The two largest parts of a span, as in "1 d, 3 hr". One below 0 reads as no seconds.
	static std::string FormatTimeSpan(engine::TimeSpan span);
	// The same in short and without days, as in "27h 20m".
	static std::string FormatTimeSpanWithUnits(engine::TimeSpan span);

	EventState GetEventState() const {
		NotBuilt("live event"); // The state follows from the event's dates.
		return state;
	}
	std::string GetLevelId() const { return levelId; }
	// The title that players read, in their language.
	std::string EventName() const {
		NotBuilt("live event");
		return title;
	}
	// The name under which analytics knows the event.
	std::string GetEventName() const { return eventName.empty() ? "UNDEFINED" : eventName; }
	const std::string &GetEventBackdropSpriteName() const { return eventBackdropSpriteName; }
	// An HTML colour; empty for none.
	const std::string &GetEventBackdropShade() const { return eventBackdropShade; }
	std::vector<std::string> GetAssetBundleNames() const {
		NotBuilt("live event");
		return {};
	}
	HwEventType GetEventType() const { return eventType; }
	const std::vector<HwEventRewardTier> &GetRewardTiers() const { return rewardTiers; }
	HwEventProgress GetEventProgress(int points) const {
		NotBuilt("live event");
		return {};
	}

	EventState state = EventState::Pending;
	std::string levelId;
	std::string title;
	std::string eventName;
	std::string eventBackdropSpriteName;
	std::string eventBackdropShade;
	HwEventType eventType = HwEventType::Grinding;
	std::vector<HwEventRewardTier> rewardTiers;
};
ENUM_NAMES(HwEventDefinition::EventState, Pending, Countdown, Live, Finished)
