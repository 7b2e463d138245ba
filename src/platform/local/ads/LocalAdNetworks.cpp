// This machine's form of the two networks of rewarded videos.

#include "platform/local/ads/LocalAds.h"

using namespace LocalAds;

namespace {

constexpr int NO_FILL_CODE = 20001;
constexpr const char *NO_FILL = "No video is to be had.";

// A video of the first network, which is over as soon as it is shown.
class FirstVideo final : public FirstAdNetwork::Video {
public:
	void Show(std::shared_ptr<FirstAdNetwork::PlayListener> listener) override {
		Note("first.Show");
		firstPlayListener = listener;
		if (manner.holdsShows)
			return;
		Post([listener] { listener->OnAdShow(); });
		Post([listener] { listener->OnVideoComplete(); });
		Post([listener] { listener->OnRewardVerify(true, 1, "reward"); });
		Post([listener] { listener->OnAdClose(); });
	}
};

// A loader of the first network, which finds a video only when a test wants one.
class FirstLoader final : public FirstAdNetwork::Loader {
public:
	void LoadRewardVideo(const FirstAdNetwork::Slot &slot,
						 std::shared_ptr<FirstAdNetwork::LoadListener> listener) override {
		bool isHorizontal = slot.orientation == FirstAdNetwork::Orientation::Horizontal;
		Note("first.LoadRewardVideo", {slot.codeId, slot.userId, isHorizontal ? "horizontal" : "vertical"});
		firstLoadListener = listener;
		AnswerLoad(
			[listener] {
				listener->OnRewardVideoAdLoad(std::make_shared<FirstVideo>());
				listener->OnRewardVideoCached();
			},
			[listener] { listener->OnError(NO_FILL_CODE, NO_FILL); });
	}
};

// A video of the second network, which loads only when a test wants it to.
class SecondVideo final : public SecondAdNetwork::Video {
public:
	SecondVideo(std::string placementId, std::shared_ptr<SecondAdNetwork::Listener> listener)
		: m_placementId(std::move(placementId)), m_listener(std::move(listener)) {}

	void Mute() override { Note("second.Mute", {m_placementId}); }
	std::string PriceLevel() const override { return "1"; }

	void Load() override {
		Note("second.Load", {m_placementId});
		AnswerLoad([listener = m_listener] { listener->OnAdLoaded(); },
				   [listener = m_listener] { listener->OnError(NO_FILL); });
	}

	void Show() override {
		using Listener = SecondAdNetwork::Listener;
		Note("second.Show", {m_placementId});
		if (manner.holdsShows)
			return;
		for (auto step :
			 {&Listener::OnAdShown, &Listener::OnVideoCompleted, &Listener::OnRewarded, &Listener::OnAdClosed})
			Post([listener = m_listener, step] { (*listener.*step)(); });
	}

private:
	std::string m_placementId;
	std::shared_ptr<SecondAdNetwork::Listener> m_listener;
};

} // namespace

bool AdNetworks::IsAvailable() {
	return manner.areNetworksAvailable;
}

std::unique_ptr<FirstAdNetwork::Loader> FirstAdNetwork::CreateLoader() {
	Note("first.CreateLoader");
	return std::make_unique<FirstLoader>();
}

bool SecondAdNetwork::Initialize(const std::string &appId) {
	Note("second.Initialize", {appId});
	if (manner.failingStarts == 0)
		return true;
	manner.failingStarts--;
	return false;
}

std::shared_ptr<SecondAdNetwork::Video> SecondAdNetwork::CreateVideo(const std::string &placementId,
																	 std::shared_ptr<Listener> listener) {
	secondListener = listener;
	return std::make_shared<SecondVideo>(placementId, std::move(listener));
}
