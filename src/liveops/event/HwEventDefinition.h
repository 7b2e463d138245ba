#pragma once

#include "engine/text/EnumNames.h"

// What earns points in a live event.
enum class HwEventType { Grinding, Merge5, MergeCombo };
ENUM_NAMES(HwEventType, Grinding, Merge5, MergeCombo)

// A live event as its makers have planned it.
class HwEventDefinition {
public:
	HwEventType GetEventType() const { return eventType; }

	HwEventType eventType = HwEventType::Grinding;
};
