#pragma once

#include "engine/core/Callback.h"

#include <string>

// The game's side of rewarded videos.
namespace HwAds {

inline engine::Event<> OnRewardedVideoLoaded;

inline void Init() {}
inline void Destroy() {}
inline void PrepareRewardedVideo() {}
inline bool CanShowRewardedVideo() {
	return false;
}
inline void ShowRewardedVideo(const std::string &, const std::string &, engine::Callback<>) {}

} // namespace HwAds
