// A player comes back after some days, and at the camp's gate everything is due at once.

#include "ads_crm/offers/Modal_CRMOffer.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "support/Journey.h"
#include "support/Owned.h"
#include "support/Shops.h"
#include "support/players/Merger.h"
#include "support/players/Moves.h"
#include "support/players/Reach.h"
#include "support/services/LiveEvents.h"
#include "support/services/Offers.h"
#include "support/services/Payments.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/tips/TomeTip.h"

#include <gmock/gmock.h>

#include <set>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

namespace {

constexpr double DAY = 24 * 3600;
constexpr const char *LEVEL = "Level_Start_2";
constexpr const char *GIFT = "ModalCRMRedeemItems", *OFFER = "ModalDialog_CRMOffer", *EVENT = "ModalDialog_LiveEvent";
constexpr const char *DISCOVERY = "Place_SharedSpot/Discovery", *DAILY_GEMS = "Place_SharedSpot/DailyGems";

// Leaves a camp with dragons, a daily pass and an unread discovery, and stops in a level. No tip has been read.
void KeepCampForADay() {
	Journey journey({.place = "Level_Home", .tips = false});
	for (const char *level : {"Start_1", "Start_2", "Start_3", "Start_4", "Grasslands_1", "Grasslands_2"})
		LevelDataManager::Get(std::string("Level_") + level)->TimesWon = 1;
	EventJourney::RaiseCampPowerTo(70);
	Order("dailypass1");
	PayInWindow();
	Tap("PassCollect/Okay");
	Menu_ItemsDiscovered::AddToNewDiscoveryList(MatchObjectDefinition::Definitions["Green_Tree_2"]);
	MatchObjectDefinition::Definitions["Green_Tree_2"]->m_discoveryState =
		DiscoveryItemStateID::JustDiscoveredAndUnlockable;
	Game::TutorialOn = true;
	journey.Enter(LEVEL);
	engine::Engine::Quit();
}

// Takes the one thing that a finger can answer, and names it. Of the offers, the first is bought.
std::string AnswerOne(std::vector<std::string> &offers) {
	std::vector<std::string> open;
	for (const char *button : {"Controls/Next", "Controls/Done", "Modals/Close", "Takeover/OK"})
		if (WithinReach(button))
			open.push_back(button);
	if (open.empty())
		return "";
	TakePicture("all-at-once-" + std::to_string(engine::Clock::FrameCount()));
	EXPECT_THAT(open, testing::SizeIs(1)) << "they come one after another";
	bool isDialog = open[0] == "Modals/Close";
	EXPECT_NE(isDialog, TomeTip::AnyTutorialShowing()) << "a dialog lies over a tip";
	std::string name = isDialog ? PopupManager::ModalDialogs.front()->PrefabName : TextOf("TomeTipContainer/Header");
	if (name == OFFER)
		offers.push_back(Modal_CRMOffer::activeCRMOffer->Id);
	Tap(name == GIFT ? "Redeem" : name == OFFER && offers.size() == 1 ? "Modals/Buy" : open[0]);
	return name;
}

} // namespace

TEST(AllAtOnce, ComesOneAfterAnotherAndNothingIsLost) {
	Live(KeepCampForADay);
	Journey journey({.later = 7 * DAY, .events = true, .gifts = true});
	ASSERT_EQ(Journey::Place(), LEVEL);
	EventJourney::WaitForFetch();
	Merger::ReadTips();
	// No offer pops up in a level, so both wait for the camp.
	for (const char *id : {"flowers", "more_flowers"})
		AssignOffer(id);
	int gems = Currencies::Premium();
	journey.Enter("Level_Home");
	int flowers = Owned("Dreamflower_3"), chests = Owned("Treasure_Chest");

	std::vector<std::string> seen, offers;
	for (int quiet = 0; quiet < 8 && seen.size() < 40; quiet++) {
		journey.Run(0.8f, 0.1f);
		if (std::string name = AnswerOne(offers); !name.empty()) {
			seen.push_back(name);
			quiet = 0;
		}
	}
	EXPECT_EQ(seen.at(0), "Welcome home");
	EXPECT_THAT(seen, IsSupersetOf({GIFT, OFFER, EVENT, "Ahoy there!"}));
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
	EXPECT_EQ(Owned("Treasure_Chest"), chests + 1) << "from the gift";
	EXPECT_EQ(Owned("Dreamflower_3"), flowers + 3) << "from the offer";

	// Buying one offer drops the popup of the other.
	ASSERT_THAT(offers, testing::SizeIs(1));
	std::string dropped = offers[0] == "flowers" ? "more_flowers" : "flowers";
	EXPECT_THAT(RunningOffers(), ElementsAre(dropped));
	OpenShop("Offers");
	ASSERT_TRUE(journey.Wait(IsOfferDialogShown, 2));
	EXPECT_EQ(Modal_CRMOffer::activeCRMOffer->Id, dropped);
	CloseOfferDialogs();
	CloseShop();

	EXPECT_FALSE(IsShown(DISCOVERY));
	Tap(DAILY_GEMS);
	Tap("PassCollect/Okay");
	EXPECT_EQ(Currencies::Premium(), gems - 40 + 25);
	Tap(DISCOVERY);
	Tap("ModalDiscovery/Close");
	journey.Run(0.5f);

	Moves::Tap(Living("Mirt_Ship").at(0));
	EXPECT_TRUE(IsShown("DailyQuest"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// The finger stays where the first gift is collected. What doesn't answer there is closed with the back key.
TEST(AllAtOnce, WhoTapsOnInOnePlaceGetsTheGiftsAndPaysNothing) {
	Live(KeepCampForADay);
	Journey journey({.later = 14 * DAY, .events = true, .gifts = true});
	EventJourney::WaitForFetch();
	Merger::ReadTips();
	// With three lines its price lies just where gifts are collected.
	AssignOffer("flowers", R"({"Items": [{"ItemId": "Dreamflower_3", "Amount": 1}, {"ItemId": "Dreamflower_2",
		"Amount": 1}, {"ItemId": "Dreamflower_1", "Amount": 1}]})");
	journey.Enter("Level_Home");
	ASSERT_TRUE(journey.Wait([] {
		Merger::ReadTips();
		return IsShown("ModalCRMRedeemItems/Redeem");
	}));
	engine::Vec2 place = OnScreen(Shown("ModalCRMRedeemItems/Redeem"));
	std::set<std::string> seen;
	for (int taps = 0; taps < 40; taps++) {
		int gems = Currencies::Premium();
		bool hasDialog = !PopupManager::ModalDialogs.empty();
		if (hasDialog)
			seen.insert(PopupManager::ModalDialogs.front()->PrefabName);
		if (hasDialog && taps % 5 == 4)
			PressBack();
		else
			TapAt(place);
		journey.Run(0.7f, 0.1f);
		EXPECT_GE(Currencies::Premium(), gems) << testing::PrintToString(seen);
	}
	EXPECT_THAT(seen, IsSupersetOf({GIFT, OFFER}));
	EXPECT_EQ(Owned("Elder_Tree_1"), 1);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}
