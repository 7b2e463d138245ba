#pragma once

#include <string>

// One of the alarms that can be bought for money while its offer stands in the camp.
struct HwAlarmClock {
	std::string id;
	// The id of its pack in the catalogue.
	std::string iapId;
	// The kind that offers it.
	std::string prefabName;
	// The share of the dragons' sleep that it takes away, in percent.
	int sleepReduction = 0;
	// How long its offer stands, in seconds.
	int timeout = 0;
	// What the offer's badge says, in percent.
	int discount = 0;
	// The object that was last bound to it. This isn't saved.
	mutable std::string attachedDrawnObjectGuid;
};
