/*
 * Plays rewarded videos one at a time. A show keeps its callback and either shows the loaded video
 * or starts a load, whose listener shows the video as soon as it has come. The listener then sends
 * the result back through MessageRet.
 */
#include "ads_crm/ads/GDTUnionAd.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "platform/Deployment.h"

#include <utility>

namespace {

void LogTagged(const std::string &text) {
	engine::Log::Info("[GDTUnionAd] " + text);
}

} // namespace

// A click earns the reward at once. Otherwise the result is told when the video is closed.
class GDTUnionAd::RewardVideoADListener final : public SecondAdNetwork::Listener {
public:
	explicit RewardVideoADListener(GDTUnionAd &backEnd) : m_backEnd(backEnd) {}

	void OnAdLoaded() override {
		LogTagged("OnAdLoaded");
		// Must be set before ShowLoadedAd, which otherwise only logs and returns.
		m_backEnd.isLoaded = true;
		issucc = false;
		m_backEnd.ShowLoadedAd();
	}
	void OnVideoCached() override { LogTagged("OnVideoCached"); }
	void OnAdShown() override {
		LogTagged("OnAdShown");
		issucc = false;
	}
	void OnAdExposured() override { LogTagged("OnAdExposured"); }
	void OnRewarded() override {
		LogTagged("OnRewarded");
		issucc = true;
	}
	void OnAdClicked() override {
		LogTagged("OnAdClicked");
		issucc = true;
		// The close that follows reports true as well, so one show can call back twice.
		m_backEnd.MessageRet(true, "VideoClick");
	}
	void OnVideoCompleted() override {
		LogTagged("OnVideoCompleted");
		issucc = true;
	}
	void OnAdClosed() override {
		LogTagged("OnAdClosed");
		m_backEnd.MessageRet(issucc, "OnAdClosed");
	}
	void OnError(const std::string &message) override {
		LogTagged("OnError" + message);
		m_backEnd.MessageRet(false, "OnError" + message);
	}

private:
	// The listener holds a plain reference, so the network object has to outlive it.
	GDTUnionAd &m_backEnd;
	bool issucc = false;
};

GDTUnionAd::GDTUnionAd() : appId(Deployment::Get().second_ad_network.app_id) {
	hasInit = SecondAdNetwork::Initialize(appId);
	if (hasInit)
		return;
	engine::Log::Error("Init Ad Error,reinit");
	// Tried once more; the second answer stands.
	hasInit = SecondAdNetwork::Initialize(appId);
}

void GDTUnionAd::ShowRewardVideoAd(const std::string &codeId, const std::string &, Result callback) {
	LogTagged("ShowRewardVideoAd");
	_callback = std::move(callback);
	// Both are needed: after a show isLoaded is still true, but the video has been given away.
	if (rewardVideoAd && isLoaded)
		ShowLoadedAd();
	else
		LoadRewardVideoAd(codeId);
}

void GDTUnionAd::LoadRewardVideoAd(const std::string &placementId) {
	engine::Log::Info(engine::Format("LoadRewardVideoAd {0}", placementId));
	LogTagged(placementId);
	// Belongs to the old video; the new one counts as loaded only when its own listener says so.
	isLoaded = false;
	rewardVideoAd = SecondAdNetwork::CreateVideo(placementId, std::make_shared<RewardVideoADListener>(*this));
	if (!volumeOn)
		rewardVideoAd->Mute();
	rewardVideoAd->Load();
}

void GDTUnionAd::ShowLoadedAd() {
	// With isLoaded true it is the video that is missing, and the text asks to load one first;
	// otherwise the load is still awaited.
	if (!rewardVideoAd || !isLoaded)
		return LogTagged(isLoaded ? "请先加载广告" : "等待广告加载完成");
	LogTagged("rewardad ecpmlevel=" + rewardVideoAd->PriceLevel());
	// Empties the member, so that each video is shown once and the next request loads another.
	std::exchange(rewardVideoAd, nullptr)->Show();
}
