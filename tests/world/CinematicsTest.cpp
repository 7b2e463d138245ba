// Cinematics take the screen for a moment and give it back; the guide makes faces and says what is next.

#include "OnTheMap.h"
#include "board/object/DrawnObject.h"
#include "creatures/book/Modal_SetDragonName.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Scenes.h"
#include "engine/input/Input.h"
#include "engine/motion/Animator.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UISprite.h"
#include "foundation/MakeDef.h"
#include "support/services/Spy.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "ui/tips/TomeTip.h"
#include "world/cinematics/CinematicsData.h"
#include "world/map/HwIvroHud.h"

#include <gmock/gmock.h>

using namespace OnTheMap;
using engine::Ref;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

const Departure IN_A_LEVEL{.place = "Level_Grasslands_1", .tips = false};
const Departure ON_THE_MAP{.place = "map", .tips = false};

// The map and the levels each have their own controller. Ask again after a change of place instead
// of keeping the reference.
HwCinematicController &Cinematics() {
	return Game::InWorld() ? *Hud().HwCinematicController_
						   : *InLevel_UIEventHandler::Instance()->HwCinematicController_;
}

bool Play(const CinematicsData &row, engine::Callback<> onComplete = nullptr) {
	return Cinematics().TryStartCinematic(MakeDef<CinematicsData>(row), std::move(onComplete));
}

// Either sign is enough for true, so expecting false demands that both are gone.
bool IsHudShown() {
	return IsShown("Purse/Premium") || IsShown("Exit");
}

// Where the wheel works, this really changes the zoom and lets a frame pass. A test that compares
// zooms later must read the value again.
bool WheelZooms() {
	float before = CameraManager::Instance->Zoom();
	engine::Input::FeedWheel(1);
	Journey::Run(Journey::FRAME);
	return CameraManager::Instance->Zoom() != before;
}

// Shows a tip of one page that names the cinematic, as a sheet from the network might have it.
bool ShowTipWith(const std::string &cinematicID, bool hasHeader = true) {
	// The journeys here mostly start with tips off, so the tip has to be forced. Without a header
	// it has only its cinematic to show, and Show is expected to fail when that can't play.
	engine::Def<TomeTip> tip = MakeDef<TomeTip>();
	tip->m_locKey_header = hasHeader ? "Tip/FirstTower" : "";
	tip->m_cinematicsID = cinematicID;
	tip->ForceEvenIfTutorialIsOff = true;
	tip->AddStep("", "", HelpArrowTypeID::NONE, tip->m_locKey_header,
				 hasHeader ? "Tip/FirstTower_1" : "CINEMATIC_ONLY");
	return tip->Show();
}

// Each step becomes one line of its three values, such as "Level_Start_1 first_merge 1".
std::vector<std::string> StepsHeardBy(const Spy &spy) {
	std::vector<std::string> steps;
	for (const auto &[name, report] : spy.heard)
		if (name == "first_steps")
			steps.push_back(report.Values("level tutorial_id step_number"));
	return steps;
}

TEST(Cinematics, HideTheHudMoveAndZoomAndGiveItAllBack) {
	Journey journey(IN_A_LEVEL);
	Ref<CameraManager> camera = CameraManager::Instance;
	float zoom = camera->Zoom();
	engine::Vec2 goal = camera->Position2D() + engine::Vec2(1, 0.5f);
	int ends = 0;
	ASSERT_TRUE(Play({.ScreenPositionX = goal.x,
					  .ScreenPositionY = goal.y,
					  .Zoom = 2,
					  .TransitionDuration = 1,
					  .CinematicDuration = 2},
					 [&] { ends++; }));
	// The transition takes 1 second, so by now the camera, the zoom and the bars must have reached
	// their ends, while the cinematic itself still runs.
	journey.Run(1.5f);
	TakePicture("bars");
	EXPECT_FALSE(IsHudShown());
	EXPECT_EQ(engine::Scenes::Find("Interface/ObjectInfoBar")->Get<engine::Panel>()->FinalAlpha(), 0);
	EXPECT_EQ(Cinematics().TopBlackBar->LocalPosition(), HwCinematicController::kTopBarOnPosition);
	EXPECT_LT(engine::Distance(camera->Position2D(), goal), 0.01f);
	EXPECT_FLOAT_EQ(camera->Zoom(), 2);
	EXPECT_FALSE(WheelZooms());

	// A second one is refused and changes nothing.
	EXPECT_FALSE(Play({.CinematicDuration = 9, .CustomAnimationId = "ombrels_garden_animation"}, [&] { ends += 10; }));
	EXPECT_FALSE(IsShown("Ombrels Garden Intro"));
	// The 1.53 stands for the 1.5 seconds run above and the frame that WheelZooms took. The HUD
	// must be back between 3.3 and 3.5 seconds after the start.
	EXPECT_NEAR(1.53f + SecondsUntil(IsHudShown), 3.4f, 0.1f);
	journey.Run(1.2f);
	// The refused cinematic would have added 10, so a 1 shows that the first callback ran once and
	// the other not at all.
	EXPECT_EQ(ends, 1);
	EXPECT_FLOAT_EQ(camera->Zoom(), zoom);
	EXPECT_TRUE(WheelZooms());

	// What the player has chosen since is not taken back by one that doesn't zoom.
	zoom = camera->Zoom();
	// Without a row there is no duration, so nothing but EndCinematic finishes it.
	ASSERT_TRUE(Cinematics().TryStartCinematic(nullptr));
	journey.Run(5);
	EXPECT_TRUE(Cinematics().IsInCinematic()) << "it waits for somebody to end it";
	Cinematics().EndCinematic(0);
	// This end would fall due after 1 second. The next cinematic starts after 0.5 and is watched
	// for 2, so an end that was still pending would strike it.
	Cinematics().EndCinematic(1);
	journey.Run(0.5f);
	ASSERT_TRUE(Cinematics().TryStartCinematic(nullptr));
	journey.Run(2);
	EXPECT_TRUE(Cinematics().IsInCinematic()) << "the second end was meant for the one before";
	EXPECT_FLOAT_EQ(camera->Zoom(), zoom);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Cinematics, TheCameraArrivesOnceWhereverItIsSent) {
	Journey journey(ON_THE_MAP);
	Ref<CameraManager> camera = CameraManager::Instance;
	Ref<engine::Camera> main = Cinematics().MainCamera;
	// The cases leave out the camera or the manager, aim far outside the bounds, and ask for a
	// move that takes no time.
	struct {
		bool hasCamera, hasManager;
		float x, seconds;
	} cases[] = {{true, false, 30, 1}, {true, false, 500, 1},  {true, false, 10, 0},
				 {true, true, 20, 1},  {false, true, -500, 1}, {false, true, 12, 0}};
	for (auto &c : cases) {
		SCOPED_TRACE(c.x);
		// The controller's own references are overwritten in each case, so they are set again from
		// the two kept above.
		Cinematics().MainCamera = c.hasCamera ? main : nullptr;
		Cinematics().CameraManager_ = c.hasManager ? camera : nullptr;
		int arrivals = 0;
		ASSERT_TRUE(Cinematics().TryStartCinematic(c.x, 23, 0, [&] { arrivals++; }, true, c.seconds, 0));
		EXPECT_LE(SecondsUntil([&] { return arrivals > 0; }), c.seconds + 0.17f);
		journey.Run(2);
		// Two more seconds have passed since the arrival; a callback repeated in later frames
		// would show here.
		EXPECT_EQ(arrivals, 1);
		// A goal of 500 must end at the right bound and one of -500 at the left bound, while a
		// goal within the bounds is reached as it is.
		EXPECT_NEAR(camera->X(), std::clamp(c.x, camera->bounds.min.x, camera->bounds.max.x), 0.02f);
		EXPECT_FLOAT_EQ(camera->Y(), 21.41f);
		// A cinematic that still ran would make the controller refuse the next case.
		Cinematics().EndCinematic(0);
		journey.Run(0.5f);
	}
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Cinematics, OneThatCannotPlayLeavesALineAndItsTip) {
	Journey journey(IN_A_LEVEL);
	// Each row names one thing that doesn't exist. The fourth ID below has no row at all, so the
	// lookup itself fails.
	const CinematicsData rows[] = {
		{.ID = "Target", .TargetName = "Nowhere", .CustomAnimationId = "ombrels_garden_animation"},
		{.ID = "Level", .LevelId = "Level_Nowhere"},
		{.ID = "Takeover", .screenTakeoverId = "Nowhere"}};
	for (const CinematicsData &row : rows)
		CinematicsData::CinematicsDefinitions.Add(row.ID, MakeDef<CinematicsData>(row));
	for (const char *id : {"Target", "Level", "Takeover", "Nowhere"}) {
		SCOPED_TRACE(id);
		EXPECT_FALSE(ShowTipWith(id, false));
		// Exactly one report is expected, and it must name what was missing.
		EXPECT_THAT(journey.Reports(), ElementsAre(HasSubstr("Nowhere")));
		// With a header the same failure costs only the cinematic: the tip still shows, and the
		// HUD and the wheel work once it is closed.
		EXPECT_TRUE(ShowTipWith(id));
		Tap("Controls/Done");
		journey.Run(0.6f);
		EXPECT_TRUE(IsHudShown());
		EXPECT_TRUE(WheelZooms());
		EXPECT_FALSE(IsShown("Ombrels Garden Intro"));
		// Takes away the report of the second tip, or the next ID would find more than its own
		// one.
		journey.Reports();
	}
}

TEST(Cinematics, ATakeoverWaitsForItsButtonAndIsFollowedByTheTip) {
	Spy &spy = Spy::Hire();
	Journey journey(IN_A_LEVEL);
	Ref<DrawnObject> thing = journey.Put("River_Stone_1");
	journey.Run(2);
	ASSERT_TRUE(ShowTipWith("TutorialMerge"));
	for (const char *picture : {"takeover-1", "takeover-2", "takeover-3", "takeover-4"}) {
		journey.Run(0.78f);
		TakePicture(picture);
	}
	engine::Vec2 place = thing->Position2D(), view = CameraManager::Instance->Position2D();
	// Neither the thing nor the view may follow this drag, as the takeover lies over the board.
	DragFromTo(OnScreen(thing->Object()), OnScreen(thing->Object()) + engine::Vec2(150, 0));
	journey.Run(10);
	EXPECT_EQ(thing->Position2D(), place);
	EXPECT_EQ(CameraManager::Instance->Position2D(), view);
	// After ten more seconds nothing has moved on by itself. The controller counts no cinematic as
	// running, yet HUD and wheel stay off until the button is tapped.
	EXPECT_FALSE(IsHudShown() || WheelZooms() || TomeTip::AnyTutorialShowing() || Cinematics().IsInCinematic());

	Tap("Takeover/OK");
	journey.Run(0.5f);
	EXPECT_FALSE(IsShown("TutorialMerge"));
	EXPECT_TRUE(IsHudShown() && TomeTip::AnyTutorialShowing());
	EXPECT_THAT(StepsHeardBy(spy), Contains("Level_Start_1 first_merge 1"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Cinematics, ThoseOfTheFirstLevelsPlayAndLeaveNothingBehind) {
	Spy &spy = Spy::Hire();
	Journey journey(IN_A_LEVEL);
	for (auto [id, shown, seconds] : {std::tuple{"ivro_return_to_life", "FireworksFX", 0.2f},
									  {"ombrels_garden_animation", "Ombrels Garden Intro", 1.8f}}) {
		ASSERT_TRUE(ShowTipWith(id));
		journey.Run(seconds);
		TakePicture(id);
		EXPECT_TRUE(IsShown(shown));
		// The tip has to wait until the cinematic is over, which may take up to 4 more seconds.
		ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing, 4));
		Tap("Controls/Done");
		journey.Run(2);
		EXPECT_FALSE(IsShown(shown));
	}
	EXPECT_THAT(StepsHeardBy(spy), Contains("Level_Start_4 meet_grubbets 4"));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Cinematics, OneBeforeAStartTipSeesTheLevelFromWhereItsViewBegins) {
	Journey journey(ON_THE_MAP);
	engine::Def<LevelData> level = LevelDataManager::Get("Level_Start_2");
	// The change must come before Enter, since the level shows its start tip on the way in.
	TomeTip::tipsRegular[level->LevelStartTipID]->m_cinematicsID = "ivro_return_to_life";
	// The journey began with tips off, and the start tip isn't forced as those of ShowTipWith are.
	Game::TutorialOn = true;
	journey.Enter(level->LevelID);
	EXPECT_TRUE(Cinematics().IsInCinematic());
	ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing, 4));
	// The cinematic must hand the camera back to the level's own starting view and not to where
	// the map had left it.
	EXPECT_LT(engine::Distance(CameraManager::Instance->Position2D(), level->StartCameraVars->XY()), 0.01f);
}

TEST(Cinematics, TheFirstHatchlingGetsItsTipItsAnimationAndItsName) {
	Spy &spy = Spy::Hire();
	Journey journey({.place = "Level_Home", .tips = false});
	journey.Run(1);
	Game::TutorialOn = true;
	float zoom = CameraManager::Instance->Zoom();
	// Only the nest is put down; the hatching and the tip must follow from it within 4 seconds.
	journey.Put("Dragon_Rock_1_Root");
	ASSERT_TRUE(journey.Wait(TomeTip::AnyTutorialShowing, 4));
	journey.Run(0.5f);
	EXPECT_THAT(TextOnScreen(), HasSubstr("It hatched!"));
	Tap("Controls/Done");
	// Closing the tip starts the animation, which must appear 1.35 to 1.65 seconds later.
	EXPECT_NEAR(SecondsUntil([] { return IsShown("Modals/FirstDragon"); }), 1.5f, 0.15f);
	for (const char *picture : {"first-dragon-1", "first-dragon-2"}) {
		journey.Run(1.15f);
		TakePicture(picture);
	}
	ASSERT_TRUE(journey.Wait([] { return IsShown("ModalSetDragonName"); }, 3));
	EXPECT_FALSE(IsShown("Modals/FirstDragon"));
	EXPECT_FLOAT_EQ(CameraManager::Instance->Zoom(), zoom);
	EXPECT_THAT(StepsHeardBy(spy), Contains("Level_Home first_dragon 9"));
	EXPECT_FALSE(TomeTip::ShowDialog("DORVI_FirstDragon")) << "only once";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

// ---- The guide ----

TEST(Guide, MakesOneFaceAtATimeAndOnlyWhileHeIsSeen) {
	using Expression = HwIvroHud::Expression;
	Journey journey(IN_A_LEVEL);
	Ref<HwIvroHud> guide = InLevel_UIEventHandler::Instance()->ivroHud;
	// He hasn't been switched on yet, so even a face that is asked for with a 1 must not start.
	guide->SetExpression(Expression::Happy, 1);
	EXPECT_FALSE(guide->isAnimating) << "a level keeps him off";

	InLevel_UIEventHandler::Instance()->SetIvroHudActive(true);
	// Counts what is playing now. The loop compares two counts, so sounds that were already
	// playing don't matter.
	auto sounds = [] {
		return size_t(std::ranges::count_if(engine::Scenes::FindAll<engine::AudioSource>(),
											[](const auto &source) { return source->IsPlaying(); }));
	};
	// The loop turns the index into an Expression, so the names must stand in the order of that
	// enum.
	const char *faces[] = {"normal", "happy", "excited", "worried", "surprised", "impressed"};
	for (int i = 0; i < 6; i++) {
		size_t before = sounds();
		guide->SetExpression(Expression(i), 1);
		// Asked for while the first face is still on, this must change nothing: the sprite stays,
		// and no second sound starts.
		guide->SetExpression(Expression::Worried, 1);
		EXPECT_EQ(sounds() - before, i == 0 ? 0u : 1u) << faces[i];
		EXPECT_EQ(guide->faceSprite->SpriteName(), faces[i]);
		EXPECT_EQ(guide->eyelids->IsActive(), i == 0);
		EXPECT_EQ(guide->animator->CurrentClip(), "Bounce");
		// The length varies, and between 1.95 and 5.05 seconds are accepted.
		EXPECT_NEAR(SecondsUntil([&] { return !guide->isAnimating; }), 3.5f, 1.55f);
		EXPECT_EQ(guide->faceSprite->SpriteName(), "normal");
	}
	// With 0 in place of the 1 used above, no face starts.
	guide->SetExpression(Expression::Happy, 0);
	EXPECT_FALSE(guide->isAnimating);

	guide->SetExpression(Expression::Happy);
	// Switching him off must reset the face and the flag at once, as no frame runs before the
	// checks.
	InLevel_UIEventHandler::Instance()->SetIvroHudActive(false);
	EXPECT_EQ(guide->faceSprite->SpriteName(), "normal");
	EXPECT_FALSE(guide->isAnimating);

	journey.Enter("Level_Home");
	InLevel_UIEventHandler::Instance()->SetIvroHudActive(true);
	InLevel_UIEventHandler::Instance()->ivroHud->SetExpression(Expression::Happy);
	EXPECT_FALSE(InLevel_UIEventHandler::Instance()->ivroHud->isAnimating) << "never in the camp";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Guide, ShowsTheGoalForFiveSecondsOrUntilHeIsTapped) {
	Journey journey(IN_A_LEVEL);
	InLevel_UIEventHandler::Instance()->SetIvroHudActive(true);
	Ref<HwIvroHud> guide = InLevel_UIEventHandler::Instance()->ivroHud;
	for (const char *unknown : {"", "Nothing"})
		guide->ShowGoalBubble(unknown, 3);
	EXPECT_FALSE(IsShown("GoalBubble"));

	const std::string &goal = Journey::Current()->Data->LevelCompletion_PrefabName;
	guide->ShowGoalBubble(goal, 3);
	journey.Run(3);
	TakePicture("goal-bubble");
	EXPECT_EQ(TextOf("GoalBubble"), "3");
	// Comes after 3 of the 5 seconds, so it is the tap and not the time that closes the bubble.
	Tap("Guide/Portrait");
	EXPECT_FALSE(IsShown("GoalBubble"));
	EXPECT_TRUE(journey.Wait([] { return IsShown("ToWinPanel"); }, 1));

	// The first showing's time no longer counts.
	guide->ShowGoalBubble(goal, 3);
	// A timer left over from the first showing, already 3 seconds old, would close this one after
	// 2 seconds or less.
	EXPECT_NEAR(SecondsUntil([] { return !IsShown("GoalBubble"); }), 5, 0.1f);

	journey.LeaveForMap();
	Hud().ivroHud->ShowGoalBubble(goal, 3);
	EXPECT_FALSE(IsShown("GoalBubble")) << "the map has no goal";
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

} // namespace
