#pragma once

// What the game has told the makers, as it arrived at the local services.

#include "analytics/AnalyticsParameters.h"

#include <string>
#include <string_view>
#include <vector>

// One event, with its keys in order.
struct Report {
	// Gives "(none)" for a key that it lacks.
	std::string operator[](std::string_view key) const;
	// Both are joined by blanks: all of the keys, and the values of the keys that are named.
	std::string Keys() const;
	std::string Values(std::string_view keys) const;

	AnalyticsParameters data;
};

// Waits for the requests that are under way, and gives the partner's reports whose keys begin as named, such as
// "level count". The event's name is never sent, and reports travel side by side, so their order says nothing.
std::vector<Report> ArrivedReports(std::string_view firstKeys = "");
// Waits likewise, and gives the bodies that were posted to a service.
std::vector<std::string> ArrivedAt(std::string_view service);
// Waits likewise, and empties the journal.
void ForgetArrivals();
