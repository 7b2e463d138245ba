// Two clicks where one is meant, and a finger that taps on three times a second, however fast the frames come.

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/widgets/UITouch.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/records/SaveData_Shop.h"
#include "support/Challenges.h"
#include "support/Journey.h"
#include "support/Lawn.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "support/services/Payments.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "world/camera/CameraManager.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>

using engine::Vec2;

namespace {

// All in seconds. HELD is how long the button stays down, BETWEEN_CLICKS is the pause after a
// release, and BETWEEN_TAPS runs from one press to the next.
constexpr float HELD = 0.08f, BETWEEN_CLICKS = 0.15f, BETWEEN_TAPS = 1 / 3.0f;

// Runs each test at several frame rates. The hand's times are given in seconds, so the same
// gesture falls into very different numbers of frames. The parameter is the frames in a second.
class AtFrames : public testing::TestWithParam<int> {
protected:
	void Run(float seconds) const { Journey::Run(seconds, m_frame); }
	// For a frame of another length than the test's own, such as a single long one.
	static void Run(float seconds, float frame) { Journey::Run(seconds, frame); }
	// Leaves the button down, so a Lift has to follow unless the press alone is what counts. The
	// mouse is moved first so that the press lands on the place.
	void Press(Vec2 place) const {
		engine::Input::FeedMouseMove(place);
		engine::Input::FeedMouseButton(engine::MouseButton::Left, true);
		Run(HELD);
	}
	// A quick hand doesn't wait until the mouse rests.
	void Lift() const {
		engine::Input::FeedMouseMove(engine::Input::MousePosition() + Vec2(6, 6));
		engine::Input::FeedMouseButton(engine::MouseButton::Left, false);
		Run(m_frame);
	}
	// Takes HELD and one frame. Callers that keep a rhythm take both off their pause.
	void Click(Vec2 place) const {
		Press(place);
		Lift();
	}
	void DoubleClick(Vec2 place) const {
		for (int click = 0; click < 2; click++) {
			Click(place);
			Run(BETWEEN_CLICKS);
		}
	}
	// By a hand that is neither quick nor steady.
	void DoubleClickSlowly(Vec2 place) const {
		Click(place);
		// Lift has already used one frame of the quarter of a second between release and second
		// press. The second click lands 12 pixels to the left, so it can't be told by its exact
		// place.
		Run(0.25f - m_frame);
		Click(place - Vec2(12, 0));
	}
	// What the first click does takes the machine longer than the hand needs for the second one.
	void DoubleClickWhileBusy(Vec2 place) const {
		Click(place);
		// The second press is fed before another frame runs, so it is waiting when the frame of
		// 0.8 seconds begins. Measured by game time it comes long after the first, though the hand
		// was quick.
		engine::Input::FeedMouseButton(engine::MouseButton::Left, true);
		Run(0.8f, 0.8f);
		Lift();
	}
	void TapOn(Vec2 place, float seconds) const {
		// Taps at least once if the time is above zero. With 0.4 seconds it taps twice, as 0.07
		// are left after the first, and with 1.2 seconds four times.
		for (; seconds > 0; seconds -= BETWEEN_TAPS) {
			Click(place);
			// What is left of a third of a second after the press and the frame of the release. At
			// 10 frames a second that is 0.33 - 0.08 - 0.1, about 0.15.
			Run(BETWEEN_TAPS - HELD - m_frame);
		}
	}

	const float m_frame = 1.0f / float(GetParam());
};
INSTANTIATE_TEST_SUITE_P(Hands, AtFrames, testing::Values(10, 30, 60));

TEST_P(AtFrames, ADoubleClickOpensAQuestionAndLeavesItOpen) {
	Journey journey({.place = "Level_Home", .tips = false});
	Currencies::SetPremium(500);
	SetShopRows(
		"Save ID | Prefab | Currency | Cost | Tag | Show in: Chest Button\na | Green_Tree_1 | Premium | 40 | camp | x");
	OpenShop("Chests");
	// The first click brings the question up and the second falls on the same spot, where it may
	// neither answer the question nor count as a tap beside it.
	DoubleClick(OnScreen(Shown("Card_Green_Tree_1")));
	EXPECT_TRUE(IsShown("Modals/Confirm"));
	// Who has seen it closes it with a tap beside.
	Run(0.6f);
	TapAt({20, 360});
	Run(0.5f);
	EXPECT_FALSE(IsShown("Modals/Confirm"));
	// The question was closed without a yes, so the 40 are not paid.
	EXPECT_EQ(Currencies::Premium(), 500);
}

TEST_P(AtFrames, WhoClicksTwiceToPayBuysNothingBehind) {
	Journey journey({.place = "Level_Home", .tips = false});
	// The cap comes first, as 5000 may be more than the player can hold otherwise.
	Currencies::MakeSureCapIsAtLeast(CurrencyID::Emblems, 5000);
	Currencies::SetEmblems(5000);
	for (const char *button : {"LocalPayWindow/Pay", "LocalPayWindow/Cancel"}) {
		// The cards behind the window cost Emblems, of which there are plenty. A click that went
		// through to one of them would therefore show as less than 5000.
		SetShopRows("Save ID | Prefab | Currency | Cost | Tag | Show in: Chest Button\n"
					"a | Green_Tree_1 | Emblems | 40 | camp | x\nb | Green_Tree_2 | Emblems | 40 | camp | x\n"
					"c | Green_Tree_3 | Emblems | 40 | camp | x\nd | Green_Tree_4 | Emblems | 40 | camp | x");
		OpenShop("Chests");
		Order("small");
		Run(1);
		// The first click ends the payment either way, and the second one comes down where the
		// window was.
		DoubleClickSlowly(OnScreen(Shown(button)));
		Run(2);
		EXPECT_EQ(Currencies::Emblems(), 5000) << button;
		EXPECT_FALSE(Billing::Instance->PackBeingPaid()) << button;
		// Only one way out may leave a dialog behind, so it is closed if it is there. The shop
		// below can't be closed before that.
		if (IsShown("Modals/Close"))
			Tap("Modals/Close");
		CloseShop();
	}
}

TEST_P(AtFrames, WhoClicksTwiceToConfirmBuysNothingBehind) {
	Journey journey({.place = "Level_Home", .width = 960, .height = 720, .tips = false});
	Currencies::MakeSureCapIsAtLeast(CurrencyID::Emblems, 5000);
	Currencies::SetEmblems(5000);
	Currencies::SetPremium(500);
	// Three cards can be bought with Emblems, and the fourth costs Premium and asks first. What
	// the answer buys and what a stray click buys are thus counted in different currencies.
	SetShopRows("Save ID | Prefab | Currency | Cost | Tag | Show in: Chest Button\n"
				"a | Green_Tree_1 | Emblems | 40 | camp | x\nb | Green_Tree_2 | Emblems | 40 | camp | x\n"
				"c | Green_Tree_3 | Emblems | 40 | camp | x\nd | Green_Tree_4 | Premium | 40 | camp | x");
	OpenShop("Chests");
	Tap("Card_Green_Tree_4");
	Run(1);
	DoubleClickSlowly(OnScreen(Shown("Modals/Confirm")));
	Run(1);
	// 500 less 40, so the second click has not bought the same thing again either.
	EXPECT_EQ(Currencies::Premium(), 460);
	EXPECT_EQ(Currencies::Emblems(), 5000);
}

// The first click puts a price there, or another one. Where it changes nothing, each click buys.
TEST_P(AtFrames, ADoubleClickOnACardPaysNoPriceThatHasJustCome) {
	Journey journey({.place = "Level_Home", .tips = false});
	SetShopRows("Save ID | Prefab | Currency | Cost | Stars to Unlock | Perma-Increment | Perma-Increment Tag | Tag | "
				"Show in: Chest Button\na | Green_Tree_1 | Stone | 40 | 5 | 10 | trees | camp | x");
	SetBuildRows("Save ID | Prefab | Currency | Cost | Stars to Unlock | Build Site Prefab | Show in Home Menu\n"
				 "b | MonsterHouse_1 | Stone | 40 | 5 | Building_Site_1x1 | x");
	SetMerchantRows("Timed Shop ID | Loot or Prefab ID | Price Tier | Sale Limit Range | Currency | Base Cost | "
					"Cost Increment\nc | Green_Tree_2 | 1 | 1 | Stone | 1 |\n d | Green_Tree_3 | 2 | 1 | Stone | 1 |\n"
					"e | Green_Tree_4 | 3 | 1 | Stone | 1 |\n f | Green_Tree_1 | Mystery | 9 | Stone | 40 | 10");
	BringMerchant(journey);
	// Each of the three tiers may be sold once, so all of them now count as sold out.
	for (size_t tier = 0; tier < 3; tier++)
		ShopSaveManager::SmartTimedShopEntries.at(tier)->m_timesPurchased = 1;
	// Just what the rows ask for under "Stars to Unlock".
	LevelDataManager::TotalLevelStarsEarned = 5;
	struct Case {
		const char *tab, *kind;
		std::vector<int> stoneLeft;
	};
	// What is left after each double click. On the first card the first one only uncovers the
	// price, so 300 stay. The second buys at 40 and leaves 260, as the price has then risen to 50
	// and its other click is not taken. The third pays those 50, which leaves 210. The building's
	// price stays at 40, so there both clicks buy and 220 are left.
	const Case cases[] = {{"Chests", "Green_Tree_1", {300, 260, 210}},
						  {"Build", "MonsterHouse_1", {300, 220}},
						  {"Merchant", "Green_Tree_1", {300, 260, 210}}};
	// Changes after each double click and is carried on from case to case. Chests has three rounds
	// and Build two, so Merchant starts with the busy kind and plays each round the other way from
	// Chests.
	bool isBusy = false;
	for (const Case &c : cases) {
		SCOPED_TRACE(c.tab);
		Currencies::SetStone(300);
		OpenShop(c.tab);
		Vec2 card = OnScreen(Shown(std::string("Card_") + c.kind));
		for (int stone : c.stoneLeft) {
			// Long enough for a price that has just changed to count as seen before the next
			// double click.
			Run(0.6f);
			isBusy ? DoubleClickWhileBusy(card) : DoubleClick(card);
			EXPECT_EQ(Currencies::Stone(), stone) << isBusy;
			isBusy = !isBusy;
		}
	}
}

// From the shop's button over the tab to a card, which is never one of the page that was open before.
TEST_P(AtFrames, WhoKnowsTheShopBuysOnTheChosenPageSoon) {
	Journey journey({.place = "Level_Home", .tips = false});
	OpenShop("Chests");
	// The places are noted while the page is open, so that later the clicks can go there without
	// looking, as a practised hand does.
	const Vec2 chests = OnScreen(Shown("Tabs/Chests")), card = OnScreen(Shown("Card_" + CardsShown().front()));
	const std::string kind = CardsShown().front();
	// Seconds from press to press and what they buy. At 0.2 the card is hit too soon after its
	// page has come, at 0.45 it counts.
	for (auto [rhythm, bought] : {std::pair(0.2f, 0), {0.45f, 1}}) {
		// Leaves the shop on another page, so the tab has to be clicked before the card can be
		// reached.
		OpenShop("Build");
		CloseShop();
		Currencies::SetEmblems(100);
		Currencies::SetStone(100);
		size_t before = ThingsOf(kind).size();
		for (Vec2 place : {OnScreen(Shown("Place_Shop/Shop")), chests, card}) {
			Click(place);
			Run(rhythm - HELD - m_frame);
		}
		EXPECT_EQ(ThingsOf(kind).size(), before + size_t(bought)) << rhythm;
		// Emblems may go down only if something was bought, and Stone must stay whole at either
		// speed.
		EXPECT_EQ(Currencies::Emblems() == 100, bought == 0);
		EXPECT_EQ(Currencies::Stone(), 100);
		CloseShop();
	}
}

TEST_P(AtFrames, AQuickBuyerLosesOneTapAtMost) {
	Journey journey({.place = "Level_Home", .tips = false});
	SetShopRows(
		"Save ID | Prefab | Currency | Cost | Perma-Increment | Perma-Increment Tag | Tag | Show in: Chest Button\n"
		"a | Green_Tree_1 | Emblems | 10 | | | camp | x\nb | Green_Tree_2 | Emblems | 10 | 1 | trees | camp | x");
	OpenShop("Chests");
	// Taps eight times at the given speed and returns how many things came of it.
	auto bought = [&](const char *kind, float tapsASecond) {
		size_t before = ThingsOf(kind).size();
		Vec2 card = OnScreen(Shown(std::string("Card_") + kind));
		// Filled up for each round, so that money is never why a tap is lost. Even the last round
		// on the rising price pays 25 to 31, which is 196 in all.
		Currencies::SetEmblems(500);
		Run(0.6f);
		for (int taps = 0; taps < 8; taps++) {
			Click(card);
			Run(1 / tapsASecond - HELD - m_frame);
		}
		return ThingsOf(kind).size() - before;
	};
	// The price stays at 10, so there is nothing new to be seen and each of the eight taps buys,
	// even at five a second.
	EXPECT_EQ(bought("Green_Tree_1", 3), 8);
	EXPECT_EQ(bought("Green_Tree_1", 5), 8);
	// A price that rises each time must be seen, once.
	EXPECT_EQ(bought("Green_Tree_2", 2), 8);
	// From three taps a second on, one tap falls before the risen price counts as seen. Only that
	// one is lost, and the rest buy although the price goes on rising.
	EXPECT_EQ(bought("Green_Tree_2", 3), 7);
	EXPECT_EQ(bought("Green_Tree_2", 4), 7);
}

// A chest lies under the dialog's button, or beside the dialog.
TEST_P(AtFrames, WhoClicksTwiceToCloseADialogTouchesNothingBehind) {
	Lawn lawn;
	engine::Ref<DrawnObject> chest = Lawn::PutAt("Treasure_Chest", 5, 3), egg = Lawn::PutAt("Dragon_Crimson_0", 8, 3);
	Run(1);
	// Worked out anew on each call, as the camera is moved between calls.
	auto onScreen = [](engine::Ref<DrawnObject> thing) {
		return CameraManager::Camera()->WorldToScreen(thing->DrawnCenter()).XY();
	};
	// In spite of its name it closes nothing. It opens a dialog, moves the camera until the chest
	// lies under the place that closes the dialog, and returns that place for the caller to click.
	auto close = [&](bool onButton) {
		PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("A gift", "Here it is."),
						   PopupAdditionMode::ENQUEUE);
		Run(1);
		Vec2 place = onButton ? OnScreen(Shown("Modals/Confirm")) : Vec2(150, 360);
		// The distance in pixels is turned into units of the world. A chest 300 pixels to the
		// right of the place, at 100 pixels a unit, moves the camera 3 units to the right, which
		// brings the chest back by 300 pixels.
		Vec2 way = (onScreen(chest) - place) / CameraManager::Camera()->PixelsPerUnit();
		CameraManager::Instance->CenterAt(CameraManager::Instance->X() + way.x, CameraManager::Instance->Y() + way.y);
		Run(0.1f);
		EXPECT_LT(engine::Distance(onScreen(chest), place), 3);
		return place;
	};
	for (bool onButton : {true, false}) {
		SCOPED_TRACE(onButton);
		for (bool isBusy : {false, true}) {
			Vec2 place = close(onButton);
			isBusy ? DoubleClickWhileBusy(place) : DoubleClickSlowly(place);
			Run(0.3f);
			EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
			// The dialog is closed by the first click, and the second one falls on the chest but
			// may not select it.
			EXPECT_FALSE(chest->Selected()) << isBusy;
		}
		// Other things can be touched at once, the chest soon, and it can be dragged, however fast the hand is.
		Click(close(onButton));
		Run(BETWEEN_CLICKS);
		Click(onScreen(egg));
		EXPECT_TRUE(egg->Selected());
		Vec2 place = close(onButton), before = chest->Position2D();
		Click(place);
		Run(BETWEEN_CLICKS);
		// The button stays down on the chest this time. The press comes as soon after the closing
		// as a second click would, but once it moves it must count as a drag.
		Press(place);
		engine::Input::FeedMouseMove(place + Vec2(0, onButton ? 150.0f : -150.0f));
		Run(0.5f);
		Lift();
		Run(0.5f);
		EXPECT_GT(engine::Distance(chest->Position2D(), before), 0.5f);
		place = close(onButton);
		Click(place);
		// 0.4 seconds after the release a click on the same spot is meant for the chest again.
		Run(0.4f - m_frame);
		Click(place);
		EXPECT_TRUE(chest->Selected());
		// The next round expects the chest not to be selected and would fail on what this one
		// leaves.
		chest->Deselect();
	}
}

// The view glides away with the island, and the panel comes to lie over its place.
TEST_P(AtFrames, ADoubleClickEntersAnIslandAndPaysOnce) {
	Journey journey({.tips = false});
	LevelDataManager::Get("Level_Start_1")->TimesWon = 1;
	journey.LeaveForMap();
	LevelData &level = *LevelDataManager::Get("Level_Start_2");
	// How many units the island lies from the middle of the screen, negative to the left, and
	// whether the panel is already open for another level.
	for (auto [fromMiddle, isPanelOpen] : {std::pair{-4.0f, false}, {0.0f, false}, {4.0f, false}, {-4.0f, true}}) {
		SCOPED_TRACE(fromMiddle);
		// Taken before the island is clicked, as the cost is paid on entering.
		int left = Currencies::Energy() - WorldMapManager::GetEnergyCost(level.LevelID);
		engine::Ref<WorldMapLocation> island = WorldMapManager::Instance()->GetLocationForLevelID(level.LevelID);
		if (isPanelOpen)
			WorldMapManager::Instance()->LevelClicked("Level_Start_1");
		// The camera goes the opposite way: for -4 it stands 4 units to the right of the island,
		// which then appears on the left.
		CameraManager::Instance->CenterAt(island->Object()->Position().x - fromMiddle, 0);
		Run(1);
		Vec2 place = OnScreen(island->Object()) + Vec2(0, 30);
		DoubleClick(place);
		// Two more taps on the same spot, by now perhaps on the panel or on a level that is being
		// entered. None of them may pay again.
		TapOn(place, 0.4f);
		EXPECT_TRUE(journey.Wait([&] { return Journey::Place() == level.LevelID; }, 5));
		EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
		EXPECT_EQ(Currencies::Energy(), left);
		journey.LeaveForMap();
	}
}

// After a first win the panel turns to the new level by itself, while a finger is on "Play" or goes to the new island.
TEST_P(AtFrames, ThePanelThatTurnsByItselfEntersNothing) {
	Journey journey({.tips = false});
	LevelDataManager::Get("Level_Start_1")->TimesWon = 1;
	int energy = Currencies::Energy();
	for (bool isOnPlay : {true, false}) {
		// Set before the map is loaded, as it makes the panel turn to Level_Start_2 by itself.
		Game::Instance->m_levelIDJustCompletedForFirstTime = "Level_Start_1";
		journey.LeaveForMap();
		engine::Ref<WorldMapManager> map = WorldMapManager::Instance();
		engine::Ref<Component_Lumo_LevelInfoPanel> panel = WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript;
		Run(isOnPlay ? 0.5f : 1.2f);
		// Opens the panel for the old level, so that there is something to turn away from.
		map->LevelClicked("Level_Start_1");
		ASSERT_TRUE(journey.Wait([] { return IsShown("Play"); }, 0.2f));
		Vec2 play = OnScreen(Shown("Play"));
		if (isOnPlay) {
			Run(0.6f);
			// The finger goes down while the panel still shows Level_Start_1 and comes up after it
			// has turned. Neither that release nor the double click after it was meant for the new
			// level.
			Press(play);
		}
		ASSERT_TRUE(journey.Wait([&] { return panel->IsShowingFor("Level_Start_2"); }, 2));
		if (isOnPlay) {
			Lift();
			DoubleClick(play);
		} else {
			// Choosing the island whose panel is already open could pass for the second click that
			// enters. The panel has only just come, so it must not.
			map->LevelClicked("Level_Start_2");
		}
		Run(0.5f);
		EXPECT_EQ(Journey::Place(), "map") << isOnPlay;
	}
	// Entering costs energy, so an unchanged amount shows that no level was begun in either round.
	EXPECT_EQ(Currencies::Energy(), energy);
}

TEST_P(AtFrames, WhoChoosesALevelMayPlayItAtOnce) {
	Journey journey({.tips = false});
	LevelDataManager::Get("Level_Start_1")->TimesWon = 1;
	for (bool isPanelOpen : {false, true}) {
		journey.LeaveForMap();
		Run(1);
		if (isPanelOpen)
			WorldMapManager::Instance()->LevelClicked("Level_Start_2");
		Run(1);
		// Here the player asks for the level, whether the panel has to come up or to turn from
		// Level_Start_2. "Play" must therefore work 0.15 seconds later, unlike after a turn that
		// the panel makes by itself.
		WorldMapManager::Instance()->LevelClicked("Level_Start_1");
		Run(0.15f);
		Click(OnScreen(Shown("Play")));
		EXPECT_TRUE(Game::IsChangingScenes) << isPanelOpen;
		// Lets the change of scenes end before the next round leaves for the map.
		journey.Arrive();
	}
}

TEST_P(AtFrames, TheScoreIsLeftOnlyByAPressOnItself) {
	Journey journey({.place = "Level_Grasslands_3", .tips = false});
	Journey::Current()->SetState(LevelStateID::Complete);
	auto isScoreShown = [] { return Journey::Current()->CompletedState() == LevelCompleteStateID::PointsTally; };
	ASSERT_TRUE(journey.Wait(isScoreShown));
	Run(3);
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button("A gift", "Here it is."),
					   PopupAdditionMode::ENQUEUE);
	Run(1);
	// The first click closes the dialog and the second reaches the score behind it, which must not
	// take it for a wish to go on.
	DoubleClickSlowly(OnScreen(Shown("Modals/Confirm")));
	Run(1);
	EXPECT_FALSE(IsShown("Modals/Confirm"));
	EXPECT_TRUE(isScoreShown());
	Click(OnScreen(Shown("Purse/Premium")));
	ASSERT_TRUE(journey.Wait([] { return IsShown("GemStore"); }));
	Run(1);
	// The same with a window that was opened from the score itself.
	DoubleClickSlowly(OnScreen(Shown("GemStore/Close")));
	Run(1);
	EXPECT_FALSE(IsShown("GemStore"));
	EXPECT_TRUE(isScoreShown());
	// Not followed by a Lift: the press alone leaves the score.
	Press({640, 40});
	Run(0.1f);
	EXPECT_FALSE(isScoreShown());
}

TEST_P(AtFrames, WhoTapsOnAfterAWinOpensNothingOnTheMap) {
	Journey journey({.place = "Level_Grasslands_3", .width = 960, .height = 720, .tips = false});
	Journey::Current()->SetState(LevelStateID::Complete);
	// The condition itself taps each time it is asked, so the tapping goes on right up to the
	// moment when the menu opens.
	ASSERT_TRUE(journey.Wait([] {
		TapAt({480, 20});
		return Component_Lumo_BringHomeMenu::IsOpen();
	}));
	// The menu waits for the finger to rest, but not for ever.
	Vec2 done = OnScreen(Shown("TakeHome/Done"));
	int taps = 0;
	// Each call is one tap of a third of a second. More than 6 and fewer than 14 taps mean that
	// the menu holds out for between 2 and 5 seconds. The limit of 20 ends the loop if the map
	// never comes.
	for (; Journey::Place() != "map" && taps < 20; taps++)
		TapOn(done, 0.1f);
	EXPECT_THAT(taps, testing::AllOf(testing::Gt(6), testing::Lt(14)));
	// One more tap at the same place, now on the map, where it must not open a dialog.
	TapOn(done, 0.1f);
	EXPECT_FALSE(ModalDialogCounter::AreAnyPopupsShowing());
}

TEST_P(AtFrames, AChallengeWaitsUntilItsIntroIsRead) {
	Journey journey({.place = "Level_Grasslands_4_Challenge1", .tips = false});
	ASSERT_TRUE(journey.Wait([] { return IsShown("ModalChallengeIntro"); }));
	// Four taps in a little over a second on the button, then as many beside the dialog. Neither
	// may send the intro away unread.
	TapOn(OnScreen(Shown("ModalChallengeIntro/Start")), 1.2f);
	TapOn({20, 360}, 1.2f);
	EXPECT_TRUE(IsShown("ModalChallengeIntro"));
	StartTheClock();

	// "Need more time?" comes over whatever is open, and the key was meant for that.
	HwChallengeLevelController::Instance()->timeLeftInSeconds = 0.01f;
	ASSERT_TRUE(journey.Wait([] { return IsShown("ModalBuyTime"); }));
	// Pressed in the moment when the dialog appears, so it must not be taken as an answer to it.
	PressBack();
	EXPECT_TRUE(IsShown("ModalBuyTime"));
	Run(0.6f);
	// It is free the first time, and needs no second look.
	EXPECT_FALSE(engine::UITouch::IsHeldBack(*Shown("ModalBuyTime/Buy")));
	// The same key 0.6 seconds later does count. It turns the offer down, and the journey ends on
	// the map.
	PressBack();
	EXPECT_TRUE(journey.Wait([] { return Journey::Place() == "map"; }, 10));
}

} // namespace
