#pragma once

#include "engine/core/Callback.h"
#include "foundation/NotBuilt.h"

#include <any>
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
// The callback gets the tag and the data back once the video was seen to its end.
inline void ShowRewardedVideo(const std::string &callbackTag, std::any callbackData,
							  engine::Callback<const std::string &, const std::any &> callback) {
	NotBuilt("videos");
}

} // namespace HwAds
