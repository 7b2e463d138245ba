// The tomes that hold a level's tip, and the help arrows.

#include "support/Journey.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/text/Numbers.h"
#include "foundation/DEBUG.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/tips/BouncingArrow.h"
#include "ui/tips/Component_TomeTipObj.h"
#include "ui/tips/TomeTip.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

#include <set>

using engine::Ref;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The level's start tip has been read.
Ref<DrawnObject> TomeOfThisLevel() {
	// The wait lets the start tip appear; until it is read it would lie over the tome. Throws if
	// the board has no tome.
	Journey::Run(3);
	Merger::ReadPages();
	return ThingsOf("Tome_Tip").at(0);
}

// Also checks on each call that the arrow and the mark agree, so a test that only asks the
// question fails when one shows without the other.
bool Beckons(Ref<DrawnObject> tome) {
	bool hasMark = tome->Object()->Find("Unread/Mark")->IsActive();
	EXPECT_EQ(tome->Get<Component_TomeTipObj>()->m_bouncingArrow->IsActive(), hasMark);
	return hasMark;
}

// The list can hold empty entries, so each arrow is tested before it is used.
bool Points(HelpArrowTypeID type) {
	return std::ranges::any_of(BouncingArrow::Arrows, [&](const Ref<BouncingArrow> &arrow) {
		return arrow && arrow->ArrowType == type && arrow->ArrowObj->IsActive();
	});
}

} // namespace

TEST(Tome, LocksTheBoardButNotTheExitUntilItIsRead) {
	Journey journey({.place = "Level_Start_2"});
	Ref<DrawnObject> tome = TomeOfThisLevel();
	EXPECT_TRUE(Beckons(tome));
	TakePicture("tome");
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_1");
	engine::Vec2 home = flower->Position2D();
	// An unread tome lets the flower be neither selected nor dragged: it must stand exactly where
	// it stood.
	TapThing(flower);
	EXPECT_FALSE(flower->Selected());
	DragFromTo(OnScreen(flower->Object()), OnScreen(tome->Object()));
	EXPECT_EQ(flower->Position2D(), home);
	// The exit must still answer, or a player who does not read would be stuck in the level.
	Tap("Exit");
	journey.Run(0.5f);
	EXPECT_TRUE(IsShown("LevelOptions"));
	PressBack();

	// The first round reads the tome and ends its beckoning. The second shows that it stays on the
	// board and can be read again.
	for (int reading = 0; reading < 2; reading++) {
		journey.Run(1);
		TapThing(tome);
		ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing, 2));
		// The second page is the one that points at the goal.
		Tap("Controls/Next");
		journey.Run(0.5f);
		EXPECT_TRUE(Points(HelpArrowTypeID::LevelWinGoal));
		TakePicture("tome-tip");
		Merger::ReadPages();
		EXPECT_FALSE(Beckons(tome) || tome->Selected());
	}
	// The same tap as before the reading, now with success.
	TapThing(flower);
	EXPECT_TRUE(flower->Selected());

	// The reading must be remembered by the level, so the tome stays quiet after leaving and
	// coming back.
	journey.LeaveForMap();
	journey.Enter("Level_Start_2");
	EXPECT_FALSE(Beckons(TomeOfThisLevel()));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Tome, StaysQuietWithoutTheTutorialAndTheCampsGoesWhenRead) {
	Journey journey({.place = "Level_Home", .tips = false});
	Ref<DrawnObject> tome = TomeOfThisLevel();
	// With tips off the tome does not call for attention, but a tap still opens it.
	EXPECT_FALSE(Beckons(tome));
	TakePicture("camp-tome");
	TapThing(tome);
	ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing, 2));
	Merger::ReadPages();
	// Unlike the tome of a level, which can be read twice, the one in the camp disappears after
	// its reading.
	EXPECT_THAT(ThingsOf("Tome_Tip"), IsEmpty());
	EXPECT_THAT(TomeTip::TipsShownBefore, testing::Contains("SD_CampWelcome"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Tome, TheCampsGreetsANewcomerAtTheFirstTapAlsoAfterTheyLeftHalfway) {
	Journey journey({.place = "Level_Home"});
	// The first round leaves by the back key with the greeting open and returns; the second finds
	// the tome and the same greeting again and stays. Only reading to the end, after the loop,
	// removes the tome.
	for (bool leaves : {true, false}) {
		TapThing(TomeOfThisLevel());
		journey.Run(1);
		EXPECT_THAT(TextOnScreen(), HasSubstr(ScriptLocalization::Get("Tip/CampWelcome")));
		if (leaves) {
			PressBack();
			journey.Arrive();
			journey.Enter("Level_Home");
			journey.Run(2);
		}
	}
	Merger::ReadPages();
	EXPECT_THAT(ThingsOf("Tome_Tip"), IsEmpty());
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Tome, IsReportedInALevelWithoutATipButNotAsAPicture) {
	Journey journey({.place = "Level_Start_1", .tips = false});
	// Here the tome is only the picture in a dialog. It must not look for a tip, so nothing is
	// reported although this level has none.
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Create()->SetFocalObject(MatchObjectDefinition::Definitions["Tome_Tip"], false),
		PopupAdditionMode::STACK);
	journey.Run(0.5f);
	PressBack();
	EXPECT_THAT(journey.Reports(), IsEmpty());
	// A real tome on the same board does look for its tip when tapped. It opens nothing and leaves
	// exactly one report.
	TapThing(PutAtRest("Tome_Tip"));
	journey.Run(0.5f);
	EXPECT_FALSE(TomeTip::AnyTutorialShowing());
	EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("no TomeTip set for this level")));
}

TEST(HelpArrows, ThereIsOneOfEveryTypeAndTipsNameOnlyThoseThatGoAgain) {
	using Type = HelpArrowTypeID;
	Journey journey({.place = "Level_Home", .tips = false});
	// These buttons are not the camp's, or not yet.
	for (std::string button : {"Exit", "Goals/ToWin", "ScrollLock", "Place_DragonBook/DragonBook"})
		engine::Scenes::Find("Interface/HUD/" + button)->SetActive(true);
	journey.Run(0.1f);
	// Relies on the arrow types being numbered without gaps from ExitLevel to Friends. A new type
	// outside that range would not be tested.
	for (int type = int(Type::ExitLevel); type <= int(Type::Friends); type++) {
		// Asked just before its own turn, so an arrow that was lit by enabling an earlier type is
		// noticed.
		EXPECT_FALSE(Points(Type(type))) << engine::EnumName(Type(type));
		BouncingArrow::Enable(Type(type));
		EXPECT_TRUE(Points(Type(type))) << engine::EnumName(Type(type));
	}
	journey.Run(3);
	TakePicture("help-arrows");

	// A page that names an arrow outside this list would leave it pointing after the tip. Add a
	// type only when something hides it again; NONE is for pages without an arrow.
	const std::set<Type> areHiddenAgain = {Type::NONE,       Type::ExitLevel,  Type::LevelWinGoal,  Type::QuestStar,
										   Type::ScrollLock, Type::DragonBook, Type::TomeTipPointer};
	for (const auto &[id, tip] : TomeTip::Tips()) {
		// The current step is checked besides the list of steps, since it is the one a tip opens
		// with.
		EXPECT_TRUE(areHiddenAgain.contains(tip->CurrentStep->ArrowID)) << id;
		for (const auto &page : tip->Steps)
			EXPECT_TRUE(areHiddenAgain.contains(page->ArrowID)) << id;
	}
}

TEST(HelpArrows, GoWithTheStarsWhenTheLevelIsWon) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	// Both arrows are lit first, so that the win has something to take away.
	for (HelpArrowTypeID type : {HelpArrowTypeID::QuestStar, HelpArrowTypeID::LevelWinGoal})
		BouncingArrow::Enable(type);
	Game::Instance->LevelCompleted();
	journey.Run(0.5f);
	TakePicture("help-arrows-gone");
	EXPECT_FALSE(Points(HelpArrowTypeID::QuestStar) || Points(HelpArrowTypeID::LevelWinGoal));
}

TEST(Tip, StandsClearOfWhatItSpeaksOf) {
	Journey journey({.place = "Level_Home"});
	TomeOfThisLevel();
	Ref<DrawnObject> hut = PutAtRest("MonsterHouse_2");
	// The same tip is shown twice here, which would otherwise be refused the second time.
	DEBUG::Tips_AllowRepeats = true;
	// Moves the camera so that the hut lies at a height of 180 and then 504 of 720. The tip must
	// take the other half each time: above 360 in the first case, not above it in the second.
	for (float heightOnScreen : {0.25f, 0.7f}) {
		engine::Vec3 goal(640, 720 * heightOnScreen, 0);
		Ref<engine::SceneObject> eye = CameraManager::Camera()->Object();
		// The way from the point now seen at the goal to the hut. Moving the camera by it brings
		// the hut to that point.
		engine::Vec2 way = hut->Position2D() - CameraManager::Camera()->ScreenToWorld(goal).XY();
		eye->SetPosition(eye->Position() + engine::Vec3(way));
		ASSERT_TRUE(TomeTip::ShowGameTip(GameTipTypeID::Tip_ManySleep));
		journey.Run(0.5f);
		EXPECT_EQ(OnScreen(Shown("TomeTipContainer")).y > 360, heightOnScreen < 0.5f) << heightOnScreen;
		TakePicture("tip-clear-of-" + engine::ToText(int(heightOnScreen * 100)));
		Tap("Done");
		journey.Run(0.5f);
	}
}

// A new camp shows locked clouds first, and no power moves those.
TEST(Tip, OnStrengthShowsTheFogThatGivesWay) {
	Journey journey({.place = "Level_Home"});
	TomeOfThisLevel();
	// Raising the power is what calls up the tip; nothing is tapped here.
	DrawnObject::CheatDragonPowerTo(12);
	ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing));
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("strong enough"));
	// The picture beside the text must be the fog and not the locked clouds.
	EXPECT_EQ(TextOf("TomeTipContainer/FocalName"), "Fog");
	TakePicture("tip-on-fog");
}

TEST(Tip, KeepsItsLastTapFromTheBoardBelow) {
	Journey journey({.place = "Level_Home"});
	TomeOfThisLevel();
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_1");
	ASSERT_TRUE(TomeTip::ShowGameTip(GameTipTypeID::Tip_ImmovableObjects));
	journey.Run(1.5f);
	engine::Vec2 button = OnScreen(Shown("Done"));
	engine::Vec2 below = CameraManager::Camera()->ScreenToWorld(engine::Vec3(button)).XY();
	Ref<engine::SceneObject> eye = CameraManager::Camera()->Object();
	// Puts the flower beneath the Done button: afterwards the button covers the point 0.3 above
	// the flower's position, so one touch could hit both.
	eye->SetPosition(eye->Position() + engine::Vec3(flower->Object()->Position().XY() + engine::Vec2(0, 0.3f) - below));
	// On a slow machine the tip has faded before the board sees the finger lift.
	for (engine::TouchPhase phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
		engine::Input::FeedTouch(1, phase, button);
		// Steps of a third of a second imitate the slow machine. A whole second passes after the
		// finger goes down and another after it lifts.
		journey.Run(1, 1 / 3.0f);
	}
	EXPECT_FALSE(flower->Selected());
	EXPECT_FALSE(TomeTip::AnyTutorialShowing());
	// The same spot again, now without a tip. That it selects the flower proves the flower lay
	// under the button, so the check before was not empty.
	TapAt(button);
	EXPECT_TRUE(flower->Selected());
}
