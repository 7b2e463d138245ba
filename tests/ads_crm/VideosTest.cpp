// The video that the game keeps loaded, the two regional networks, and the counters.

#include "ads_crm/ads/Component_Lumo_VideoFailed.h"
#include "ads_crm/ads/DummyAdAdapter.h"
#include "ads_crm/ads/HwAds.h"
#include "ads_crm/ads/TestAdConfig.h"
#include "ads_crm/ads/TobrinvaleAdAdapter.h"
#include "ads_crm/ads/TobrinvaleAdManager.h"
#include "ads_crm/ads/mediation/MoPubAdapter.h"
#include "app/Game.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/files/Preferences.h"
#include "engine/widgets/Button.h"
#include "foundation/QDConsts.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/user/UserData.h"
#include "platform/Deployment.h"
#include "platform/local/LocalPlugins.h"
#include "platform/local/ads/LocalAds.h"
#include "support/Journey.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>

#include <thread>

using namespace testing;
using HwAds::ID_REWARDED_VIDEO;
using LocalAds::manner;
using Load = LocalAds::Manner::Load;
using Texts = std::vector<std::string>;

namespace {

// In seconds, the unit in which the journeys below take later and SkipTime.
constexpr double HOUR = 3600;

// Built anew at each use, because the expected text contains the user id of the running game.
// Tests compare it whole, so a changed code id or orientation shows up as well.
std::string LoadCall() {
	return "first.LoadRewardVideo(945739833, " + engine::ToText(UserData::nUserID) + ", horizontal)";
}

// Gives the calls since the last question, after the networks have had time to answer.
Texts Calls() {
	Journey::Run(0.3f);
	// Taking the list also empties it, so a test that wants to skip some calls just drops the
	// result.
	return std::exchange(LocalAds::calls, {});
}

IAdvertising &Ads() {
	return *HwServices::GetAds();
}

// The map, with a video loaded.
class Videos : public Test {
protected:
	// The calls of the start and the first load are dropped here, so each test begins with an
	// empty list. The listener stays for the whole test, and rewards counts events, not payments.
	Videos() {
		Calls();
		Ads().AddListener(AdEvent::REWARDED_REWARD_RECEIVED, [this](AdEvent, auto) { rewards++; });
	}
	// Shows on the current network, and notes the results.
	void Show() { TobrinvaleAdManager::getInstance().showRewardVideoAd("code", "user", Note()); }
	// The verdict and the message become one text, such as "yes OnAdClosed", so one comparison
	// checks both. The callback writes into the fixture and may be called more than once for a
	// show.
	TobrinvaleAdManager::cbFunc Note() {
		return [this](bool succ, const std::string &msg) { results.push_back((succ ? "yes " : "no ") + msg); };
	}

	Journey journey{{.place = "map", .tips = false}};
	int rewards = 0;
	Texts results;
};

} // namespace

// This makes its own journey instead of using the fixture, since the fixture would swallow the
// calls of the start that are checked first.
TEST(KeptVideo, IsAskedForOnceWhateverScenesFollow) {
	Journey journey({.tips = false});
	EXPECT_THAT(Calls(), ElementsAre("second.Initialize(" + Deployment::Get().second_ad_network.app_id + ")",
									 "first.CreateLoader()", LoadCall()));
	// Five rounds make ten scene changes. The list stays empty after them because the video from
	// the first load is still unused.
	for (int i = 0; i < 5; i++) {
		journey.LeaveForMap();
		journey.Enter("Level_Start_1");
	}
	EXPECT_THAT(Calls(), IsEmpty());
	EXPECT_TRUE(Ads().IsRewardedVideoLoaded(ID_REWARDED_VIDEO));
	// In a level there is no map whose buttons a loaded video would refresh.
	HwAds::OnRewardedVideoLoaded.Fire();
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(KeptVideo, IsNeverAskedForInChildMode) {
	// The mode is saved before the journey starts, so the start already runs in it. The empty list
	// means that the networks are not even initialized.
	engine::Preferences::SetInt("child_mode_on", 1);
	engine::Preferences::Save();
	Journey journey({.place = "map", .tips = false});
	EXPECT_THAT(Calls(), IsEmpty());
}

TEST(KeptVideo, IsAskedForAgainByTheNextSceneWhenTheNetworkFails) {
	// Five starts are set to fail, but just two are seen in this time, the first and one repeat.
	// The first network goes on regardless and has its load refused, which gives the second
	// report.
	manner = {.load = Load::IsRefused, .failingStarts = 5};
	Journey journey({.tips = false});
	EXPECT_THAT(Calls(), ElementsAre(StartsWith("second.Init"), StartsWith("second.Init"), _, LoadCall()));
	EXPECT_THAT(journey.Reports(), ElementsAre("Init Ad Error,reinit", StartsWith("OnError Load,code:20001,msg:")));

	// From here each scene change tests one condition while no video is loaded: a load that is
	// held, networks that are not available, and the normal manner. The middle one makes no call
	// at all, and the last one gets the video.
	manner.load = Load::IsHeld;
	journey.LeaveForMap();
	EXPECT_THAT(Calls(), ElementsAre(LoadCall()));
	// Assigning the whole manner also puts load and failingStarts back to their defaults.
	manner = {.areNetworksAvailable = false};
	journey.Enter("Level_Start_1");
	EXPECT_THAT(Calls(), IsEmpty());
	manner = {};
	journey.LeaveForMap();
	EXPECT_THAT(Calls(), ElementsAre(LoadCall()));
	EXPECT_TRUE(Ads().IsRewardedVideoLoaded(ID_REWARDED_VIDEO));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The fixture has a video loaded and the energy is 0, yet neither offer appears. The refused show
// must also leave rewardCallback empty, or a later reward event would find something to pay.
TEST_F(Videos, NoneIsOfferedOrShown) {
	Currencies::SetEnergy(0);
	HwAds::OnRewardedVideoLoaded.Fire();
	WorldMap_UIEventHandler::Instance()->UpdateUI();
	WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript->ShowForLevel("Level_Start_1");
	HwAds::ShowRewardedVideo("chalice", {}, WorldMap_UIEventHandler::OnVideoWatched);
	EXPECT_THAT(Calls(), IsEmpty());
	EXPECT_TRUE(IsShown("LevelInfo"));
	EXPECT_FALSE(IsShown("EnergyVideo") || IsShown("LevelInfo/Video"));
	EXPECT_FALSE(HwAds::rewardCallback);
}

TEST_F(Videos, AClickAndThenTheRewardPayOnce) {
	Currencies::SetEnergy(1);
	// The callback is set by hand and the show goes straight to the service, since
	// HwAds::ShowRewardedVideo starts no show, as the test above checks.
	HwAds::rewardCallbackTag = "chalice";
	HwAds::rewardCallback = WorldMap_UIEventHandler::OnVideoWatched;
	// A held show gives no answers of its own, so the test decides which notifications come and in
	// what order.
	manner.holdsShows = true;
	Ads().ShowRewardedVideo(ID_REWARDED_VIDEO, false);
	EXPECT_FALSE(Ads().IsRewardedVideoLoaded(ID_REWARDED_VIDEO));

	std::thread::id heardOn;
	Ads().AddListener(AdEvent::REWARDED_REWARD_RECEIVED, [&](AdEvent, auto) { heardOn = std::this_thread::get_id(); });
	// Both notifications are posted from another thread, and join makes sure that they are queued
	// before the game runs on. The listener is captured by value because the posted work runs
	// after the thread has ended.
	std::thread([listener = LocalAds::firstPlayListener] {
		LocalAds::Post([listener] { listener->OnAdVideoBarClick(); });
		LocalAds::Post([listener] { listener->OnRewardVerify(false, 0, ""); });
	}).join();
	EXPECT_THAT(Calls(), ElementsAre("first.Show()"));
	// Posted work runs on the thread that steps the game, so listeners may touch game objects.
	EXPECT_EQ(heardOn, std::this_thread::get_id());
	// Both notifications reach the listeners, so rewards is 2, but the callback pays just for the
	// first: the energy goes from 1 to 2 and one dialog opens.
	EXPECT_EQ(rewards, 2);
	EXPECT_EQ(Currencies::Energy(), 2);
	EXPECT_EQ(PopupManager::ModalDialogs.size(), 1u);
	TakePicture("video-reward");
	Tap("ModalGotChaliceWithVideo/Okay");
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// Follows one network through a loaded video, a finished show, a failed show and a show without a
// video. A finished show is followed by a new load, a failed one is not.
TEST_F(Videos, TheFirstNetworkLoadsAgainOnlyAfterASuccess) {
	// The fixture has already loaded a video, so this asks the network for nothing and leaves a
	// report instead.
	Ads().PrepareRewardedVideo(ID_REWARDED_VIDEO);
	EXPECT_THAT(journey.Reports(), ElementsAre("广告已经加载"));
	Ads().ShowRewardedVideo(ID_REWARDED_VIDEO, true);
	EXPECT_THAT(Calls(), ElementsAre("first.Show()", LoadCall()));
	EXPECT_EQ(rewards, 1);

	manner.holdsShows = true;
	Ads().ShowRewardedVideo(ID_REWARDED_VIDEO, true);
	LocalAds::firstPlayListener->OnVideoError();
	EXPECT_THAT(Calls(), ElementsAre("first.Show()"));
	EXPECT_THAT(journey.Reports(), ElementsAre("[TobrinvaleAdAdapter] 激励视频观看失败: VideoError"));

	// Without a video a show only loads one, and its callback hears when that fails.
	manner.load = Load::IsRefused;
	Show();
	// The calls are dropped, but the wait is needed: the refusal arrives during it and fills
	// results.
	Calls();
	EXPECT_THAT(results, ElementsAre(StartsWith("no ")));
	manner = {};
	Ads().ShowRewardedVideo(ID_REWARDED_VIDEO, true);
	EXPECT_THAT(Calls(), ElementsAre(LoadCall()));
	EXPECT_TRUE(Ads().IsRewardedVideoLoaded(ID_REWARDED_VIDEO));
	// Still the one reward from the first show, because the failed show and the two that found no
	// video gave none.
	EXPECT_EQ(rewards, 1);

	// The network may go on talking when the adapter that asked has gone.
	std::make_unique<TobrinvaleAdAdapter>()->ShowRewardedVideo(ID_REWARDED_VIDEO, true);
	// The temporary adapter is gone at the end of its statement, so the answers come during this
	// wait. No load follows, unlike after the finished show through Ads().
	EXPECT_THAT(Calls(), ElementsAre("first.Show()"));
}

TEST_F(Videos, TheSecondNetworkShowsWhatItHasLoadedAndTellsTheResultAtTheEnd) {
	TobrinvaleAdManager &manager = TobrinvaleAdManager::getInstance();
	// The type is given for this one show, so getType is still 1 afterwards. The second network
	// loads and shows within the same request, and the result comes when the ad closes.
	manager.showRewardVideoAdByType(2, "code", "user", Note());
	EXPECT_THAT(Calls(), ElementsAre("second.Load(code)", "second.Show(code)"));
	EXPECT_THAT(std::exchange(results, {}), ElementsAre("yes OnAdClosed"));
	EXPECT_EQ(manager.getType(), 1);

	// Type 2 is accepted and becomes current, while 3 is ignored and leaves it at 2. Preparing on
	// the second network then makes no call.
	manager.switchAd(2);
	manager.switchAd(3);
	EXPECT_EQ(manager.getType(), 2);
	Ads().PrepareRewardedVideo(ID_REWARDED_VIDEO);
	EXPECT_THAT(Calls(), IsEmpty());

	using Listener = SecondAdNetwork::Listener;
	// Each step is sent between OnAdShown and OnAdClosed. Being seen is not enough for a yes, a
	// reward or a completed video is, and a click says yes at once and again at the close.
	const std::pair<void (Listener::*)(), Texts> cases[] = {
		{&Listener::OnAdExposured, {"no OnAdClosed"}},
		{&Listener::OnRewarded, {"yes OnAdClosed"}},
		{&Listener::OnVideoCompleted, {"yes OnAdClosed"}},
		{&Listener::OnAdClicked, {"yes VideoClick", "yes OnAdClosed"}},
	};
	manner.holdsShows = true;
	for (const auto &[step, expected] : cases) {
		Show();
		Calls();
		EXPECT_FALSE(manager.IsRewardedVideoLoaded());
		for (auto notification : {&Listener::OnAdShown, step, &Listener::OnAdClosed})
			(*LocalAds::secondListener.*notification)();
		EXPECT_EQ(std::exchange(results, {}), expected);
	}
	// A refused load ends the request: there is no show, and the callback hears the error instead
	// of a close.
	manner.load = Load::IsRefused;
	Show();
	EXPECT_THAT(Calls(), ElementsAre("second.Load(code)"));
	EXPECT_THAT(results, ElementsAre(StartsWith("no OnError")));
}

// Runs the same script on three adapters. They agree on the order of calls and on changes made
// during a call, but the mediation keeps a listener that is added twice just once.
TEST_F(Videos, ListenersAreCalledInTheirOrderByEveryAdapter) {
	TobrinvaleAdAdapter regional;
	DummyAdAdapter dummy;
	MoPubAdapter mediation({{AdDeviceType::TABLET, "PAUSE", "unit", AdType::INTERSTITIAL}}, "", false, {}, {}, false,
						   {}, false);
	mediation.Awake();
	AdMediation::Initialize("unit");
	Calls();
	for (IAdvertising *ads : std::initializer_list<IAdvertising *>{&regional, &dummy, &mediation}) {
		constexpr AdEvent EVENT = AdEvent::INTERSTITIAL_LOADED;
		std::string heard;
		// Each listener adds its letter to heard, so the text gives both who was called and in
		// what order.
		auto says = [&](char word) { return AdListener([&heard, word](AdEvent, auto) { heard += word; }); };
		auto fire = [&] {
			ads->PrepareInterstitial("PAUSE");
			Calls();
			return std::exchange(heard, {});
		};
		AdListener twice = says('a'), once = says('o'), removed = says('r');
		ads->AddListener(EVENT, twice);
		ads->AddListener(EVENT, twice);
		ads->AddListener(EVENT, once, true);
		ads->RemoveListener(EVENT, once);
		// The one-time listener comes first although it was added last, and RemoveListener does
		// not take it away. The doubled one is heard twice, or once with the mediation.
		EXPECT_EQ(fire(), ads == &mediation ? "oa" : "oaa");
		// One removal takes away one entry, so one "a" is left, or none with the mediation. The
		// "o" was used up by the first event.
		ads->RemoveListener(EVENT, twice);
		EXPECT_EQ(fire(), ads == &mediation ? "" : "a");

		ads->ResetListeners();
		// This listener changes the list while it is being called. It adds itself and an "n" for
		// the next event and removes a listener whose turn has not come.
		AdListener again = [&](AdEvent, auto) {
			heard += 'g';
			ads->AddListener(EVENT, again, true);
			ads->AddListener(EVENT, says('n'));
			ads->RemoveListener(EVENT, removed);
		};
		ads->AddListener(EVENT, removed);
		ads->AddListener(EVENT, again, true);
		// The one-time "g" runs first and removes "r" before its turn, and the new "n" must wait.
		// The second event gives "gn", with the "n" from the first event but not the one just
		// added.
		EXPECT_EQ(fire(), "g");
		EXPECT_EQ(fire(), "gn");

		ads->ResetListeners();
		ads->AddListener(EVENT, twice);
		ads->AddListener(EVENT, [](AdEvent, auto) { throw engine::Exception("Out of order."); }, true);
		ads->AddListener(EVENT, once, true);
		// The exception ends the event, so neither "o" nor "a" is heard, and it is reported
		// instead of reaching the caller. The thrower is used up all the same, while "o" keeps its
		// turn for the next event.
		EXPECT_EQ(fire(), "");
		EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("Out of order.")));
		EXPECT_EQ(fire(), "oa");
	}
}

TEST_F(Videos, TheDummySucceedsAtOnce) {
	DummyAdAdapter dummy;
	std::vector<AdEvent> heard;
	for (AdEvent event : engine::EnumValues<AdEvent>())
		dummy.AddListener(event, [&](AdEvent fired, auto data) {
			heard.push_back(fired);
			EXPECT_FALSE(data);
		});
	dummy.ShowRewardedVideo("any", true);
	dummy.ShowInterstitial("any", true);
	dummy.ShowBanner();
	dummy.HideBanner();
	using enum AdEvent;
	// Nothing steps the game between the shows and this check, so the events must come inside the
	// calls themselves. The dismissal comes before the reward.
	EXPECT_THAT(heard, ElementsAre(REWARDED_SHOWN, REWARDED_DISMISSED, REWARDED_REWARD_RECEIVED, INTERSTITIAL_SHOWN,
								   INTERSTITIAL_DISMISSED, BANNER_SHOWN, BANNER_DISMISSED));

	FacebookTestUtil::ToggleFacebookTestMode();
	EXPECT_EQ(LocalPlugins::Calls().back().method, "toogleTestMode");
}

TEST_F(Videos, ADestroyedFacadeHearsNoReward) {
	HwAds::rewardCallback = [](const std::string &, const std::any &) { ADD_FAILURE(); };
	HwAds::Destroy();
	Ads().ShowRewardedVideo(ID_REWARDED_VIDEO, false);
	Calls();
	// The fixture's own listener still hears the reward, which proves that the event was fired and
	// that just the facade was cut off.
	EXPECT_EQ(rewards, 1);
}

TEST_F(Videos, TheFailurePanelCallsBackOnce) {
	PopupManager::Show("ModalVideoFailed", PopupAdditionMode::STACK);
	journey.Run(0.5f);
	engine::Ref<Component_Lumo_VideoFailed> panel = Shown("ModalVideoFailed")->Get<Component_Lumo_VideoFailed>();
	int called = 0;
	panel->Show([&] { called++; });
	TakePicture("video-failed");
	// The button is pressed a second time in the same frame.
	Shown("ModalVideoFailed/Okay")->Get<engine::Button>()->Clicked.Add({panel, &Component_Lumo_VideoFailed::OnOkay});
	// One tap now runs OnOkay twice, so the panel has to let go of its callback at the first run.
	// The half second after it gives the dialog time to close.
	Tap("ModalVideoFailed/Okay");
	journey.Run(0.5f);
	EXPECT_EQ(called, 1);
	EXPECT_FALSE(IsShown("ModalVideoFailed"));
}

TEST(VideoCounts, FallADayAfterTheFirstVideoAlsoWhileTheGameIsClosed) {
	// Journeys begin at 14:00, so the first video is watched at 08:00.
	Live([] {
		Journey journey({.tips = false, .later = 18 * HOUR});
		HwPlayer &player = Game::Instance->player;
		int64_t stamp = HwDate::UtcNow().FileTime();
		player.IncrementRvDragonSleepCount();
		// The second video is at 20:00, but the stamp stays at 08:00: the day is counted from the
		// first video, not the last.
		journey.SkipTime(12 * HOUR);
		player.IncrementRvDragonSleepCount();
		EXPECT_EQ(player.rvDragonSleepWatchTime, stamp);
		engine::Engine::Pause(true);
	});
	Live([] {
		// This is 07:59, one minute short of a day after the first video, so both are still
		// counted. The next journey starts a minute later and finds 0.
		Journey journey({.tips = false, .later = 12 * HOUR - 60});
		EXPECT_EQ(Game::Instance->player.rvDragonSleepWatchCount, 2);
	});
	Journey journey({.tips = false, .later = 60});
	HwPlayer &player = Game::Instance->player;
	EXPECT_EQ(player.rvDragonSleepWatchCount, 0);

	// The second video comes 3599 seconds after the first. With a cooldown of 60 both count, with
	// -1 the count ends at 1. The forced reset keeps one round from adding to the other.
	for (auto [cooldown, count] : {std::pair(-1, 1), std::pair(60, 2)}) {
		HwServices::GetDB()->SetInt(QDConsts::RV_CHALICE_COOLDOWN, cooldown);
		player.ForceResetChaliceCount();
		player.IncrementRvChaliceCount();
		journey.SkipTime(HOUR - 1);
		player.IncrementRvChaliceCount();
		EXPECT_EQ(player.rvChaliceWatchCount, count);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
	// The extreme stamps stand for damaged saved data. The reset must clear the count and leave
	// one report for each, rather than throw or keep the count for good.
	for (int64_t stamp : {INT64_MIN, INT64_MAX}) {
		player.rvChaliceWatchCount = 2;
		player.rvChaliceWatchTime = stamp;
		player.ResetRvChaliceCount();
		EXPECT_EQ(player.rvChaliceWatchCount, 0);
		EXPECT_THAT(journey.Reports(), SizeIs(1));
	}
}
