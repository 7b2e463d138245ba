#pragma once

#include "engine/core/Callback.h"
#include "foundation/NotBuilt.h"

#include <string>

// The game's side of rewarded videos.
namespace HwAds {

inline engine::Event<> OnRewardedVideoLoaded;

inline void Init() {
	NotBuilt("videos");
}
inline void Destroy() {
	NotBuilt("videos");
}
inline void PrepareRewardedVideo() {
	NotBuilt("videos");
}
inline bool CanShowRewardedVideo() {
	NotBuilt("videos");
	return false;
}
inline void ShowRewardedVideo(const std::string &, const std::string &, engine::Callback<>) {
	NotBuilt("videos");
}

} // namespace HwAds
