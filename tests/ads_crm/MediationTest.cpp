// The adapter over the ad mediation, its units and its consent. The game itself never makes one.

#include "ads_crm/ads/mediation/GDPRManager.h"
#include "ads_crm/ads/mediation/MoPubAdapter.h"
#include "engine/graphics/Screen.h"
#include "platform/local/ads/LocalAds.h"
#include "support/Journey.h"
#include "support/LogListener.h"
#include "support/services/Spy.h"

#include <gmock/gmock.h>

using namespace testing;
using enum AdDeviceType;
using AdMediation::Notification;
using LocalAds::manner;
using Load = LocalAds::Manner::Load;
using Texts = std::vector<std::string>;

namespace {

// The tests drive the adapter from both sides, with requests from the game and with notifications
// from the local mediation, which notes each call as text. The fixture gathers three streams:
// calls to the mediation, events to listeners and tracked reports. Asking for a stream also
// empties it, so each expectation covers just the time since the last question, and a question
// whose answer is ignored only clears the way. Start must come first wherever requests are to go
// out at once. The tests of the ad units use stores of their own, and the last one turns to the
// consent manager.
const std::vector<AdUnitInfo> UNITS = {
	{MOBILE, "TOP", "phone-banner", AdType::BANNER},        {TABLET, "TOP", "banner", AdType::BANNER},
	{MOBILE, "PAUSE", "phone-pause", AdType::INTERSTITIAL}, {TABLET, "PAUSE", "pause", AdType::INTERSTITIAL},
	{MOBILE, "FILM", "phone-film", AdType::REWARDED_VIDEO}, {TABLET, "FILM", "film", AdType::REWARDED_VIDEO},
	{TABLET, "OTHER", "other", AdType::INTERSTITIAL},       {TABLET, "OFF", "", AdType::INTERSTITIAL},
};
constexpr const char *ASK_PAUSE = "RequestInterstitial(pause, , )";
constexpr const char *ASK_FILM = "RequestRewardedVideo(film, , , 99999, 99999, )";

// An adapter that is awake on a tablet, and a mediation that hasn't started.
class Mediation : public Test {
protected:
	Mediation() {
		// The spy is registered and the listeners are added before the mediation starts, so that
		// the very first events are caught as well.
		ads->RegisterProvider(&spy);
		ads->Awake();
		for (AdEvent event : engine::EnumValues<AdEvent>())
			ads->AddListener(event, [this](AdEvent fired, std::shared_ptr<const AdEventData> data) {
				m_events.push_back(engine::ToText(fired) + " " + data->adUnitInfo.infoId);
				records[fired] = data;
			});
		// What the start of the game and of the adapter has noted is thrown away here.
		Calls();
	}
	void Start() {
		AdMediation::Initialize("any");
		Calls();
		Events();
	}
	// These give what has come since the last question.
	Texts Calls(float seconds = 0.3f) {
		// Answers and delayed calls need time to pass, so each question first runs the game for a
		// while. Tests on timing pass their own number of seconds.
		Journey::Run(seconds);
		Texts calls = std::exchange(LocalAds::calls, {});
		for (std::string &call : calls)
			call.erase(0, call.find('.') + 1);
		// The class name before the first dot is cut off. A text without a dot stays whole, since
		// npos plus one is zero and nothing is erased.
		return calls;
	}
	Texts Events() { return std::exchange(m_events, {}); }
	Texts Tracked() {
		Texts tracked;
		// Reports of other names are dropped along with the rest, as the whole list is taken out
		// of the spy.
		for (auto &[name, report] : std::exchange(spy.heard, {}))
			if (name == "ad_request")
				tracked.push_back(report.Values(report.Keys()));
		return tracked;
	}
	// Network and error are filled in for each notification, needed or not. A test which wants
	// other fields fires the event itself.
	void Send(Notification notification, const std::string &unit) {
		AdMediation::On(notification).Fire({.adUnitId = unit, .networkName = "local", .error = "none left"});
	}
	// Gives the latest data of that event. An event that never fired or data of another type
	// throws, so the test fails there and doesn't read an empty record.
	template <class T>
	const T &Record(AdEvent event) {
		return dynamic_cast<const T &>(*records.at(event));
	}

	// The order of these members counts: the spy is hired before the journey begins, and the
	// adapter is made after the journey and destroyed before it.
	Spy &spy = Spy::Hire();
	Journey journey{{.place = "map", .tips = false}};
	std::unique_ptr<MoPubAdapter> ads{new MoPubAdapter(UNITS, "TOP", true, {"PAUSE"}, {"FILM"}, false, {}, true)};
	std::map<AdEvent, std::shared_ptr<const AdEventData>> records;

private:
	Texts m_events;
};

} // namespace

TEST_F(Mediation, RequestsWaitForTheStartAndFollowThePreloads) {
	// Four wishes are voiced before the start, and none may reach the mediation yet.
	ads->PrepareInterstitial("OTHER");
	ads->PrepareRewardedVideo("FILM");
	ads->ShowRewardedVideo("FILM", true);
	ads->ShowBanner();
	EXPECT_THAT(Calls(), IsEmpty());
	EXPECT_FALSE(ads->IsInterstitialLoading("OTHER") || ads->IsRewardedVideoLoaded("FILM"));

	// Loads that are held stay under way, so that IsInterstitialLoading and its like can be seen
	// to be true.
	manner.load = Load::IsHeld;
	// The last argument makes this listener fire once. The second SdkInitialized below brings no
	// further note, although the listener of the fixture hears both.
	ads->AddListener(AdEvent::INITIALIZED, [](AdEvent, auto) { LocalAds::Note("INITIALIZED"); }, true);
	AdMediation::Initialize("any");
	// This player has never been asked for their consent, so the mediation is told none.
	EXPECT_THAT(Calls(), ElementsAre("Initialize(any)", "INITIALIZED()", ASK_PAUSE, ASK_FILM,
									 "RequestInterstitial(other, , )", "CreateBanner(banner, TopCenter)"));
	EXPECT_TRUE(ads->IsInterstitialLoading("OTHER") && ads->IsRewardedVideoLoading("FILM"));

	// A repeated notification of the start fires the event again but repeats no request.
	Send(Notification::SdkInitialized, "any");
	EXPECT_THAT(Calls(), IsEmpty());
	EXPECT_THAT(Events(), ElementsAre("INITIALIZED ", "INITIALIZED "));
}

TEST_F(Mediation, AVideoIsAskedForAgainASecondAfterItsEndIfTheShowWantedThat) {
	// The type given here clashes with the adapter's own and loses: the report below says
	// impression, and only the stage is added.
	ads->SetExtraAnalyticParameters({{"type", "mine"}, {"stage", "camp"}});
	Start();
	ads->ShowRewardedVideo("FILM", true);
	// At 0.9 seconds the new request is still to come, and half a second later it has gone out.
	EXPECT_THAT(Calls(0.9f), ElementsAre("ShowRewardedVideo(film)"));
	EXPECT_THAT(Events(),
				ElementsAre("REWARDED_SHOWN FILM", "REWARDED_REWARD_RECEIVED FILM", "REWARDED_DISMISSED FILM"));
	EXPECT_EQ(Record<RewardReceivedEventData>(AdEvent::REWARDED_REWARD_RECEIVED).amount, 1);
	EXPECT_THAT(Tracked(), ElementsAre("impression FILM local camp"));
	EXPECT_THAT(Calls(0.5f), ElementsAre(ASK_FILM));

	ads->ShowRewardedVideo("FILM", false);
	EXPECT_THAT(Calls(2), ElementsAre("ShowRewardedVideo(film)"));
	// Nothing is loaded after the last show, so this one turns into a request.
	ads->ShowRewardedVideo("FILM", false);
	EXPECT_THAT(Calls(), ElementsAre(ASK_FILM));
	Tracked();
	Events();

	// The network data is added to the report, while the absent network name leaves an empty
	// value: hence the two spaces after FILM in the text below.
	AdMediation::On(Notification::RewardedVideoExpired).Fire({.adUnitId = "film", .networkData = {{"adUnitID", 7}}});
	EXPECT_THAT(Calls(), ElementsAre(ASK_FILM));
	Send(Notification::RewardedVideoFailedToPlay, "film");
	EXPECT_FALSE(ads->IsRewardedVideoLoaded("FILM"));
	EXPECT_THAT(Tracked(), ElementsAre("expire FILM  7 camp", "failedToPlay FILM local camp"));
	// With this switched off, a request never reaches the mediation and is answered at once with
	// REWARDED_FAILED.
	ads->RewardedVideosInitialized = false;
	ads->PrepareRewardedVideo("FILM");
	EXPECT_THAT(Calls(), IsEmpty());
	EXPECT_THAT(Events(), ElementsAre("REWARDED_EXPIRED FILM", "REWARDED_LOADED FILM", "REWARDED_FAILED_TO_PLAY FILM",
									  "REWARDED_FAILED FILM"));

	// The call that waits for its second outlives the adapter.
	ads->EnableRewardedVideo();
	ads->PrepareRewardedVideo("FILM");
	Calls();
	ads->ShowRewardedVideo("FILM", true);
	Calls();
	// The show has ended but its second isn't over, so a request is pending when the adapter goes.
	// Neither that request nor the notification may call into the destroyed object.
	ads.reset();
	Send(Notification::RewardedVideoExpired, "film");
	EXPECT_THAT(Calls(2), IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(Mediation, AnInterstitialHidesTheBannerAndIsAskedForAgainAtOnce) {
	Start();
	ads->ShowBanner();
	Calls();
	// Switching ads off holds back new shows, but doesn't hide the banner that is already there.
	ads->SetAdsEnabled(false);
	ads->ShowInterstitial("PAUSE", true);
	ads->ShowBanner();
	EXPECT_THAT(Calls(), IsEmpty());
	EXPECT_FALSE(ads->CanShowInterstitial("PAUSE"));

	ads->SetAdsEnabled(true);
	ads->ShowInterstitial("PAUSE", true);
	// The banner has to go before the interstitial comes, and returns only about a second later.
	// The next interstitial doesn't wait for that.
	EXPECT_THAT(Calls(0.9f), ElementsAre("HideBanner(banner)", "ShowInterstitial(pause)", ASK_PAUSE));
	EXPECT_THAT(Calls(0.5f), ElementsAre("ShowBanner(banner)"));
	EXPECT_THAT(Tracked(), ElementsAre("impression TOP local", "impression PAUSE local"));

	ads->SetHideBannerWhenInterstitialShown(false);
	ads->ShowInterstitial("PAUSE", false);
	EXPECT_THAT(Calls(2), ElementsAre("ShowInterstitial(pause)"));
	// Expiry leads to a new request by itself. Its refusal must clear the loading mark, or the
	// unit would seem busy for good.
	manner.load = Load::IsRefused;
	Send(Notification::InterstitialExpired, "pause");
	EXPECT_THAT(Calls(), ElementsAre(ASK_PAUSE));
	EXPECT_EQ(Record<AdErrorEventData>(AdEvent::INTERSTITIAL_FAILED).errorString, "No ad is to be had.");
	EXPECT_FALSE(ads->IsInterstitialLoading("PAUSE"));

	// A reset stands in for a dismissal that never comes.
	manner = {.holdsShows = true};
	ads->ShowInterstitial("PAUSE", true);
	EXPECT_THAT(Calls(), ElementsAre(ASK_PAUSE));
	ads->ShowInterstitial("PAUSE", true);
	ads->ResetInterstitial("PAUSE");
	// Checked before any time passes, as the request made by the reset would soon fill the place
	// again.
	EXPECT_FALSE(ads->IsInterstitialLoaded("PAUSE"));
	EXPECT_THAT(Calls(), ElementsAre("ShowInterstitial(pause)", ASK_PAUSE));
}

TEST_F(Mediation, BannerCommandsWaitBehindTheCreationHoweverItEnds) {
	Start();
	manner.load = Load::IsHeld;
	ads->SetBannerPosition(BannerPosition(7));
	// Both commands come while the creation is held, so they are kept and carried out in order
	// once the banner has loaded.
	ads->ShowBanner();
	ads->HideBanner();
	EXPECT_THAT(Calls(), ElementsAre("CreateBanner(banner, TopLeft)"));
	AdMediation::On(Notification::BannerLoaded).Fire({.adUnitId = "banner", .width = 728, .height = 90});
	EXPECT_THAT(Calls(), ElementsAre("ShowBanner(banner)", "HideBanner(banner)", "HideBanner(banner)"));
	EXPECT_EQ(Record<AdBannerShownEventData>(AdEvent::BANNER_SHOWN).width, 728);
	EXPECT_FALSE(Record<AdEventVisibilityData>(AdEvent::BANNER_VISIBILITY_CHANGED).visibility);
	// A banner that was hidden again straight away counts as no impression.
	EXPECT_THAT(Tracked(), IsEmpty());

	manner.load = Load::IsRefused;
	ads->DestroyBanner();
	ads->SetBannerPosition(BannerPosition::BottomRight);
	// The new position takes effect because the old banner was destroyed first. Even a creation
	// that is refused lets the waiting show through.
	ads->ShowBanner();
	EXPECT_THAT(Calls(), ElementsAre("HideBanner(banner)", "DestroyBanner(banner)", "CreateBanner(banner, BottomRight)",
									 "ShowBanner(banner)"));
	ads->ShowBanner();
	EXPECT_THAT(Calls(), ElementsAre("ShowBanner(banner)")) << "a banner that has failed still exists";

	Events();
	for (Notification notification : {Notification::BannerExpanded, Notification::BannerCollapsed})
		Send(notification, "banner");
	// Expanding counts as a click and collapsing as a dismissal, and only the click is tracked.
	EXPECT_THAT(Events(), ElementsAre("BANNER_CLICKED TOP", "BANNER_DISMISSED TOP"));
	EXPECT_THAT(Tracked(), ElementsAre("click TOP local"));
}

TEST_F(Mediation, WhatIsUnknownGoesNoFurther) {
	Start();
	FrameworkLog log;
	// OFF is registered and is passed over without a word, while NOWHERE is not and earns a line
	// in the log.
	ads->PrepareInterstitial("OFF");
	EXPECT_THAT(log.Take(), IsEmpty());
	ads->ShowInterstitial("NOWHERE", true);
	EXPECT_THAT(log.Take(),
				ElementsAre("This Info Id (NOWHERE) is not registered to AdUnitIDStore. Please check your code!"));
	// A notification for a strange unit is logged and dropped before any listener hears of it.
	Send(Notification::InterstitialFailed, "stray");
	EXPECT_THAT(log.Take(), ElementsAre(HasSubstr("unknown ad unit: stray")));
	EXPECT_THAT(Calls(), IsEmpty());
	EXPECT_THAT(Events(), IsEmpty());
	// The wrong names have left the loaded unit as it was.
	EXPECT_TRUE(ads->IsInterstitialLoaded("PAUSE"));
}

TEST_F(Mediation, InTestModeThePlacementsBearTheTestUnitsNames) {
	// The list has one video and nothing else, so the preload of PAUSE brings no request and FILM
	// is served by the rehearsal unit.
	ads->SetCustomTestModeIdList({{TABLET, "TEST_REWARDED_VID", "rehearsal", AdType::REWARDED_VIDEO}});
	AdMediation::Initialize("any");
	EXPECT_THAT(Calls(), ElementsAre("Initialize(any)", StartsWith("RequestRewardedVideo(rehearsal,")));
	EXPECT_THAT(Events(), ElementsAre("INITIALIZED ", "REWARDED_LOADED TEST_REWARDED_VID"));
	EXPECT_TRUE(ads->IsRewardedVideoLoaded("FILM"));

	ads->RestoreTestModeIdList();
	// FILM still counts as loaded although the unit behind it has changed, so the show goes out
	// without another request before it.
	ads->ShowRewardedVideo("FILM", true);
	EXPECT_THAT(Calls(1.5f), ElementsAre("ShowRewardedVideo(43b44acd58a04f0aa2c6e22505bf3922)",
										 StartsWith("RequestRewardedVideo(43b44acd58a04f0aa2c6e22505bf3922,")));
}

TEST(AdUnits, FitTheScreen) {
	// The diagonal in inches chooses between phone and tablet: 6 is still a phone and 6.88 a
	// tablet. The canvas is the width divided by dpi / 160, so 1080 pixels at 400 dpi give 432. A
	// tablet whose canvas is narrower than 728 keeps the phone's banner, as 727 and 728 show.
	const struct {
		int width, height;
		float dpi, inches;
		double canvas;
		Texts units;
	} cases[] = {
		{1080, 1920, 400, 5.51f, 432, {"phone-banner", "phone-pause", "phone-film"}},
		{1440, 1920, 400, 6, 576, {"phone-banner", "phone-pause", "phone-film"}},
		{1080, 1920, 320, 6.88f, 540, {"pause", "film", "other", "phone-banner"}},
		{727, 1281, 160, 9.21f, 727, {"pause", "film", "other", "phone-banner"}},
		{1092, 1919, 240, 9.2f, 728, {"banner", "pause", "film", "other"}},
		{1200, 1920, 240, 9.43f, 800, {"banner", "pause", "film", "other"}},
	};
	for (const auto &screen : cases)
		for (bool isAndroid : {true, false}) {
			SCOPED_TRACE(screen.width);
			// The same screens must give the same units whichever way this is set.
			manner.areNetworksAvailable = isAndroid;
			engine::Screen::SetSize(screen.width, screen.height);
			engine::Screen::SetDpi(screen.dpi);
			AdUnitIDStore store(UNITS, false);
			EXPECT_NEAR(store.GetDeviceDiagonalSizeInInches(), screen.inches, 0.005);
			EXPECT_EQ(store.GetCanvasWidth(), screen.canvas);
			EXPECT_EQ(store.GetAllAdUnitIds(AdType::UNKOWN), screen.units);
			// Two banners are configured, but just one may be left for a given screen.
			EXPECT_THAT(store.GetAllAdUnitIds(AdType::BANNER), ElementsAre(store.GetAdUnitId("TOP")));
			EXPECT_THAT(screen.units, Contains(store.GetAdUnitId("FILM")));
		}
}

TEST(AdUnits, AreReplacedInTestModeAndNeverStandTwice) {
	engine::Screen::SetSize(1080, 1920);
	engine::Screen::SetDpi(400);
	AdUnitIDStore store(UNITS, true);
	EXPECT_EQ(store.GetAdUnitId("FILM"), "d846853bdc2b41dea6ed0453f56b0fcf");
	EXPECT_EQ(store.GetStringTypeOfAdUnit("d846853bdc2b41dea6ed0453f56b0fcf"), "REWARDED_VIDEO");
	// The type is found for units of the other device as well: this is a phone, and pause belongs
	// to the tablet.
	EXPECT_EQ(store.GetStringTypeOfAdUnit("pause"), "INTERSTITIAL");
	store.SetTestMode(false);
	EXPECT_EQ(store.GetAdUnitId("FILM"), "phone-film");
	// Out of test mode the test unit is unknown, and the answer is empty.
	EXPECT_FALSE(store.GetStringTypeOfAdUnit("d846853bdc2b41dea6ed0453f56b0fcf"));

	AdUnitIDStoreBackendAndroid backEnd(false);
	// The second entry repeats the first and throws. What came before it stays, and the third is
	// never reached.
	EXPECT_THROW(backEnd.SetAdUnitIdConfig({UNITS[0], UNITS[0], UNITS[2]}), engine::Exception);
	EXPECT_THAT(backEnd.GetAllAdUnitIds(MOBILE, AdType::UNKOWN), ElementsAre("phone-banner"));
}

TEST_F(Mediation, TheConsentManagerPassesOnWhatTheMediationKnows) {
	auto manager = std::make_unique<GDPRManager>();
	Texts heard;
	GDPRManager::Listener note = [&](GDPRManager &, const GDPREventData &data) { heard.push_back(data.ToString()); };
	// An empty listener is turned away when it is added, and not at the first firing.
	EXPECT_THROW(manager->AddEventListener(GDPREvent::ConsentDialogShown, nullptr), engine::Exception);
	for (GDPREvent type : engine::EnumValues<GDPREvent>())
		manager->AddEventListener(type, note);
	EXPECT_FALSE(manager->IsApplicable());

	manner = {.load = Load::IsRefused, .isGdprApplicable = true};
	// Both loads are asked for before any time passes, and each keeps the manner that held when it
	// was called: the first fails and the second succeeds.
	manager->LoadConsentDialog();
	manner.load = Load::Succeeds;
	manager->LoadConsentDialog();
	Calls();
	EXPECT_EQ(manager->ToString(),
			  "GDPRManager(IsApplicable=True, CanCollectPersonalInfo=False, CurrentConsentStatus=Unknown, "
			  "IsConsentDialogLoaded=True, ShouldShowConsentDialog=True) with 4 Event Binding");
	manager->ShowConsentDialog();
	manager->GrantConsent();
	Calls();
	EXPECT_THAT(
		std::exchange(heard, {}),
		ElementsAre(
			"GDPREventErrorData(Type=ConsentDialogFailed, ErrorMessage=The dialog is not to be had.)",
			"GDPREvent(Type=ConsentDialogLoaded)", "GDPREvent(Type=ConsentDialogShown)",
			"GDPREventStatusChangedData(OldStatus=Unknown, NewStatus=Consented, CanCollectPersonalInformation=True)"));

	// A firing keeps to the listeners that it began with, and one that stands twice is removed once.
	manager->RemoveAllEventListeners();
	// This listener stands first and removes note during the firing, while note stands twice after
	// it. The first firing still reaches both, the second one, the third none.
	manager->AddEventListener(GDPREvent::ConsentDialogShown, [&](GDPRManager &self, const GDPREventData &data) {
		self.RemoveEventListener(data.Type, note);
	});
	manager->AddEventListener(GDPREvent::ConsentDialogShown, note);
	manager->AddEventListener(GDPREvent::ConsentDialogShown, note);
	for (size_t calls : {2, 1, 0}) {
		AdMediation::OnConsentDialogShown.Fire();
		EXPECT_EQ(std::exchange(heard, {}).size(), calls);
	}
	manager->RemoveEventListeners(GDPREvent::ConsentDialogShown);
	EXPECT_THAT(manager->ToString(), EndsWith("with 0 Event Binding"));
	manager.reset();
	// The manager takes itself off the mediation's shared events when it is destroyed, or they
	// would call into freed memory.
	EXPECT_TRUE(AdMediation::OnConsentStatusChanged.IsEmpty());
}
