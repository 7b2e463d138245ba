#include "ads_crm/ads/TTUnionAd.h"

#include "engine/log/Log.h"
#include "engine/text/Format.h"

#include <utility>

namespace Log = engine::Log;
using FirstAdNetwork::Video;

// Hears whether the network has loaded a video, and hands it to the back end.
class TTUnionAd::RewardVideoListener final : public FirstAdNetwork::LoadListener {
public:
	explicit RewardVideoListener(TTUnionAd &backEnd) : m_backEnd(backEnd) {}

	void OnError(int code, const std::string &message) override {
		Log::Error(engine::Format("OnError Load,code:{0},msg:{1}", code, message));
		m_backEnd.MessageRet(false, message);
	}
	void OnRewardVideoAdLoad(std::shared_ptr<Video> video) override { m_backEnd._rewardAd = std::move(video); }
	void OnRewardVideoCached() override { Log::Info("OnRewardVideoCached"); }
	void OnExpressRewardVideoAdLoad(std::shared_ptr<Video>) override { Log::Info("OnExpressRewardVideoAdLoad"); }

private:
	TTUnionAd &m_backEnd;
};

// A click on the download bar earns the reward, and so does a reward that the network couldn't verify.
class TTUnionAd::RewardAdInteractionListener final : public FirstAdNetwork::PlayListener {
public:
	explicit RewardAdInteractionListener(TTUnionAd &backEnd) : m_backEnd(backEnd) {}

	void OnAdShow() override { Log::Info("onAdShow"); }
	void OnAdVideoBarClick() override {
		Log::Info("OnAdVideoBarClick");
		m_backEnd.MessageRet(true, "VideoClick");
	}
	// The end of the video earns nothing by itself; the reward is told apart.
	void OnAdClose() override {}
	void OnVideoComplete() override {}
	void OnVideoError() override { m_backEnd.MessageRet(false, "VideoError"); }
	void OnRewardVerify(bool, int, const std::string &) override {
		Log::Info("OnRewardVerify");
		m_backEnd.MessageRet(true, "OnRewardVerify");
	}

private:
	TTUnionAd &m_backEnd;
};

void TTUnionAd::LoadRewardedVideoAd(const std::string &codeId, const std::string &userId) {
	if (_rewardAd)
		return Log::Error("广告已经加载");
	if (!_adNative)
		_adNative = FirstAdNetwork::CreateLoader();
	_adNative->LoadRewardVideo({codeId, userId, FirstAdNetwork::Orientation::Horizontal},
							   std::make_shared<RewardVideoListener>(*this));
}

void TTUnionAd::ShowRewardVideoAd(const std::string &codeId, const std::string &userId, Result callback) {
	_callback = std::move(callback);
	if (_rewardAd)
		ShowHeldAd();
	else
		LoadRewardedVideoAd(codeId, userId);
}

void TTUnionAd::ShowHeldAd() {
	if (!_rewardAd)
		return Log::Error("没有找到加载的广告");
	std::exchange(_rewardAd, nullptr)->Show(std::make_shared<RewardAdInteractionListener>(*this));
}
