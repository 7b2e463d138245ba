#pragma once

#include <string>

// Asks for the offers that belong to moments of play. There are none yet.
namespace HwCRMOfferHelper {
inline void RequestDragonPowerOffer() {}
inline void RequestCampEntryOffer() {}
inline void RequestLevelCompletedOffer(const std::string &) {}
} // namespace HwCRMOfferHelper
