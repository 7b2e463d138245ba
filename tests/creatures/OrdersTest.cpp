// The player's finger sends dragons to harvests, foes and monuments.

#include "app/Game.h"
#include "board/behaviours/Component_ObjectLabel.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/dragons/WorkableOn.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Input.h"
#include "foundation/text/ScriptLocalization.h"
#include "play_events/LevelUtils.h"
#include "support/Dragons.h"
#include "support/Tapping.h"
#include "support/players/Merger.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/text/Localization_TextObjectToggler.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using engine::TouchPhase;
using engine::Vec2;
using State = MonsterStateID;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;
namespace Script = ScriptLocalization::Script;

namespace {

// A dragon that waits some way to the right of the thing, with both in view.
Ref<Monster> HatchBeside(Ref<DrawnObject> thing, const std::string &kind = HATCHLING, float distance = 3) {
	// With autonomy off the dragon moves only when told to, so what a test sees comes from its own
	// orders. Tests that need free will switch it on again afterwards.
	Game::CampAutonomyOn = false;
	Ref<Monster> dragon = Hatch(kind);
	// A negative distance puts the dragon to the left, as the tests of flight direction and of the
	// nearest dragon need.
	dragon->SetRootPosition(thing->Position2D() + Vec2(distance, 0));
	CameraManager::Instance->CenterOn(thing);
	Journey::Run(1);
	return dragon;
}

void Touch(TouchPhase phase, Vec2 pixel, float seconds) {
	// The same touch number is used throughout, so Began, Moved and Ended join into one gesture.
	// Time runs after each phase so that the game can react to it.
	engine::Input::FeedTouch(1, phase, pixel);
	Journey::Run(seconds);
}

std::string ActionShown() {
	// A hidden panel may still hold its last text, so that counts as no text at all.
	const InLevel_UIEventHandler &hud = *InLevel_UIEventHandler::Instance();
	return hud.DropTargetInfo->IsActive() ? hud.DropTargetText->GetText() : "";
}

void DoubleTap(Ref<DrawnObject> thing) {
	TapThing(thing);
	TapAt(Merger::Over(thing->DrawnCenter().XY()));
}

TEST(Orders, AHeldDragonShowsItsNameAndWhatItWouldDoAndDoesItWhenDropped) {
	EmptyCamp camp;
	Ref<DrawnObject> tree = PutAtRest("Green_Tree_4");
	Ref<Monster> dragon = HatchBeside(tree);
	// Quotes and a colour tag in a name are there for the label. Only the picture shows how they
	// come out.
	dragon->FirstName = "\"[ff0000]Pip\"";
	// Both pixels are taken before the drag begins and used to its end, so the camera must stay
	// where HatchBeside put it.
	Vec2 from = OnScreen(dragon->Object()), to = Merger::Over(tree->DrawnCenter().XY());
	Touch(TouchPhase::Began, from, 0.3f);
	ASSERT_TRUE(dragon->HasLabel());
	TakePicture("held");
	// Moves an eighth of the way at a time, so step 4 is halfway, and the dragon is over the tree
	// after 0.8 seconds. The finger is still down when the action is read.
	for (int step = 1; step <= 8; step++)
		Touch(TouchPhase::Moved, from + (to - from) * (float(step) / 8), 0.1f);
	TakePicture("held-over-tree");
	EXPECT_EQ(ActionShown(), Script::ActionText_Harvest());
	Touch(TouchPhase::Ended, to, 1);
	EXPECT_EQ(dragon->MonsterState, State::Harvest);
	// The level of autonomy tells this harvest from one that the dragon might have chosen by
	// itself.
	EXPECT_EQ(dragon->AutonomyLevel, AutonomyLevelID::UserDirected);
	EXPECT_EQ(ActionShown(), "");

	// Picked up, it puts its load down.
	ASSERT_TRUE(camp.Wait([&] { return bool(dragon->m_carryObject); }));
	Ref<DrawnObject> crop = dragon->m_carryObject;
	// Selecting stands for the finger here, and no time runs before the check: the crop must have
	// its cell at once.
	dragon->Select();
	EXPECT_TRUE(crop->m_metaCell);
	dragon->Deselect();

	// Without work left, the same drop must leave the dragon idle and tell the player why.
	dragon->m_workCapacityLeft = 0;
	dragon->SetRootPosition(tree->Position2D() + Vec2(3, 0));
	camp.Run(20);
	DragFromTo(OnScreen(dragon->Object()), to);
	camp.Run(0.5f);
	EXPECT_EQ(dragon->MonsterState, State::Idle);
	EXPECT_THAT(RisingWords(), Contains(Script::Info_TooTired()));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Orders, ADoubleTapCallsTheFirstFreeDragonWhichHurriesAndThenPrefersThatKind) {
	EmptyCamp camp;
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_2");
	DoubleTap(flower);
	EXPECT_THAT(RisingWords(), Contains(Script::Info_NoDragonsAvailable()));

	// The order of hatching decides, not the distance: the first has no work left, so the second
	// is called from 9 away although the third waits at 2.
	Ref<Monster> tired = HatchBeside(flower), far = HatchBeside(flower, "Dragon_Moon_2_Root", 9);
	Ref<Monster> near = HatchBeside(flower, "Dragon_Rock_1_Root", -2);
	tired->m_workCapacityLeft = 0;
	DoubleTap(flower);
	ASSERT_EQ(far->ActionTarget(), flower);
	// The double tap that found nobody is not counted as an order.
	EXPECT_EQ(LevelUtils::Stats().orderCount, 1);
	float before = far->X();
	camp.Run(0.2f);
	// In 0.2 seconds at speed 5, doubled, the dragon covers 2 units. It comes from the right, so
	// its X falls.
	EXPECT_NEAR(before - far->X(), 0.2f * 5 * 2, 0.35f);

	tired->DestroyDrawnObject();
	near->DestroyDrawnObject();
	// Without a timeout the flower can be harvested again at once. The six flowers of another kind
	// are there to tempt the dragon away from it.
	flower->Definition->HarvestTimeoutSeconds = 0;
	for (int i = 0; i < 6; i++)
		Journey::Put("Dreamflower_4");
	Game::CampAutonomyOn = true;
	for (int harvest = 0; harvest < 4; harvest++) {
		// Waits for the end of one harvest before the start of the next, or a single long harvest
		// would be counted four times.
		ASSERT_TRUE(camp.Wait([&] { return far->MonsterState != State::Harvest; }));
		ASSERT_TRUE(camp.Wait([&] { return far->MonsterState == State::Harvest; }));
		EXPECT_EQ(far->ActionTarget(), flower);
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(Orders, TheFastestFreeBuilderIsPreferredAndAllCanBeCalledOff) {
	EmptyCamp camp;
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_3");
	Ref<Monster> slow = Hatch(), older = Hatch("Dragon_Rock_1_Root"), newer = Hatch("Dragon_Rock_2_Root");
	// The fastest stands first, whatever the order of hatching.
	EXPECT_THAT(Monster::BestBuilders, ElementsAre(newer, older, slow));
	// One dragon now harvests and another carries a stone, which leaves the slowest as the only
	// idle one.
	newer->DroppedOnPotentialActionObject(flower, true);
	older->CarryAndDrop(DrawnObject::Create("River_Stone_1"));
	EXPECT_EQ(Monster::GetMostEligibleBuilder(), slow);

	slow->DestroyDrawnObject();
	// Asking has an effect: with no idle dragon left, the harvester is called off to build, and so
	// the flower has no user any more. The carrier is passed over.
	EXPECT_EQ(Monster::GetMostEligibleBuilder(), newer);
	EXPECT_FALSE(flower->HasUsers());
	newer->DroppedOnPotentialActionObject(flower, true);
	Monster::Save_TryForceAllMonstersToIdle();
	EXPECT_EQ(newer->MonsterState, State::Idle);
	EXPECT_EQ(older->MonsterState, State::DropItem) << "no load is forced down";
}

// Putting an object at rest takes back its turn as well.
TEST(Orders, ADragonNeverFliesBackwards) {
	EmptyCamp camp;
	Ref<DrawnObject> flower = PutAtRest("Dreamflower_3");
	Ref<Monster> dragon = HatchBeside(flower, HATCHLING, -8);
	// The unturned picture looks to the left. A half turn about the upright axis sends its x axis
	// to the negative side, and that means facing right.
	auto facesRight = [&] { return (dragon->Object()->LocalRotation() * engine::Vec3(1, 0, 0)).x < 0; };
	// Above 0.999 the dragon leans by less than about three degrees.
	auto isUpright = [&] { return (dragon->Object()->LocalRotation() * engine::Vec3(0, 1, 0)).y > 0.999f; };
	dragon->DroppedOnPotentialActionObject(flower, true);
	camp.Run(0.3f);
	EXPECT_TRUE(facesRight());
	// Wipes out the turn in mid-flight. The flower is to the right, so the dragon has to turn
	// towards it again by itself.
	dragon->RestoreLocalPositionScaleRotation();
	camp.Run(0.3f);
	EXPECT_TRUE(facesRight());

	ASSERT_TRUE(WaitUntilAtWork(dragon, State::Harvest));
	// Here the wait is meant to run out: during 2.2 seconds of work the dragon must not once look
	// left.
	EXPECT_FALSE(camp.Wait([&] { return !facesRight(); }, 2.2f));
	dragon->SetToIdleIfInterruptible(false);
	camp.Run(1);
	EXPECT_TRUE(facesRight() && isUpright());
}

TEST(Monuments, EachActionAddsTheDragonsLevelAndWorkAloneLeadsToTheLast) {
	EmptyCamp camp;
	Ref<DrawnObject> monument = PutAtRest("Monument_2");
	Ref<Monster> dragon = HatchBeside(monument, "Dragon_Crimson_3_Root");
	TapThing(monument);
	camp.Run(1);
	TakePicture("monument-question");
	EXPECT_THAT(TextOnScreen(), HasSubstr("Send All Dragons?"));
	Tap("Green");
	ASSERT_TRUE(WaitUntilAtWork(dragon, State::WorkOn));
	// Short frames of 1/120 second pin down the end of the work: it is still going on after 3.9
	// seconds and over after 4.2.
	camp.Run(3.9f, 1 / 120.0f);
	TakePicture("monument");
	EXPECT_EQ(dragon->MonsterState, State::WorkOn);
	EXPECT_TRUE(monument->HasProgressMeter());
	EXPECT_FALSE(IsShown("SpeedUp"));
	camp.Run(0.3f, 1 / 120.0f);
	EXPECT_EQ(dragon->MonsterState, State::Idle);
	EXPECT_EQ(dragon->m_workCapacityLeft, 0);
	EXPECT_NEAR(monument->WorkableComponent->WorkProgress, 24.2f, 0.25f);
	EXPECT_FALSE(monument->HasProgressMeter());
	Monster::SendAllAvailableToWorkOn(monument);
	EXPECT_THAT(RisingWords(), Contains(Script::Info_NoDragonsAvailable()));
	// Free will is needed for a moment, so that the tired dragon goes home. It is off again before
	// all are woken, and the orders below stay the only ones.
	Game::CampAutonomyOn = true;
	ASSERT_TRUE(camp.Wait([&] { return bool(dragon->HomeCurrentlyInside); }));
	Game::CampAutonomyOn = false;
	Component_MonsterHome::AwakeAllDragons();
	camp.Run(2);

	monument->DestroyDrawnObject();
	PutAtRest("Monument_1");
	Hatch("Dragon_Moon_4_Root");
	// Only Monument_1 is put down. The other two must come out of the work on the one before,
	// since at(0) throws if there is none.
	for (std::string kind : {"Monument_1", "Monument_2", "Monument_3"}) {
		// Refills both dragons before each monument, so that neither runs out of work and both are
		// counted below.
		for (Ref<Monster> worker : Monster::Monsters)
			worker->RefreshWorkCapacity(50);
		Monster::SendAllAvailableToWorkOn(ThingsOf(kind).at(0));
		EXPECT_EQ(Monster::CountNumInState(State::WorkOn), 2);
		ASSERT_TRUE(camp.Wait([&] { return ThingsOf(kind).empty(); }));
		camp.Run(1);
	}
	EXPECT_THAT(ThingsOf("Monument_4"), SizeIs(1));
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

} // namespace
