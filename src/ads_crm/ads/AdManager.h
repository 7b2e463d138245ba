#pragma once

#include "engine/core/Ref.h"

namespace engine {
class Template;
}

namespace AdManager {

// While an advertisement covers the game.
inline bool AdIsPlaying = false;

// This edition offers no egg for an advertisement.
inline bool MeetsCriteriaForShowingAd() {
	return false;
}
inline void TryShowRewardedAd(engine::Ref<engine::Template> rewardPrefab1,
							  engine::Ref<engine::Template> rewardPrefab2) {}

} // namespace AdManager
