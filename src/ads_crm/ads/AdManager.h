#pragma once

#include "engine/core/Ref.h"

namespace engine {
class Template;
}

// Stands behind the HUD's button that offers an egg for an advertisement.
namespace AdManager {

// The level stands still while an advertisement covers it.
inline bool AdIsPlaying = false;

// This edition offers no egg for an advertisement: it is never ready, and a request does nothing.
inline bool Ready() {
	return false;
}
inline bool MeetsCriteriaForShowingAd() {
	return false;
}
inline void TryShowRewardedAd(engine::Ref<engine::Template> rewardPrefab1,
							  engine::Ref<engine::Template> rewardPrefab2) {}

} // namespace AdManager
