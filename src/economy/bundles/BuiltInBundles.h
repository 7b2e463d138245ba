#pragma once

#include "economy/bundles/BundleData.h"

// The starter pack with its two free companions, the nine chests that fall from the sky, and two offers that wait to be
// called.
std::vector<BundleData> BuiltInBundles();

// The statistic whose numbers the chests wait for.
inline constexpr const char *CAMP_STARS_STAT = "hometotalstar";
