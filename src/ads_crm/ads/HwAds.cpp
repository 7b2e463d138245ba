#include "ads_crm/ads/HwAds.h"

#include "ads_crm/ads/IAdvertising.h"
#include "engine/log/Log.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"

#include <utility>

namespace HwAds {

namespace {

void OnLoaded(AdEvent, std::shared_ptr<const AdEventData>) {
	OnRewardedVideoLoaded.Fire();
}

// The reward is taken out before it is given, so that one which throws isn't given again at the network's next word.
void OnRewardReceived(AdEvent, std::shared_ptr<const AdEventData>) {
	std::string tag = std::exchange(rewardCallbackTag, {});
	std::any data = std::exchange(rewardCallbackData, {});
	std::exchange(rewardCallback, nullptr)(tag, data);
}

} // namespace

void Init() {
	HwServices::GetAds()->AddListener(AdEvent::REWARDED_LOADED, OnLoaded);
	HwServices::GetAds()->AddListener(AdEvent::REWARDED_REWARD_RECEIVED, OnRewardReceived);
}

void Destroy() {
	HwServices::GetAds()->RemoveListener(AdEvent::REWARDED_LOADED, OnLoaded);
	HwServices::GetAds()->RemoveListener(AdEvent::REWARDED_REWARD_RECEIVED, OnRewardReceived);
}

void PrepareRewardedVideo() {
	engine::Log::Info("准备激励视频...");
	if (BrightmarrowAppConfig::CHILD_MODE_ON())
		return;
	IAdvertising *ads = HwServices::GetAds();
	if (!ads->IsRewardedVideoLoaded(ID_REWARDED_VIDEO) && !ads->IsRewardedVideoLoading(ID_REWARDED_VIDEO))
		ads->PrepareRewardedVideo(ID_REWARDED_VIDEO);
}

// This edition offers no video, whether one is loaded or not.
bool CanShowRewardedVideo() {
	return false;
}

// This edition shows no video, and so it keeps no reward for one.
void ShowRewardedVideo(const std::string &, std::any, RewardCallback) {}

} // namespace HwAds
