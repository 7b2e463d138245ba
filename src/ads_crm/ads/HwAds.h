#pragma once

#include "engine/core/Callback.h"
#include "foundation/NotBuilt.h"

#include <any>
#include <string>

// The game's side of rewarded videos.
namespace HwAds {

inline engine::Event<> OnRewardedVideoLoaded;

// No video is ever there, unless a test says so. Such a one is over as soon as it is shown.
inline bool hasStandInVideo = false;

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
	return hasStandInVideo;
}
// The callback gets the tag and the data back once the video was seen to its end.
inline void ShowRewardedVideo(const std::string &callbackTag, std::any callbackData,
							  engine::Callback<const std::string &, const std::any &> callback) {
	NotBuilt("videos");
	if (hasStandInVideo)
		callback(callbackTag, callbackData);
}

} // namespace HwAds
