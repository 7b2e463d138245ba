#pragma once

#include "engine/time/DateTime.h"

#include <cstdint>
#include <string>

// An offer as the assignment service describes it. QDCRMOffer is the game's own record of it.
struct CRMOffer {
	std::string Id;
	std::string OfferType;
	std::string BundleId;
	std::string Name;
	bool IsOneTime = false;
	engine::TimeSpan Duration;
	// A JSON array, still unread.
	std::string OfferedItems;
	int32_t Price = 0;
	float Savings = 0;
	std::string Description;
	std::string ImageLink;
	std::string Currency;
	// A JSON object of further settings, still unread.
	std::string Data;
};
