#pragma once

#include "foundation/Singleton.h"
#include "liveops/event/ui/retired/Retired.h"

#include <string>

// Of the competitions' leaderboards only the player's name is left, which the settings still store.
class HwLeaderboardController : public Retired<Singleton<HwLeaderboardController>> {
public:
	static inline std::string PlayerName;
};
