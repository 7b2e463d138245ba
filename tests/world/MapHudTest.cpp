// The buttons of the map's HUD, and what its panel shows of a challenge and of videos.

#include "OnTheMap.h"
#include "ads_crm/ads/HwAds.h"
#include "ads_crm/offers/Component_Lumo_CRMOfferButton.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/files/Preferences.h"
#include "engine/widgets/UISprite.h"
#include "foundation/DEBUG.h"
#include "foundation/QDConsts.h"
#include "foundation/text/LanguageManager.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "framework/user/UserData.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/challenge/ChallengeBlocks.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "platform/Deployment.h"
#include "platform/Links.h"
#include "platform/RatingPackage.h"
#include "social/gameserver/HwNakamaFriendService.h"
#include "support/Journey.h"
#include "support/services/LiveEvents.h"
#include "support/services/Spy.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>

#include <map>

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using Texts = std::vector<std::string>;

// What the replacement below answers. The linker looks for the mangled name behind the __wrap_
// prefix, and extern "C" keeps the compiler from mangling it a second time.
static bool s_offersVideo = false;

// The linker puts this in the place of HwAds::CanShowRewardedVideo, which never says yes.
extern "C" bool __wrap__ZN5HwAds20CanShowRewardedVideoEv() {
	// Read anew at each call, so a test can offer or withdraw videos while the map is running.
	return s_offersVideo;
}

namespace {

constexpr const char *CHALLENGE = "Level_Grasslands_4_Challenge1";

// A friend service that does nothing at its start and counts the attempts to sign in.
class Friends final : public HwNakamaFriendService {
public:
	Friends() : HwNakamaFriendService(nullptr) {}
	void Start() override {}
	// The callback is dropped, so whoever waits for the sign-in gets no answer.
	void Authenticate(engine::Callback<bool>) override { signIns++; }

	int signIns = 0;
};

// Registers a new service under its interface and hands back a plain reference. The locator's
// shared pointer is what keeps the service alive after this returns.
template <class Interface, class Service>
Service &Hire() {
	auto service = std::make_shared<Service>();
	ServiceLocator::Instance().LoadServices(ServiceBatch().Add<Interface>(service));
	return *service;
}

// Puts each test on the map without tips, with a spy on the reported events and a friend service
// that stays silent.
class MapHud : public testing::Test {
protected:
	static WorldMap_UIEventHandler &Hud() { return *WorldMap_UIEventHandler::Instance(); }
	static Component_Lumo_LevelInfoPanel &Panel() { return *Hud().LevelInfoPanelScript; }

	// Goes through a level and back, so that whatever the map decides on arrival is decided again.
	void ComeAgain() {
		journey.Enter("Level_Start_1");
		journey.LeaveForMap();
	}
	// The values of these keys in the events of that name, since the last question.
	Texts Heard(const std::string &name, const char *keys) {
		Texts values;
		// Takes the whole list, so events with other names are lost too. A test that wants two
		// kinds from the same stretch can't ask for them one after the other.
		for (auto &[heardName, report] : std::exchange(spy.heard, {}))
			if (heardName == name)
				values.push_back(report.Values(keys));
		return values;
	}
	// Empties the queue before anything shows, and names each dialog by its header or else its template.
	static Texts TakeDialogs() {
		Texts names;
		// The cast succeeds for the one-button messages, which give their header and the first 12
		// characters of the body, such as "Event: Moon Fair: You need to ". An empty header leaves
		// just ": " in front. Other dialogs give their template's name.
		for (const auto &dialog : std::exchange(PopupManager::ModalDialogs, {})) {
			auto message = std::dynamic_pointer_cast<ModalGeneric1ButtonDefinition>(dialog);
			names.push_back(message ? message->HeaderText + ": " + message->BodyText.substr(0, 12)
									: dialog->PrefabName);
		}
		return names;
	}

	// The order of these three matters: members are built from top to bottom, so both services are
	// registered before the journey starts the game.
	Spy &spy = Spy::Hire();
	Friends &friends = Hire<ISocialModuleFriendService, Friends>();
	Journey journey{{.place = "map", .tips = false}};
};

} // namespace

// The number on the chest follows the saved rewards, at once when one is added and also after a
// new arrival on the map. A visit to the camp uses them up.
TEST_F(MapHud, TheLootChestShowsWhatWaitsUntilTheCampHasIt) {
	EXPECT_FALSE(IsShown("LootChest"));
	SaveLoad::AddItemToSavedBringHomeRewards("Treasure_Chest");
	EXPECT_EQ(TextOf("LootChest"), "1");
	SaveLoad::AddItemToSavedBringHomeRewards("Dragon_Grass_0");
	EXPECT_EQ(TextOf("LootChest"), "2");
	ComeAgain();
	EXPECT_EQ(TextOf("LootChest"), "2");

	// The button, the back key and a tap elsewhere on the screen must all close the popup.
	const std::function<void()> waysOut[] = {[] { Tap("LootInfo/Okay"); }, PressBack, [] { TapAt({1250, 360}); }};
	for (const auto &close : waysOut) {
		Tap("LootChest");
		journey.Run(0.5f);
		TakePicture("map-loot");
		EXPECT_THAT(TextOf("LootInfo/Text/View"), HasSubstr("2"));
		close();
		journey.Run(0.5f);
		EXPECT_FALSE(IsShown("LootInfo"));
	}
	// One click for each of the three ways out, as the chest is opened anew for each.
	EXPECT_THAT(Heard("ui", "screen type"), Contains("HUD LootWorldButton").Times(3));

	journey.Enter("Level_Home");
	journey.LeaveForMap();
	EXPECT_FALSE(IsShown("LootChest"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(MapHud, OnlyDevelopersGetTheirButtons) {
	// Type 5 comes last, so that the developer buttons are still on the map for the tap after the
	// loop.
	for (int type : {0, 4, 6, 5}) {
		UserData::nUserType = type;
		ComeAgain();
		journey.Run(0.6f);
		for (const char *button : {"UnlockAll", "SkipToLast", "TestPurchase", "DeleteSaves"})
			EXPECT_EQ(IsShown(button), type == 5) << button << " for " << type;
		// These stay hidden for all four types, the developer included.
		for (const char *button : {"Cloud", "Discuss", "Hashtag", "RateButton", "EnergyVideo"})
			EXPECT_FALSE(IsShown(std::string("HUD/") + button)) << button;
	}
	Tap("UnlockAll");
	EXPECT_TRUE(DEBUG::UnlockAllLevels);
	TakePicture("map-developer");
}

TEST_F(MapHud, TheEventButtonAnswersByTheEventsState) {
	using State = HwEventDefinition::EventState;
	// No event has been made current yet, so the click must pass without a dialog.
	Hud().EventButtonClicked();
	EXPECT_THAT(TakeDialogs(), IsEmpty()) << "without an event";

	HwLiveEventResponse event = TestEvent::Data();
	event.Localizations["title"]["en"] = "Moon Fair";
	event.Name = "moon";
	const struct {
		bool isOnline;
		State state;
		Texts dialogs, steps;
	} cases[] = {
		{false, State::Live, {"Event: Moon Fair: You need to "}, {}},
		{true, State::Pending, {}, {"moon click"}},
		{true, State::Countdown, {"ModalEventEntry"}, {"moon click", "moon pre_event"}},
		{true, State::Finished, {"Event: Moon Fair: This event h"}, {"moon click", "moon over"}},
		{true, State::Live, {"ModalDialog_LiveEvent"}, {"moon click"}},
	};
	// Each round clears both the dialogs and the heard events, so the next one starts empty.
	for (const auto &[isOnline, state, dialogs, steps] : cases) {
		TestEvent::MakeCurrent(event, state);
		ITimerService &timers = *HwServices::GetTimerService();
		// A dirty remote time stands for being offline. Then even a live event gives just a
		// message, and no step is reported.
		isOnline ? timers.MarkRemoteTimeClear() : timers.MarkRemoteTimeDirty();
		Hud().EventButtonClicked();
		EXPECT_EQ(TakeDialogs(), dialogs);
		EXPECT_EQ(Heard("event_funnel", "event_name step"), steps);
		// The flag is set when the live event's own dialog comes up, and must be down again in the
		// other states.
		EXPECT_EQ(Game::TriggeredEventEntryPopup, isOnline && state == State::Live);
	}
	Hud().EventConfirmationCancelled();
	EXPECT_THAT(Heard("event_funnel", "step"), ElementsAre("confirm_cancel"));
}

TEST(MapHudWithEvent, TheTeaserComesBeforeThePromo) {
	// Starts in the countdown, so the first round finds the teaser. The round then enters a level,
	// moves the clock to the event's start and returns to the map, where the second round finds
	// the live dialog.
	EventJourney journey({.place = "map", .time = TestEvent::COUNTDOWN, .announcements = true});
	for (const char *dialog : {"ModalEventEntry", "ModalDialog_LiveEvent"}) {
		ASSERT_TRUE(journey.Wait([] { return !PopupManager::ModalDialogs.empty(); }, 1));
		EXPECT_EQ(PopupManager::ModalDialogs.front()->PrefabName, dialog);
		EXPECT_EQ(Game::TriggeredEventEntryPopup, dialog == std::string("ModalDialog_LiveEvent"));
		journey.Enter("Level_Start_1");
		journey.SkipTo(TestEvent::START);
		journey.LeaveForMap();
	}
}

TEST_F(MapHud, APauseMakesItAskForTheServersTimeAgain) {
	ITimerService &timers = *HwServices::GetTimerService();
	// Cleared first, so that the dirty mark below can come from nothing but the pause.
	timers.MarkRemoteTimeClear();
	engine::Engine::Pause(true);
	EXPECT_TRUE(timers.isDirty());
	engine::Engine::Pause(false);
	ArrivedAt("time");
	EXPECT_TRUE(journey.Wait([&] { return !timers.isDirty(); }));
}

TEST_F(MapHud, TwoVideosGiveEnergyAndThereIsNoThird) {
	HwServices::GetDB()->SetInt(QDConsts::RV_CHALICE_COOLDOWN, 1440);
	s_offersVideo = true;
	// A video is on offer here, so it is the full energy that hides the button.
	Currencies::Fill(CurrencyID::Energy);
	Hud().UpdateUI();
	EXPECT_FALSE(IsShown("EnergyVideo")) << "with full energy";

	Currencies::SetEnergy(1);
	// The HUD must refresh itself on this signal, as UpdateUI isn't called after the energy drops.
	HwAds::OnRewardedVideoLoaded.Fire();
	// Energy starts at 1 and each video adds one: 2 after the first, 3 after the second.
	for (int energy : {2, 3}) {
		ASSERT_TRUE(IsShown("EnergyVideo"));
		Hud().WatchRewardedVideoButtonClicked();
		// Kept before TakeDialogs empties the queue, as the confirm callback is still needed
		// afterwards.
		ModalDialogDefinition::Shared question = PopupManager::ModalDialogs.front();
		EXPECT_THAT(TakeDialogs(), ElementsAre("ModalEarnChaliceWithVideo"));
		question->ConfirmCallback();
		// No video plays in a test, so its success is reported by hand.
		WorldMap_UIEventHandler::OnVideoWatched("chalice", {});
		journey.Run(0.5f);
		TakePicture("map-got-energy-" + engine::ToText(energy));
		EXPECT_EQ(Currencies::Energy(), energy);
		Tap("ModalGotChaliceWithVideo/Okay");
	}
	// A video is still on offer, so what hides the button now is the number already watched.
	EXPECT_FALSE(IsShown("EnergyVideo"));
	// The button's appearance is reported once, although it serves for two videos.
	EXPECT_THAT(Heard("rewarded_funnel", "step"), ElementsAre("visible", "confirm", "success", "confirm", "success"));

	// With the count back at zero the same energy and the same offer bring the button back.
	Game::Instance->player.rvChaliceWatchCount = 0;
	Hud().UpdateUI();
	EXPECT_TRUE(IsShown("EnergyVideo"));
	// This time nobody calls UpdateUI: the map has to notice within a few frames that the video is
	// gone.
	s_offersVideo = false;
	journey.Run(0.1f);
	EXPECT_FALSE(IsShown("EnergyVideo"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST_F(MapHud, ThePanelOffersVideosOnlyWhenTheyWouldPayForTheLevel) {
	// Missing is what the player lacks for the level. Two videos can cover 1 or 2, but not 3, and
	// with nothing missing there is no need for one.
	const struct {
		bool hasVideo;
		int missing;
		bool isOffered;
	} cases[] = {{false, 1, false}, {true, 0, false}, {true, 3, false}, {true, 1, true}, {true, 2, true}};
	LevelDataManager::Get("Level_Start_1")->EnergyCost = 4;
	// Asked of the map instead of taken as 4, so the cases hold even if the map charges something
	// else than the row says.
	int cost = WorldMapManager::GetEnergyCost("Level_Start_1");
	for (auto [hasVideo, missing, isOffered] : cases) {
		s_offersVideo = hasVideo;
		Currencies::SetEnergy(cost - missing);
		Panel().ShowForLevel("Level_Start_1");
		EXPECT_EQ(Panel().rewardedVideoButton->IsActive(), isOffered) << missing;
	}
	journey.Run(0.5f);
	TakePicture("map-panel-video");
	// The last case left the panel open with the button on it. Enough energy must take the button
	// away without the panel being opened again.
	Currencies::SetEnergy(cost);
	journey.Run(0.1f);
	EXPECT_FALSE(IsShown("LevelInfo/Video"));
}

TEST_F(MapHud, TheRateButtonWaitsForAPlayerWhoWantedAReminder) {
	using Answer = RatingPackage::Answer;
	std::string opened;
	// Notes the address and reports success, so no browser opens during the test.
	Links::SetOpener([&](const std::string &address) {
		opened = address;
		return true;
	});
	// A player who asked for a reminder gets the button on the next arrival, and tapping it must
	// leave no error behind.
	RatingPackage::Tell(Answer::RemindLater);
	ComeAgain();
	Tap("RateButton");
	EXPECT_THAT(TakeDialogs(), IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());

	RatingPackage::Tell(Answer::Rate);
	EXPECT_EQ(opened, Deployment::Get().store_page);
	// The answer has changed but the HUD hasn't been refreshed, so the old button is still there
	// to be tapped. That late tap must be reported, and the refresh after it removes the button.
	Tap("RateButton");
	EXPECT_THAT(journey.Reports(), Contains(HasSubstr("somehow the Rate Button was clicked")));
	Hud().UpdateUI();
	EXPECT_FALSE(IsShown("RateButton"));
}

// While the button holds an offer, a second one must not replace it. Hiding the button then works
// as usual.
TEST_F(MapHud, TheOfferButtonKeepsItsFirstOffer) {
	auto first = std::make_shared<QDCRMOffer>();
	Hud().ShowCRMOfferButton(first);
	Hud().ShowCRMOfferButton(std::make_shared<QDCRMOffer>());
	EXPECT_TRUE(Hud().crmOfferButton->Object()->IsActive());
	EXPECT_EQ(Hud().crmOfferButton->m_offer, first);
	Hud().HideCRMOfferButton();
	EXPECT_FALSE(Hud().crmOfferButton->Object()->IsActive());
}

TEST_F(MapHud, ACampProfileWithoutAUserIsAnError) {
	// Counted from here, since the game may have tried to sign in on its way to the map.
	int signIns = friends.signIns;
	Hud().ShowEditCampPopup();
	EXPECT_EQ(friends.signIns, signIns + 1);
	// The message has no header, hence the bare colon before its first 12 characters.
	EXPECT_THAT(TakeDialogs(), ElementsAre(": Something we"));
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("user model is null")));
}

TEST(MapLanguage, ChangesAtOnceInAllThatIsShown) {
	// The camp's countdown and the first levels, and then rewards, chests and a challenge.
	for (auto [furthest, levels] : {std::pair{"Level_Grasslands_1", std::vector{"Level_Start_1", "Level_Grasslands_1"}},
									{"Level_Grasslands_4", {"Level_Home", "Level_Grasslands_1", CHALLENGE}}})
		Live([&] {
			Journey journey({.tips = false});
			// The wins are in place before the map is entered, so it opens with the towers,
			// rewards and chests that belong to them.
			OnTheMap::WinAllBefore(furthest);
			journey.LeaveForMap();
			for (const char *level : levels) {
				// The round before ended in Chinese, so English has to be set again.
				LanguageManager::SetCurrentLangaugeCode("en");
				OnTheMap::Hud().LevelInfoPanelScript->ShowForLevel(level);
				OnTheMap::Map().ShowIvroQuestBubble();
				journey.Run(1);
				// Makes sure that English was on the screen at all. Otherwise the check after the
				// switch could pass on an empty map.
				ASSERT_THAT(TextOnScreen(), HasSubstr("Topple the towers"));
				LanguageManager::SetCurrentLangaugeCode("zh-CN");
				journey.Run(0.1f);
				TakePicture(std::string("new-language-") + level);
				// Looks for a letter followed by two small ones. "Play" would fail the test, while
				// short marks such as "2m" or capitals such as "HUD" may stay.
				EXPECT_THAT(TextOnScreen(), testing::Not(testing::ContainsRegex("[A-Za-z][a-z][a-z]"))) << level;
			}
			EXPECT_THAT(journey.Reports(), IsEmpty());
		});
}

TEST_F(MapHud, ThePanelShowsAChallengesStagesInPlaceOfItsRows) {
	LevelData &row = *LevelDataManager::Get(CHALLENGE);
	const char *limits[] = {"2m 42s", "2m 18s", "1m 52s"};
	// With one win the panel gives the second limit, 2m 18s. Stage 1 then has its trophy with 2m
	// 42s, and stages 2 and 3 still show their prizes.
	for (int wins = 0; wins < 3; wins++) {
		row.TimesWon = wins;
		Panel().ShowForLevel(CHALLENGE);
		journey.Run(0.5f);
		TakePicture("map-challenge-" + engine::ToText(wins));
		EXPECT_FALSE(IsShown("LevelInfo/Points") || IsShown("LevelInfo/Slots") || IsShown("Challenge_v1"));
		EXPECT_EQ(TextOf("LevelInfo/Play"), "Challenge");
		EXPECT_EQ(TextOf("Challenge/Limit"), std::string("Time limit: ") + limits[wins]);
		for (int i = 0; i < 3; i++) {
			std::string stage = "Stage" + engine::ToText(i + 1);
			// Stages already won change their holder, and the trophy with the beaten limit takes
			// the place of the prize.
			EXPECT_EQ(Shown(stage)->Get<engine::UISprite>()->SpriteName(),
					  i < wins ? "ChallengeHolder" : "ChallengeHolderActive");
			EXPECT_THAT(TextOf(stage + (i < wins ? "/Trophy" : "/Prize/Name")),
						HasSubstr(i < wins ? limits[i] : row.GetChallengeReward(i)->Name()));
		}
	}
	// The third prize is a dragon, so its power is expected on a second line under the name.
	std::string dragon = row.GetChallengeReward(2)->Name() + "\n(Dragon Power " +
						 engine::ToText(row.GetChallengeReward(2)->DragonPower) + ")";
	EXPECT_EQ(TextOf("Stage3/Prize/Name"), dragon);

	// No edition shows the first version's block any more.
	Panel().ChallengeLevelUI_v2->Object()->SetActive(false);
	Panel().ChallengeLevelUI_v1->Object()->SetActive(true);
	// The row still has 2 wins from the loop's last round, so the old block must show the third
	// stage: the dragon and 1m 52s.
	Panel().ChallengeLevelUI_v1->Init(row);
	journey.Run(0.2f);
	TakePicture("map-challenge-v1");
	EXPECT_EQ(TextOf("Challenge_v1/Name"), dragon);
	EXPECT_EQ(TextOf("Challenge_v1/Limit"), "Time limit: 1m 52s");

	// An ordinary level must bring the rows back and hide both challenge blocks, even the one
	// switched on by hand above.
	Panel().ShowForLevel("Level_Start_1");
	EXPECT_TRUE(IsShown("LevelInfo/Points") && IsShown("LevelInfo/Slots"));
	EXPECT_FALSE(IsShown("Challenge_v1") || IsShown("LevelInfo/Challenge"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
