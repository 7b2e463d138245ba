// A finger that taps on before it has seen what has come.

#include "ads_crm/crm/CRMRedeemHandlers.h"
#include "app/Game.h"
#include "board/behaviours/Component_ConfirmButton.h"
#include "board/object/DrawnObject.h"
#include "devtools/DialogGallery.h"
#include "economy/Currencies.h"
#include "engine/core/Engine.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/UISprite.h"
#include "engine/widgets/UITouch.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "support/Built.h"
#include "support/Challenges.h"
#include "support/Journey.h"
#include "support/Owned.h"
#include "support/Shops.h"
#include "support/Tapping.h"
#include "support/Touches.h"
#include "support/services/Payments.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/Component_ToWinPanel.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/menus/Component_Lumo_BringHomeMenuItem.h"
#include "ui/tips/TomeTip.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <gmock/gmock.h>

#include <functional>

using engine::Ref;
using engine::TouchPhase;

namespace {

// Plays a finger that taps before anyone could have read what has appeared, and checks that it
// neither clicks, spends nor loses anything. New buttons are held back for a short time, and
// TapHastily aims at just those, while a calm tap afterwards has to work. The first test goes
// through the dialogs of the gallery; the others play real journeys through shop, map, tips,
// challenges and rewards. The last one follows the back key, which has to close open panels before
// it leaves the place.
constexpr float FRAME = 1 / 60.0f;

// The buttons that a finger would hit.
std::vector<Ref<engine::Button>> ButtonsInSight() {
	std::vector<Ref<engine::Button>> buttons = engine::Scenes::FindAll<engine::Button>();
	// A button stays in the list only if it is active and a touch at its place would reach the
	// button itself. One that is covered by something else is dropped.
	std::erase_if(buttons, [](Ref<engine::Button> button) {
		return !button->IsActiveAndEnabled() ||
			   engine::UITouch::ObjectAt(OnScreen(button->Object())) != button->Object();
	});
	return buttons;
}

// Taps the buttons of what has just come for nearly half a second, with ten fingers.
void TapHastily() {
	// The places are noted once at the start, so the tapping goes on at the same spots whatever
	// happens to the buttons. Buttons that are no longer held back are left alone.
	std::vector<engine::Vec2> buttons;
	for (Ref<engine::Button> button : ButtonsInSight())
		if (engine::UITouch::IsHeldBack(*button->Object()))
			buttons.push_back(OnScreen(button->Object()));
	// Nine rounds of three frames are 27 frames, or 0.45 s.
	for (size_t taps = 0; taps < 9; taps++) {
		std::vector<engine::Vec2> places;
		// The rounds move on through the list. With 12 buttons the first round taps 0 to 9 and the
		// second 10, 11 and then 0 to 7. Without buttons no place is computed, so nothing is
		// divided by zero and only time passes.
		for (size_t finger = 0; finger < std::min<size_t>(buttons.size(), 10); finger++)
			places.push_back(buttons[(taps * 10 + finger) % buttons.size()]);
		// Press and release get a frame of their own, and each finger keeps its number for both.
		for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
			for (size_t finger = 0; finger < places.size(); finger++)
				engine::Input::FeedTouch(int(finger), phase, places[finger]);
			engine::Engine::Step(FRAME);
		}
		engine::Engine::Step(FRAME);
	}
}

// Taps on until the reward is next.
void WinCurrentLevel() {
	// The win is declared and not played.
	Journey::Current()->SetState(LevelStateID::Complete);
	// The condition also acts: as long as the menu has not been reached, asking it taps once more.
	Journey::Wait([] {
		if (Journey::Current()->CompletedState() == LevelCompleteStateID::BringHomeMenu)
			return true;
		TapAt({640, 40});
		return false;
	});
}

TEST(HastyFinger, MovesNoButtonOfADialogThatHasJustCome) {
	engine::Engine::Start({.dataFolder = BuiltData(), .width = 1280, .height = 720, .picture = false, .sound = false});
	engine::Scenes::Load("Dialog_Gallery");
	engine::Engine::Steps(3);
	engine::Scenes::Find("Interface/HUD")->SetActive(false);
	Ref<DialogGallery> gallery = engine::Scenes::FindFirst<DialogGallery>();
	int dialogsWithButtons = 0;
	for (const std::string &name : DialogGallery::Names()) {
		gallery->Show(name);
		engine::Engine::Steps(2, FRAME);
		// The handlers added below refer to this local of a single pass. They have to be cleared
		// before the pass ends, or a later click would write to a variable that is gone.
		int clicks = 0;
		std::vector<Ref<engine::Button>> buttons = ButtonsInSight();
		for (Ref<engine::Button> button : buttons)
			button->Clicked.Add([&clicks] { clicks++; });
		for (Ref<engine::Button> button : buttons)
			EXPECT_TRUE(engine::UITouch::IsHeldBack(*button->Object())) << name << ": " << button->Name();
		TapHastily();
		EXPECT_EQ(clicks, 0) << name;
		// A second later the buttons must be free again. Those that have vanished with their
		// dialog meanwhile are passed over.
		engine::Engine::Steps(10, 0.1f);
		for (Ref<engine::Button> button : buttons)
			EXPECT_TRUE(!button || !engine::UITouch::IsHeldBack(*button->Object())) << name << ": " << button->Name();
		// A dialog without buttons would pass without proving anything, so the test counts those
		// that have some and asks for more than twenty.
		dialogsWithButtons += !buttons.empty();
		for (Ref<engine::Button> button : buttons)
			if (button)
				button->Clicked.Clear();
		gallery->Close();
		engine::Engine::Steps(4, 0.1f);
	}
	EXPECT_GT(dialogsWithButtons, 20);
	engine::Engine::Stop();
}

TEST(HastyFinger, SpendsNothingInShopAndMap) {
	Journey journey({.place = "Level_Home", .tips = false});
	Currencies::SetEmblems(5000);
	Currencies::SetPremium(500);
	auto purse = [] { return std::vector<int>{Currencies::Emblems(), Currencies::Premium(), Currencies::Energy()}; };
	// One row that costs 40 of the 500 gems: the purse could pay for it, so a tap that got through
	// would show.
	SetShopRows(
		"Save ID | Prefab | Currency | Cost | Tag | Show in: Chest Button\na | Green_Tree_1 | Premium | 40 | camp | x");
	OpenShop("Chests");
	std::vector<int> before = purse();
	Tap("Card_Green_Tree_1");
	ASSERT_TRUE(Journey::Wait([] { return IsShown("Confirm"); }, 1));
	TapHastily();
	EXPECT_TRUE(IsShown("Confirm"));
	EXPECT_EQ(purse(), before);
	PressBack();
	CloseShop();
	// The same for real money: the window for paying must still be open after the taps.
	Order("small");
	TapHastily();
	EXPECT_TRUE(IsShown("LocalPayWindow/Pay"));
	CancelInWindow();
	PressBack();

	journey.LeaveForMap();
	// Read anew on the map, so that only what the taps do from here on is compared.
	before = purse();
	WorldMapManager::Instance()->LevelClicked("Level_Start_2");
	ASSERT_TRUE(Journey::Wait([] { return IsShown("Play"); }, 1));
	TapHastily();
	EXPECT_FALSE(Game::IsChangingScenes);
	EXPECT_EQ(purse(), before);
	// One calm tap on the same button does start the level, so it was only held back and not dead.
	Tap("Play");
	journey.Arrive();
	EXPECT_EQ(Journey::Place(), "Level_Start_2");
}

// The frame that draws a scene for the first time takes long, and nobody sees the scene before its end.
TEST(HastyFinger, TapsNothingInANewSceneForHalfASecondAfterItIsSeen) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	Game::Instance->Request_LoadWorldMap();
	ASSERT_TRUE(Journey::Wait([] { return engine::Scenes::Current() == "Scene_WorldMap"; }));
	Journey::Run(FRAME, FRAME);
	// A single long frame. Counted from before it, 0.33 + 0.4 = 0.73 s would have passed at the
	// first check and the button would be free. It is still held, so the half second begins after
	// this frame: 0.4 s is too early, 0.6 s is enough.
	Journey::Run(0.33f, 0.33f);
	Journey::Run(0.4f, FRAME);
	EXPECT_TRUE(engine::UITouch::IsHeldBack(*Shown("Settings")));
	Journey::Run(0.2f, FRAME);
	EXPECT_FALSE(engine::UITouch::IsHeldBack(*Shown("Settings")));
}

TEST(HastyFinger, ReadsATipAsFastAsItLikesOnceThatIsThere) {
	Journey journey({.place = "Level_Start_2"});
	ASSERT_TRUE(Journey::Wait([] { return IsShown("Controls/Next"); }));
	TapHastily();
	EXPECT_EQ(TextOf("Controls/PageCount"), "1/2");
	Tap("Controls/Next");
	// Tapped right after the page has turned, without any wait: turning a page does not hold the
	// buttons back again.
	TapAt(OnScreen(Shown("Controls/Done")));
	EXPECT_FALSE(TomeTip::AnyTutorialShowing());
}

// Taps on in one place, at a rhythm, and for over two seconds.
void TapOn(engine::Vec2 place, float rhythm) {
	constexpr float SECONDS_OF_A_TAP = 4 * FRAME;
	// At a rhythm of 0.3 s this makes eight taps, at 0.7 s four. The tap itself takes part of the
	// rhythm, so only the rest is waited for, and a rhythm must be longer than four frames.
	for (float seconds = 0; seconds < 2.2f; seconds += rhythm) {
		TapAt(place);
		Journey::Run(rhythm - SECONDS_OF_A_TAP, FRAME);
	}
}

TEST(HastyFinger, SpendsAndLosesNothingAtTheEndOfAChallenge) {
	Journey journey({.place = "Level_Grasslands_4_Challenge1", .tips = false});
	Currencies::SetPremium(500);
	// With this set, the offer of more time is one that costs gems, as the calm tap below shows.
	HwChallengeLevelController::hasReceivedFreeTimeBoost = true;
	StartTheClock();
	// A failed ASSERT_TRUE leaves only this lambda, not the test around it.
	auto meet = [](const char *dialog, const char *price, float rhythm) {
		ASSERT_TRUE(Journey::Wait([=] { return IsShown(dialog); }, 20));
		TapHastily();
		EXPECT_EQ(Shown(price)->Get<engine::UISprite>()->SpriteName(), "UI_Button_Grey") << "it looks switched off";
		// Goes on well beyond the first half second. Tapping without a pause must not pay, even
		// when the taps are 0.7 s apart.
		TapOn(OnScreen(Shown(price)), rhythm);
		EXPECT_TRUE(IsShown(dialog));
		EXPECT_EQ(Currencies::Premium(), 500) << price << " every " << rhythm << " s";
	};
	for (float rhythm : {0.3f, 0.7f}) {
		// Lets the time run out almost at once, which brings up the dialog.
		HwChallengeLevelController::Instance()->timeLeftInSeconds = 0.01f;
		meet("ModalBuyTime", "ModalBuyTime/Buy", rhythm);
		// Whoever has looked at it pays with one tap.
		Tap("ModalBuyTime/Buy");
		journey.Run(1);
		EXPECT_LT(Currencies::Premium(), 500);
		// The next meeting compares with exactly 500, so the price just paid is given back.
		Currencies::SetPremium(500);
	}

	WinCurrentLevel();
	meet("ModalChallengeVictory", "ModalChallengeVictory/Double", 0.7f);
	EXPECT_FALSE(Journey::Current()->RewardsSavedToFile);
}

TEST(HastyFinger, LosesNoRewardAfterAWin) {
	Journey journey({.place = "Level_Grasslands_3", .tips = false});
	Currencies::SetPremium(500);
	WinCurrentLevel();
	ASSERT_TRUE(Journey::Wait(Component_Lumo_BringHomeMenu::IsOpen, 20));
	// The back key must not close the menu either, as rewards would be lost with it.
	PressBack();
	TapHastily();
	// Who has tapped through the whole win may go on for a while.
	for (int taps = 0; taps < 5; taps++) {
		TapAt(OnScreen(Shown("TakeHome/Done")));
		Journey::Run(0.3f);
	}
	EXPECT_TRUE(Component_Lumo_BringHomeMenu::IsOpen());
	EXPECT_EQ(Currencies::Premium(), 500);
	for (Ref<Component_Lumo_BringHomeMenuItem> row : Component_Lumo_BringHomeMenu::Lumo_MenuItems)
		EXPECT_FALSE(row->m_selected);
}

TEST(HastyFinger, CollectsNoGiftUnseenAndOpensNothingForGems) {
	Journey journey({.place = "Level_Home", .tips = false});
	Currencies::SetPremium(500);
	// The camp may already hold chests, so only the difference counts.
	int chests = Owned("Treasure_Chest");
	CRMServiceRedeemGiftImpl().CompleteRedeem({std::make_shared<RedeemGiftData>(
		RedeemGiftData{"gift", 1, CRMProducts::ITEM, "WAITING", {{"Treasure_Chest", 1}}})});
	ASSERT_TRUE(Journey::Wait([] { return IsShown("ModalCRMRedeemItems"); }, 20));
	TapHastily();
	EXPECT_TRUE(IsShown("ModalCRMRedeemItems"));
	EXPECT_EQ(Owned("Treasure_Chest"), chests);
	Tap("ModalCRMRedeemItems/Redeem");
	// A calm tap does bring the gift, and exactly once.
	journey.Run(2);
	EXPECT_EQ(Owned("Treasure_Chest"), chests + 1);

	Ref<DrawnObject> locked = PutAtRest("Egg_Chest");
	// Touching the locked chest asks whether to pay; the taps that follow must not answer.
	TapThing(locked);
	ASSERT_TRUE(Journey::Wait([] { return IsShown("ModalDialogConfirmPurchase"); }, 1));
	TapHastily();
	EXPECT_TRUE(IsShown("ModalDialogConfirmPurchase"));
	EXPECT_EQ(Currencies::Premium(), 500);
}

// Coming back to a level costs energy, and nobody wants to quit who only closes a panel.
TEST(BackKey, ClosesWhatLiesOpenBeforeItLeaves) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	auto hud = [] { return InLevel_UIEventHandler::Instance(); };
	Ref<DrawnObject> chest = journey.Put("Treasure_Chest");
	journey.Run(1);
	// A way to open a panel and a way to see whether it is open. The functions refer to locals of
	// the test, which therefore have to outlive the table.
	struct Panel {
		const char *name;
		std::function<void()> open;
		std::function<bool()> isOpen;
	};
	const Panel panels[] = {
		{"goal", [&] { hud()->ToggleGoalInfoPanel(0); }, [&] { return hud()->Universal_Goals_InfoPanel->IsActive(); }},
		{"object that wins", [&] { hud()->ShowToWinInfoPanel(); },
		 [&] { return hud()->ToWinPanel->Object()->IsActive(); }},
		{"question whether to open a chest", [&] { chest->ShowConfirmationPopup(); },
		 [] { return bool(engine::Scenes::FindFirst<Component_ConfirmButton>()); }},
	};
	for (const Panel &panel : panels) {
		SCOPED_TRACE(panel.name);
		panel.open();
		journey.Run(0.5f);
		EXPECT_TRUE(panel.isOpen());
		// The second press was meant for the same panel.
		PressBack();
		// The second press comes 0.2 s after the first. It must not count as a wish to leave the
		// level, although the first one has already been taken.
		journey.Run(0.2f);
		PressBack();
		journey.Run(0.3f);
		EXPECT_FALSE(panel.isOpen());
		// Stops the test here, because the remaining panels could not be opened in a level that is
		// being left.
		ASSERT_FALSE(Game::IsChangingScenes);
	}
	// With nothing left open, the same key does leave.
	PressBack();
	EXPECT_TRUE(Game::IsChangingScenes);
	journey.Arrive();

	WorldMapManager::Instance()->LevelClicked("Level_Start_2");
	ASSERT_TRUE(Journey::Wait([] { return IsShown("Play"); }, 1));
	PressBack();
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown("Play") || ModalDialogCounter::AreAnyPopupsShowing());
	// On the map the first press closes the panel of the level, and only the next one raises a
	// dialog.
	PressBack();
	journey.Run(0.5f);
	EXPECT_TRUE(ModalDialogCounter::AreAnyPopupsShowing());
}

} // namespace
