#pragma once

#include "engine/text/EnumNames.h"
#include "foundation/NotBuilt.h"

#include <string>
#include <vector>

// What earns points in a live event.
enum class HwEventType { Grinding, Merge5, MergeCombo };
ENUM_NAMES(HwEventType, Grinding, Merge5, MergeCombo)

// A live event as its makers have planned it.
class HwEventDefinition {
public:
	enum class EventState { Pending, Countdown, Live, Finished };

	EventState GetEventState() const {
		NotBuilt("live event");
		return EventState::Pending;
	}
	std::string GetLevelId() const {
		NotBuilt("live event");
		return {};
	}
	std::vector<std::string> GetAssetBundleNames() const {
		NotBuilt("live event");
		return {};
	}
	HwEventType GetEventType() const { return eventType; }

	HwEventType eventType = HwEventType::Grinding;
};
ENUM_NAMES(HwEventDefinition::EventState, Pending, Countdown, Live, Finished)
