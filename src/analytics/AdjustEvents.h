#pragma once

#include "foundation/NotBuilt.h"

#include <string>

// Milestones of the player that the makers' advertisers count.
namespace AdjustEvents {
inline void OnLaunch() {
	NotBuilt("analytics");
}
inline void OnDragonPowerIncrease(int value) {
	NotBuilt("analytics");
}
inline void OnLevelComplete(const std::string &levelId) {
	NotBuilt("analytics");
}
inline void OnHomeUnlock() {
	NotBuilt("analytics");
}
inline void OnChestOpenedWithGem() {
	NotBuilt("analytics");
}
} // namespace AdjustEvents
