// What the player sees and taps over a level.

#include "support/Lawn.h"
#include "support/players/Merger.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "engine/widgets/Widget.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/SceneHelpers.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GameActionHandler.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_ModalLevelOptions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/Component_CurrencyBar.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/Component_Lumo_GoalProgressPopup.h"
#include "ui/hud/Component_ToWinPanel.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

#include <functional>
#include <map>

using engine::Ref;
using engine::SceneObject;

namespace {

// Each test gets its own journey without tips and picks its level through Enter, which also fills
// hud. The IsShown members here hide the free function that takes a name, so a test of this class
// has to write ::IsShown for that one.
class Hud : public testing::Test {
protected:
	void Enter(const std::string &levelID) {
		journey.Enter(levelID);
		// Fetched again at each Enter, for some tests go through several levels and each time need
		// the HUD that is there now.
		hud = InLevel_UIEventHandler::Instance();
		Run(0.1f);
	}
	// Frames of a sixtieth make short waits count: 0.05 seconds are three frames, enough to catch
	// a number while it is still rising.
	static void Run(float seconds) { Journey::Run(seconds, 1 / 60.0f); }
	// Ask again after the stars have moved on to their next goals. A reference taken earlier stays
	// with the old goal, while the slot already holds another. A slot without a goal throws.
	Goal &GoalAt(int slot) { return *GoalManager::StarGoals().at(size_t(slot)); }
	static bool IsShown(Ref<SceneObject> object) { return object->IsActive(); }
	static bool IsShown(Ref<engine::Component> component) { return component->Object()->IsActive(); }
	// Stricter than IsShown: the object also has to be nearly opaque, so a panel at an alpha of
	// 0.5 is shown but not yet visible. The object needs a Widget.
	bool IsVisible(Ref<SceneObject> object) {
		return object->IsActive() && object->Get<engine::Widget>()->FinalAlpha() > 0.9f;
	}

	Journey journey{{.tips = false}};
	Ref<InLevel_UIEventHandler> hud;
};

} // namespace

TEST_F(Hud, OpensThePanelOfOneGoal) {
	Enter("Level_Start_1");
	ASSERT_EQ(GoalManager::StarGoals().size(), 3u);
	EXPECT_TRUE(IsShown(hud->GoalStarNewLabels[0]));

	// Three merges, none of them made yet.
	Tap(hud->GoalButtons_Empty[0]);
	EXPECT_TRUE(IsShown(hud->Universal_Goals_InfoPanel));
	EXPECT_EQ(hud->Universal_Goals_GoalTitle->Text(), "Goal 1");
	EXPECT_EQ(hud->Universal_Goals_GoalText->Text(), "Merge 3 times");
	EXPECT_TRUE(IsShown(hud->Universal_Goals_GoalText));
	// The text has two labels. A goal with a count uses the narrow one beside "0 / 3"; a goal
	// without a count, like the third below, uses the wide one.
	EXPECT_FALSE(IsShown(hud->Universal_Goals_GoalTextWide));
	EXPECT_EQ(hud->Universal_Goals_ObjectiveCount->Text(), "0 / 3");
	EXPECT_EQ(hud->GoalIcon_DrawnObject->PrefabNameOfDrawnObject(), "Tutorial_GoalStar");
	// The mark for a new goal was on before the tap, so opening the panel is what takes it away.
	EXPECT_FALSE(IsShown(hud->GoalStarNewLabels[0]));
	EXPECT_FALSE(IsShown(hud->SkipQuestPanel));
	EXPECT_FALSE(IsShown(hud->Universal_Goals_RewardContainerObj));

	// Another star takes the panel over. One thing needs no count.
	Tap(hud->GoalButtons_Empty[2]);
	EXPECT_EQ(hud->m_activeGoalInfoPanel, 2);
	EXPECT_TRUE(IsShown(hud->Universal_Goals_GoalTextWide));
	EXPECT_FALSE(IsShown(hud->Universal_Goals_ObjectiveCount));
	// A second tap on the same star closes the panel, where a tap on another star only changed
	// what it shows.
	Tap(hud->GoalButtons_Empty[2]);
	EXPECT_FALSE(IsShown(hud->Universal_Goals_InfoPanel));
}

TEST_F(Hud, ShowsHowAGoalComesNearerAndIsReached) {
	Enter("Level_Start_3");
	Ref<DrawnObject> orb = Journey::Put("Life_Orb_1_Root");
	Tap(hud->GoalButtons_Empty[0]);
	// The action is reported directly, without tapping the orb. The goal wants 5, so 4 bring it
	// near and the 1 further down completes it.
	GameActionHandler::RegisterAction(GameActionTypeID::Activate, orb, 4);
	Run(1.4f);
	Ref<SceneObject> popup = hud->GoalProgressPopups[0]->Object();
	// The popup waits on purpose: it must not be visible after 1.4 seconds but must be after 1.9.
	EXPECT_FALSE(IsVisible(popup));
	Run(0.5f);
	EXPECT_TRUE(IsVisible(popup));
	// Whoever reads the panel sees it count.
	EXPECT_TRUE(IsShown(hud->Universal_Goals_InfoPanel));
	EXPECT_EQ(hud->Universal_Goals_ObjectiveCount->Text(), "4 / 5");

	GameActionHandler::RegisterAction(GameActionTypeID::Activate, orb, 1);
	Run(1.4f);
	// The star keeps its empty look at 1.4 seconds and is full at 1.6, although the goal was
	// reached at once.
	EXPECT_FALSE(IsShown(hud->GoalButtons_Full[0]));
	Run(0.2f);
	EXPECT_TRUE(IsShown(hud->GoalButtons_Full[0]));
	EXPECT_FALSE(IsShown(hud->GoalButtons_Empty[0]));
	EXPECT_TRUE(IsShown(hud->Universal_Goals_CompleteStamp));
	engine::Def<MatchObjectDefinition> star = MatchObjectDefinition::Definitions["Fallen_Star_1"];
	// The reward comes later than the full star. None lies on the board yet, and one does 1.6
	// seconds on.
	EXPECT_EQ(DrawnObject::GetObjectCountOfType(star), 0);
	Run(1.6f);
	EXPECT_EQ(DrawnObject::GetObjectCountOfType(star), 1);
}

TEST_F(Hud, SellsGoalsOfTheCampAndOpensTheNext) {
	Enter("Level_Home");
	Goal &first = GoalAt(0);
	Tap(hud->GoalButtons_Empty[0]);
	EXPECT_EQ(hud->Universal_Goals_GoalTitle->Text(), "Growing 1");
	EXPECT_TRUE(IsShown(hud->Universal_Goals_RewardContainerObj));
	EXPECT_TRUE(IsShown(hud->SkipQuestPanel));
	EXPECT_EQ(hud->SkipQuestCostLabel->Text(), "5");

	// One less than the price of 5. The sale must be refused and the 4 left untouched.
	Currencies::SetPremium(4);
	hud->SkipQuest();
	EXPECT_FALSE(first.Complete());
	EXPECT_EQ(Currencies::Premium(), 4);
	// 7 less the price of 5 leaves 2.
	Currencies::SetPremium(7);
	hud->SkipQuest();
	EXPECT_TRUE(first.Complete());
	EXPECT_EQ(Currencies::Premium(), 2);
	// What is reached isn't sold again.
	hud->SkipQuest();
	EXPECT_EQ(Currencies::Premium(), 2);

	Run(0.1f);
	EXPECT_TRUE(IsShown(hud->Universal_Goals_NextGoalButton));
	hud->OnNextQuestClick();
	// The slot is read anew, because first still refers to the goal that was skipped.
	EXPECT_EQ(GoalAt(0).ChainQuestNumber, 2);
	EXPECT_TRUE(IsShown(hud->GoalButtons_Empty[0]));
	EXPECT_FALSE(IsShown(hud->Universal_Goals_InfoPanel));
}

TEST_F(Hud, FillsNoStarThatTheNextGoalHasTakenOver) {
	Enter("Level_Home");
	Goal &second = GoalAt(1);
	// Completes the goal at once, while its star would fill only after a delay. The rest of the
	// test happens within that delay.
	second.SetSatisfactionCount(second.TimesToComplete);
	ASSERT_TRUE(second.Complete());
	// Before its star fills, the player goes on in another chain, and all stars get their next goals.
	GoalAt(0).Skip();
	hud->ShowGoalInfoPanel(0);
	hud->OnNextQuestClick();
	// The second slot now holds a fresh goal, though the one in second stays complete. Two seconds
	// outlast the delay of the star, so a late filling would show up below.
	ASSERT_FALSE(GoalAt(1).Complete());
	Run(2);
	EXPECT_TRUE(IsShown(hud->GoalButtons_Empty[1]));
	EXPECT_FALSE(IsShown(hud->GoalButtons_Full[1]));
}

TEST_F(Hud, HasNoStarForAFinishedChain) {
	// Done before Enter, so that the level starts with this chain already at its end. Two goals
	// are left for three stars, and the third star must be neither empty nor full.
	for (engine::Def<Goal> goal : LevelDataManager::Get("Level_Home")->GoalChainB())
		goal->ForceComplete();
	Enter("Level_Home");
	ASSERT_EQ(GoalManager::StarGoals().size(), 2u);
	EXPECT_TRUE(IsShown(hud->GoalButtons_Empty[1]));
	EXPECT_FALSE(IsShown(hud->GoalButtons_Empty[2]));
	EXPECT_FALSE(IsShown(hud->GoalButtons_Full[2]));
}

TEST_F(Hud, NamesWhatWinsTheLevel) {
	Enter("Level_Grasslands_4");
	Tap(hud->ToWinGoalStar);
	// Time for the panel to reach the alpha that IsVisible asks for.
	Run(0.3f);
	EXPECT_TRUE(IsVisible(hud->ToWinPanel->Object()));
	EXPECT_EQ(hud->ToWinPanel->m_label_count->Text(), "2");
	EXPECT_EQ(hud->ToWinPanel->m_drawnIcon_winObject->PrefabNameOfDrawnObject(), "Sun_Lantern_4");
	// One panel at a time.
	hud->ShowGoalInfoPanel(1);
	Run(0.3f);
	EXPECT_FALSE(IsShown(hud->ToWinPanel));
}

TEST_F(Hud, AButtonThatIsHeldWhenTheSceneIsLeftDoesNothing) {
	Enter("Level_Grasslands_1");
	Run(1);
	// The place is worked out while the button is still there, because the finger is lifted at the
	// same point after the scene has been asked to go.
	engine::Vec2 exit = OnScreen(Shown("HUD/Exit"));
	int clicks = 0;
	Shown("HUD/Exit")->Get<engine::Button>()->Clicked.Add([&] { clicks++; });
	engine::Input::FeedTouch(2, engine::TouchPhase::Began, exit);
	Run(0.1f);
	// No frame runs between this request and the lifting of the finger, so the end of the press
	// arrives while the scene is being left.
	Game::Instance->Request_LoadWorldMap();
	engine::Input::FeedTouch(2, engine::TouchPhase::Ended, exit);
	journey.Arrive();
	EXPECT_EQ(clicks, 0);
}

TEST_F(Hud, TheMouseMayRestOnTheTrophyWhileALevelLoads) {
	Enter("Level_Grasslands_1");
	Run(1);
	// The mouse is moved this once. It then rests at the same point while the next two levels
	// build their HUDs, and a pointer over a trophy that is just being made must cause no report.
	engine::Input::FeedMouseMove(OnScreen(hud->ToWinGoalStar));
	for (const char *level : {"Level_Home", "Level_Grasslands_2"}) {
		journey.LeaveForMap();
		Enter(level);
	}
	EXPECT_THAT(journey.Reports(), testing::IsEmpty());
}

TEST_F(Hud, AClickOnTheTrophyLeavesItsPanelOpen) {
	Enter("Level_Grasslands_1");
	Run(1);
	// Resting the mouse on the trophy opens the panel without a click. The click that follows must
	// not close it again.
	engine::Input::FeedMouseMove(OnScreen(hud->ToWinGoalStar));
	Run(0.5f);
	EXPECT_TRUE(IsShown(hud->ToWinPanel));
	for (bool isDown : {true, false}) {
		engine::Input::FeedMouseButton(engine::MouseButton::Left, isDown);
		Run(0.5f);
	}
	EXPECT_TRUE(IsShown(hud->ToWinPanel));
	TakePicture("to-win");
	// Moving the mouse off the trophy is what closes the panel.
	engine::Input::FeedMouseMove({640, 200});
	Run(0.5f);
	EXPECT_FALSE(IsShown(hud->ToWinPanel));

	// A finger never leaves the trophy as a mouse does.
	Tap(hud->ToWinGoalStar);
	Tap("ToWinPanel/Close");
	Run(0.5f);
	EXPECT_FALSE(IsShown(hud->ToWinPanel));
}

// A thing that is selected goes to whatever free place is tapped.
TEST(HudOverTheBoard, ACloseBoxTapsNothingBehindIt) {
	Lawn lawn;
	Ref<DrawnObject> thing = Lawn::PutAt("Dreamflower_1", 2, 3);
	Journey::Run(1);
	// Selects the thing, so that a tap reaching the board would send it off.
	TapAt(OnScreen(thing->Object()));
	Tap(InLevel_UIEventHandler::Instance()->ToWinGoalStar);
	ASSERT_TRUE(thing->Selected());
	engine::Vec3 free = CameraManager::Camera()->ScreenToWorld(engine::Vec3(OnScreen(Shown("ToWinPanel/Close"))));
	// Brings a free cell exactly behind the close box. If the box covers x = 5 and the cell lies
	// at x = 8, the camera moves by 3 and the box then covers 8.
	CameraManager::Instance->DisplaceCamera(Lawn::At(8, 3)->Object()->Position() - free);
	// On a slow machine a click may be over within a frame.
	engine::Input::FeedMouseMove(OnScreen(Shown("ToWinPanel/Close")));
	// With half a second to a frame this is a single frame. Press and release are then fed with
	// none between them, so both arrive in the next one.
	Journey::Run(0.5f, 0.5f);
	for (bool isDown : {true, false})
		engine::Input::FeedMouseButton(engine::MouseButton::Left, isDown);
	Journey::Run(2, 0.5f);
	EXPECT_FALSE(IsShown("ToWinPanel"));
	// Had the tap gone through the box, the thing would now be at cell 8, 3 instead of its own.
	EXPECT_NEAR(thing->Position2D().x, Lawn::At(2, 3)->Object()->Position().x, 0.1);
}

TEST(HudOverTheBoard, TheBackKeyLeadsATipOnBeforeItLeavesTheLevel) {
	Journey journey({.place = "Level_Start_2"});
	ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing));
	int pages = 0;
	// The limit of nine keeps a tip that never ends from hanging the test.
	for (; TomeTip::AnyTutorialShowing() && pages < 9; pages++) {
		PressBack();
		journey.Run(1);
	}
	EXPECT_GT(pages, 1);
	// The press that closed the last page must not also leave the level; that takes the next one.
	EXPECT_TRUE(Game::InLevelOrHome());
	PressBack();
	EXPECT_TRUE(journey.Wait(Game::InWorld));
}

// They would lie over each other's close box.
TEST_F(Hud, APanelOfGoalsOrFogTakesThePlaceOfAnother) {
	Enter("Level_Grasslands_3");
	Ref<Component_FogArea> fog = Board::Instance()->m_fogMap->FogAreas[FogGroupID::A];
	const std::map<std::string, std::function<void()>> panels = {
		{"GoalPanel", [&] { hud->ShowGoalInfoPanel(1); }},
		{"ToWinPanel", [&] { hud->ShowToWinInfoPanel(); }},
		{"FogPanel", [&] { fog->Tapped(); }},
		{"LandPanel", [&] { hud->ShowPremiumLand2TimedOffer(true); }},
	};
	// Sixteen pairs, including each panel after itself. Opening a panel again must leave it open,
	// even the one for goals, which a second tap on its star would close.
	for (const auto &[first, openFirst] : panels)
		for (const auto &[second, openSecond] : panels) {
			openFirst();
			Run(0.5f);
			openSecond();
			Run(0.5f);
			TakePicture(first + "-" + second);
			// The free IsShown looks a panel up by name. Of the four, the one opened last must be
			// the only one left.
			for (const auto &[panel, open] : panels)
				EXPECT_EQ(::IsShown(panel), panel == second) << panel << " after " << first << " and " << second;
		}
}

TEST_F(Hud, TheFogsPanelFollowsThePowerAndGoesWithItsFog) {
	Enter("Level_Home");
	Ref<Component_FogArea> near = Board::Instance()->m_fogMap->FogAreas[FogGroupID::A];
	Ref<Component_FogArea> far = Board::Instance()->m_fogMap->FogAreas[FogGroupID::B];
	const int needed = near->m_fogGoal->TimesToComplete;
	near->Tapped();
	// The panel stays open while the power changes and must follow by itself. If 10 were needed,
	// it would read "9 / 10" and then "10 / 10".
	for (int power : {needed - 1, needed}) {
		DrawnObject::CheatDragonPowerTo(power);
		Run(0.5f);
		EXPECT_EQ(TextOf("FogPanel/Count"), std::to_string(power) + " / " + std::to_string(needed));
	}
	TakePicture("fog-panel");
	// Another fog going away must not close the panel of this one.
	far->DEBUG_UnfogInstantly();
	EXPECT_TRUE(IsShown(hud->FogGoals_InfoPanel));
	// The power now suffices, so this tap clears the fog instead of showing its panel again, and
	// the panel has to go within the call.
	near->Tapped();
	EXPECT_FALSE(IsShown(hud->FogGoals_InfoPanel));
}

TEST_F(Hud, TheWaysOutNameThePriceOfComingBack) {
	// One level with a price and one without. Comparing with hasPrice also makes sure that the
	// second never mentions a cost.
	for (auto [level, hasPrice] : {std::pair{"Level_Start_2", true}, {"Level_Start_1", false}}) {
		SCOPED_TRACE(level);
		Enter(level);
		Tap(hud->Obj_NormalLevel_ExitButton);
		Run(0.5f);
		EXPECT_EQ(engine::Contains(TextOf("LevelOptions/Body"), "coming back will cost 2 energy"), hasPrice);
		TakePicture(std::string("ways-out-") + level);
		Tap("LevelOptions/Reset");
		Run(0.5f);
		EXPECT_EQ(engine::Contains(TextOnScreen(), "coming back will cost 1 energy"), hasPrice);
		TakePicture(std::string("start-over-") + level);
		// Back to the map, so that the next pass enters its level from there.
		journey.LeaveForMap();
	}
}

TEST_F(Hud, TheEndOfALevelClosesTheWaysOut) {
	// Each row pairs the method of Game that ends the level with the state it must leave behind.
	// The method is called through the pointer below.
	for (auto [end, state] :
		 {std::pair{&Game::LevelCompleted, LevelStateID::Complete}, {&Game::Defeated, LevelStateID::Defeat}}) {
		SCOPED_TRACE(int(state));
		Enter("Level_Start_2");
		// The finger lifts in the very frame that ends the level.
		hud->LevelOptionsButtonClicked();
		((*Game::Instance).*end)();
		// Pressed with no frame since the end of the level, when the ways out have had no chance
		// to close by themselves.
		hud->Modal_LevelOptions->Event_WorldButtonPressed();
		Run(0.5f);
		TakePicture("no-way-out");
		EXPECT_FALSE(IsShown(hud->Modal_LevelOptions) || IsShown(hud->Obj_NormalLevel_ExitButton));
		// In a running level this call leads to Resetting. After the end it must leave Complete or
		// Defeat as it is.
		hud->Modal_LevelOptions->Event_ResetLevelConfirmed();
		EXPECT_EQ(Journey::Current()->State(), state);
		ASSERT_TRUE(Merger::LeaveWinScreen());
		journey.Arrive();
	}
	// The level was played twice, but the second pass was a defeat, so one win is counted.
	EXPECT_EQ(LevelDataManager::Get("Level_Start_2")->TimesWon, 1);
}

TEST_F(Hud, CountsTheWallet) {
	Enter("Level_Start_1");
	Component_CurrencyBar &coins = *hud->Bar_Coins;
	Currencies::SetEmblems(0);
	Run(1);
	EXPECT_EQ(coins.m_valueLabel->Text(), "0");
	Currencies::SetEmblems(100);
	// Three frames in, the label is still counting up and must stand somewhere between the old and
	// the new amount.
	Run(0.05f);
	EXPECT_GT(coins.TryGetIntValueOfLabel(), 0);
	EXPECT_LT(coins.TryGetIntValueOfLabel(), 100);
	Run(3);
	EXPECT_EQ(coins.m_valueLabel->Text(), "100");
	// The fill is the amount divided by the cap: with a cap of 400, 100 coins would fill a
	// quarter.
	EXPECT_FLOAT_EQ(coins.m_progressBar->Value(), 100.0f / float(coins.MaxValue()));
	// A higher cap alone moves the fill.
	Currencies::UpdateCurrencyCap(CurrencyID::Emblems, coins.MaxValue(), false);
	Run(0.05f);
	// MaxValue is read again, so the expected fill is that of the new cap while the amount is
	// still 100.
	EXPECT_FLOAT_EQ(coins.m_progressBar->Value(), 100.0f / float(coins.MaxValue()));
}

TEST_F(Hud, HoldsTheViewUntilThePlayerFreesIt) {
	// Set before Enter, so that the level starts as one that has been won. The view is then locked
	// from the beginning.
	LevelDataManager::Get("Level_Start_1")->TimesWon = 1;
	Enter("Level_Start_1");
	EXPECT_TRUE(CameraManager::Instance->isLocked);
	Tap(hud->ScrollLockButton->Object());
	EXPECT_FALSE(CameraManager::Instance->isLocked);
	// The choice must reach the state that the Game keeps, and not just the camera.
	EXPECT_FALSE(Game::Instance->ScrollLock_SavedState);
	EXPECT_TRUE(IsShown(hud->ScrollLockButton->Obj_LabelUnlocked));
	EXPECT_FALSE(IsShown(hud->ScrollLockButton->Obj_LabelLocked));
}

TEST_F(Hud, SaysWhatHappensWhereSomethingIsLetGo) {
	Enter("Level_Start_1");
	Ref<DrawnObject> thing = Journey::Put("Dreamflower_1");
	Run(1);
	// The thing serves as its own target, so the text has to appear over it.
	thing->ShowDropTargetHighlight(thing, "Harvest");
	Run(0.1f);
	ASSERT_TRUE(IsShown(hud->DropTargetText));
	EXPECT_EQ(hud->DropTargetText->GetText(), "Harvest");
	engine::Bounds text = Globals::GetTotalBounds(hud->DropTargetInfo);
	// The text is centred over the thing and lies wholly above its top. The two heights below keep
	// it readable without letting it cover the board.
	EXPECT_NEAR(text.Center().x, thing->PositionTopCenter().x, 0.05f);
	EXPECT_GT(text.min.y, thing->PositionTopCenter().y);
	EXPECT_GT(text.Size().y, 0.2f);
	EXPECT_LT(text.Size().y, 0.6f);
	thing->HideDropTargetHighlightAndInfo();
	EXPECT_FALSE(IsShown(hud->DropTargetInfo));
}

TEST_F(Hud, TellsDevelopersWhereTheCameraIs) {
	// The flag is static and would outlast the test, so it is cleared again further down.
	DEBUG::CameraDebugCoordsEnabled = true;
	Enter("Level_Start_1");
	CameraManager::Instance->LateUpdate_Custom();
	EXPECT_TRUE(IsShown(hud->Label_Debug_CameraText));
	EXPECT_THAT(hud->Label_Debug_CameraText->Text(), testing::MatchesRegex(R"(\(.*, .*\) Zoom: .*)"));
	EXPECT_FALSE(IsShown(hud->Label_Debug_CameraState));
	DEBUG::CameraDebugCoordsEnabled = false;
	// The label follows the flag when the level is made ready, so this call is what hides it.
	hud->CurrentLevelReady();
	EXPECT_FALSE(IsShown(hud->Label_Debug_CameraText));
}

TEST_F(Hud, LeadsOutOfALevel) {
	Enter("Level_Start_1");
	Tap(hud->Obj_NormalLevel_ExitButton);
	Run(0.3f);
	Component_Lumo_ModalLevelOptions &options = *hud->Modal_LevelOptions;
	EXPECT_TRUE(IsVisible(options.Object()));
	// No camp yet.
	EXPECT_FALSE(options.m_buttonLoadHome->Enabled());
	EXPECT_TRUE(options.m_buttonReset->Enabled());
	Tap(options.m_buttonReset->Object());
	// Tapping reset only asks. One dialog is open, and the level resets after the confirmation
	// that is given directly below.
	EXPECT_EQ(PopupManager::ModalDialogs.size(), 1u);
	options.Event_ResetLevelConfirmed();
	EXPECT_EQ(Game::Instance->CurrentLevel->State(), LevelStateID::Resetting);
}

TEST_F(Hud, MusicComesBackHoweverTheWaysOutAreClosed) {
	Enter("Level_Start_1");
	MusicManager::Instance()->StartTrack();
	// A reference, so every later check reads the volume as it is then. The next line copies the
	// value from before the music was lowered.
	const float &volume = MusicManager::AudioPlayer()->m_source->volume;
	const float full = volume;
	// The close box comes first and the back key second. The second pass starts from the volume
	// the first one brought back.
	for (bool byKey : {false, true}) {
		hud->LevelOptionsButtonClicked();
		Run(1.2f);
		// Lowered to a quarter while the ways out are open: a full volume of 0.8 would drop to
		// 0.2.
		EXPECT_FLOAT_EQ(volume, full / 4);
		if (byKey) {
			PressBack();
		} else {
			hud->Modal_LevelOptions->Event_CloseBoxPressed();
		}
		Run(1.2f);
		EXPECT_FALSE(IsShown(hud->Modal_LevelOptions));
		EXPECT_FLOAT_EQ(volume, full) << byKey;
	}
}
