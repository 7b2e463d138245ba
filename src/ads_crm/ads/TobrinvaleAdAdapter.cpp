/*
 * Turns the game's requests for rewarded videos into calls on the shared TobrinvaleAdManager, with
 * the configured ad unit and the player's number as text. The outcome of a showing comes back
 * through a callback, which passes a success on to the listeners as an event.
 */
#include "ads_crm/ads/TobrinvaleAdAdapter.h"

#include "ads_crm/ads/TobrinvaleAdManager.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/user/UserData.h"

void TobrinvaleAdAdapter::PrepareRewardedVideo(const std::string &) {
	Log("Preparing rewarded video!");
	TobrinvaleAdManager::getInstance().loadRewardedVideoAd(FyAppConfig::REWARDED_VIDEO_AD_UNIT,
														   engine::ToText(UserData::nUserID));
}

void TobrinvaleAdAdapter::ShowRewardedVideo(const std::string &placement, bool reloadAfterDismiss) {
	Log("请求观看激励视频...");
	auto onResult = [this, placement, reloadAfterDismiss](bool succ, const std::string &msg) {
		// A failure is only logged: no event is fired and no new load begins.
		if (!succ)
			return engine::Log::Error(_prefix + "激励视频观看失败: " + msg);
		m_listeners.Fire(AdEvent::REWARDED_REWARD_RECEIVED);
		if (reloadAfterDismiss)
			PrepareRewardedVideo(placement);
	};
	TobrinvaleAdManager::getInstance().showRewardVideoAd(
		FyAppConfig::REWARDED_VIDEO_AD_UNIT, engine::ToText(UserData::nUserID), {engine::Ref(this), onResult});
}

bool TobrinvaleAdAdapter::IsRewardedVideoLoaded(const std::string &) {
	return TobrinvaleAdManager::getInstance().IsRewardedVideoLoaded();
}
