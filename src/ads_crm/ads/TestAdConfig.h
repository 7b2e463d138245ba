#pragma once

#include "ads_crm/ads/IAdvertising.h"

#include <vector>

// The mediation's units for tests, which serve ads that nobody pays for. They are public, and no secret.
namespace TestAdConfig {

inline constexpr const char *BANNER = "TEST_BANNER";
inline constexpr const char *INTERSTITIAL = "TEST_INTERSTITIAL";
inline constexpr const char *REWARDED_VID = "TEST_REWARDED_VID";

std::vector<AdUnitInfo> IDs();

} // namespace TestAdConfig

namespace FacebookTestUtil {

// Switches the social network's ads to test ads, or back.
void ToggleFacebookTestMode();

} // namespace FacebookTestUtil
