#pragma once

#include "engine/core/Callback.h"

#include <any>
#include <string>

// The game's side of rewarded videos. This edition keeps a video loaded and never offers it, so every button that would
// lead to one stays hidden.
namespace HwAds {

inline constexpr const char *ID_REWARDED_VIDEO = "REWARDED_VID";

// Takes the tag and the data that were given with it.
using RewardCallback = engine::Callback<const std::string &, const std::any &>;

// The pending reward. The service's next reward calls it, and empties all three.
inline std::string rewardCallbackTag;
inline std::any rewardCallbackData;
inline RewardCallback rewardCallback;

inline engine::Event<> OnRewardedVideoLoaded;

// These begin and end the listening to the advertising service.
void Init();
void Destroy();
// Asks for a video unless one is there or on its way. No video is ever asked for in child mode.
void PrepareRewardedVideo();
bool CanShowRewardedVideo();
void ShowRewardedVideo(const std::string &callbackTag, std::any callbackData, RewardCallback callback);

} // namespace HwAds
