#pragma once

#include "foundation/NotBuilt.h"

#include <string>

// Asks for the offers that belong to moments of play. There are none yet.
namespace HwCRMOfferHelper {
inline void RequestDragonPowerOffer() {
	NotBuilt("offers");
}
inline void RequestCampEntryOffer() {
	NotBuilt("offers");
}
inline void RequestLevelCompletedOffer(const std::string &) {
	NotBuilt("offers");
}
} // namespace HwCRMOfferHelper
