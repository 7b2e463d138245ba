// What dragons do by themselves: they harvest, carry, build and tire.

#include "app/Game.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootTable.h"
#include "board/meters/Component_ProgressMeter.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Slider.h"
#include "foundation/text/ScriptLocalization.h"
#include "support/Dragons.h"
#include "support/Lawn.h"
#include "support/Tapping.h"
#include "world/camera/CameraManager.h"

#include <gmock/gmock.h>

using engine::Ref;
using State = MonsterStateID;
using testing::Ge;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

constexpr const char *FLOWER = "Dreamflower_3";
constexpr const char *CROP = "Life_Orb_1_Root";

// Measures on the engine's clock, so the result is game time, not the time the test takes to run.
// If the wait fails, that is noted as a failed expectation and the elapsed time is still returned.
// The difference is taken in double and only then made a float, so a late clock costs no
// precision.
float SecondsUntil(const std::function<bool()> &happened) {
	double begin = engine::Clock::Now();
	EXPECT_TRUE(Journey::Wait(happened));
	return float(engine::Clock::Now() - begin);
}

Ref<DrawnObject> PutSite(int seconds) {
	BuildMenu_ItemDefinition item;
	item.ObjectDef = MatchObjectDefinition::TryGetDef("Old_Pillar");
	item.BuildTime_Seconds = seconds;
	Ref<DrawnObject> site = Journey::Put("Building_Site_1x1");
	site->Constructible->Init(&item);
	Journey::Run(1);
	return site;
}

Ref<Monster> Carrier(const std::string &load) {
	Ref<Monster> dragon = Hatch();
	dragon->CarryAndDrop(DrawnObject::Create(load));
	return dragon;
}

// Fills living squares with pillars until only that many are left empty. The list of empty squares
// is read afresh on each turn, so the loop relies on a new pillar taking its square out of that
// list at once; otherwise it would not end.
void FillBoard(size_t leave = 0) {
	while (Board::Instance()->EmptyLivingCells.size() > leave)
		MatchObjectDefinition::TryGetDef("Old_Pillar")
			->CreateInMetaCell(MetaCell(Board::Instance()->EmptyLivingCells.back()->m_xIndex,
										Board::Instance()->EmptyLivingCells.back()->m_yIndex, 1, 1));
	Journey::Run(Journey::FRAME);
}

TEST(DragonWork, AHarvestTakesItsTimeAndAnActionAndTheCropGoesToItsLike) {
	EmptyCamp camp;
	MatchObjectDefinition::TryGetDef(FLOWER)->HarvestSeconds = 6;
	Ref<DrawnObject> flower = PutAtRest(FLOWER), like = PutAtRest(CROP);
	Ref<Monster> dragon = Hatch();
	// Six seconds at 1.5 times the speed are four. After two of them the bar must stand at one
	// half, and two more must pass before the dragon holds the crop. Both values are set before
	// the harvest begins.
	dragon->MonsterDef()->HarvestSpeedMultiplier = 1.5f;
	ASSERT_TRUE(WaitUntilAtWork(dragon, State::Harvest));
	CameraManager::Instance->CenterOn(dragon);
	camp.Run(2);
	TakePicture("harvest");
	EXPECT_NEAR(dragon->GetProgressBar()->ProgressBarSlider->Value(), 0.5f, 0.02f);
	EXPECT_NEAR(SecondsUntil([&] { return bool(dragon->m_carryObject); }), 2, 0.1f);
	// The camp's first hatchling starts with 11 actions, so one harvest has cost exactly one.
	EXPECT_EQ(dragon->m_workCapacityLeft, 10);
	EXPECT_FALSE(flower->HasUsers());

	// Taken while the dragon still holds it, for once the load is dropped the dragon no longer
	// leads to it.
	Ref<DrawnObject> crop = dragon->m_carryObject;
	camp.Run(0.45f);
	TakePicture("carry");
	ASSERT_TRUE(camp.Wait([&] { return dragon->MonsterState == State::Idle; }));
	EXPECT_LT((crop->m_metaCell.Center - like->m_metaCell.Center).Length(), 1.3f);
	EXPECT_FALSE(dragon->HasProgressMeter());
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DragonWork, InALevelItSpendsNothingAndAnEmptyHarvestLeavesItIdle) {
	Journey journey({.place = "Level_Start_2", .tips = false});
	ClearBoard();
	Ref<DrawnObject> flower = PutAtRest(FLOWER);
	Ref<Monster> dragon = Hatch();
	ASSERT_TRUE(journey.Wait([&] { return bool(dragon->m_carryObject); }));
	// Three is a hatchling's plain number of actions: in a level it gets nothing extra for being
	// the first, and the harvest has cost it nothing.
	EXPECT_EQ(dragon->m_workCapacityLeft, 3);

	journey.Enter("Level_Home");
	ClearBoard();
	flower = PutAtRest(FLOWER);
	// Without a default drop the harvest runs its full course but yields nothing to carry.
	flower->Definition->HarvestLoot()->m_defaultDrop = {};
	dragon = Hatch();
	ASSERT_TRUE(WaitUntilAtWork(dragon, State::Harvest));
	// Waits for the end of the harvest rather than for idleness, so the next check would notice a
	// dragon that goes on to some other state with empty claws.
	ASSERT_TRUE(journey.Wait([&] { return dragon->MonsterState != State::Harvest; }));
	EXPECT_EQ(dragon->MonsterState, State::Idle);
	// It began with 11, so a harvest without any yield still costs its action.
	EXPECT_EQ(dragon->m_workCapacityLeft, 10);
	EXPECT_FALSE(flower->HasUsers());
}

TEST(DragonWork, ABuilderHalvesTheTimeForOneAction) {
	EmptyCamp camp;
	Ref<DrawnObject> site = PutSite(30);
	Ref<Monster> builder = Hatch("Dragon_Rock_2_Root");
	ASSERT_TRUE(WaitUntilAtWork(builder, State::Build, 20)) << "a builder always looks for a site";
	CameraManager::Instance->CenterOn(builder);
	camp.Run(5);
	TakePicture("build");
	// Alone the site would need 30 seconds. Five seconds of work at double speed have done 10 of
	// them, and the other 20 take 10 more.
	EXPECT_NEAR(SecondsUntil([&] { return !site; }), 10, 0.2f);
	EXPECT_EQ(builder->m_workCapacityLeft, 4);
	camp.Run(1);
	// Compared exactly, not nearly: whatever shift the drawn dragon gets from building must be
	// taken back in full once the work is over.
	EXPECT_EQ(builder->DrawnObjectPosition2D(), builder->Position2D() + builder->m_originalPosition.XY());
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DragonWork, OnlySoManyHarvestAtOnce) {
	EmptyCamp camp;
	for (int i = 0; i < 9; i++)
		Journey::Put(FLOWER);
	// The condition is false on purpose, so the wait lasts its full 25 seconds and serves only to
	// look at the count again and again. Dragons in DropItem are counted with the harvesters, so
	// those two states share one limit.
	auto most = [] {
		int busiest = 0;
		Journey::Wait(
			[&] {
				busiest = std::max(busiest, Monster::CountNumInState(State::Harvest) +
												Monster::CountNumInState(State::DropItem));
				return false;
			},
			25);
		return busiest;
	};
	Hatch(), Hatch();
	EXPECT_EQ(most(), 1) << "the camp's power is exactly 2";
	for (int i = 0; i < 7; i++)
		Hatch();
	// Nine dragons stand among nine flowers, so it is the limit, not a lack of flowers or claws,
	// that stops at five.
	EXPECT_EQ(most(), 5);
}

TEST(DragonWork, WorkEndsWhenItsTargetIsHeldOrGoneAndLeavesNothingReserved) {
	EmptyCamp camp;
	Ref<Monster> dragon = Hatch("Dragon_Rock_4_Root");
	for (State work : {State::Harvest, State::Build, State::Attack}) {
		// Makes a new target and gets the dragon to work on it. The dragon is made idle first, as
		// it may have found something else to do in the meantime. The 300 seconds of building and
		// the 5000 HP keep the target from being finished or killed before the checks are done.
		auto begin = [&] {
			Ref<DrawnObject> target =
				work == State::Build ? PutSite(300) : PutAtRest(work == State::Harvest ? FLOWER : "Cracked_Boulder");
			target->HP = 5000;
			dragon->SetToIdleIfInterruptible(true);
			dragon->DroppedOnPotentialActionObject(target, true);
			EXPECT_TRUE(WaitUntilAtWork(dragon, work));
			CameraManager::Instance->CenterOn(target);
			camp.Run(0.1f);
			TakePicture("at-" + engine::ToText(work));
			return target;
		};
		Ref<DrawnObject> target = begin();
		// Picking the target up is tried for harvest and building only; for an attack just the
		// loss of the target is checked.
		if (work != State::Attack) {
			target->Select();
			camp.Run(0.1f);
			EXPECT_EQ(dragon->MonsterState, State::Idle);
			EXPECT_FALSE(target->HasUsers());
			target->Deselect();
			// Sent out again so that the dragon is bound to the target when it is destroyed. There
			// is no wait here, so it may still be on its way.
			dragon->DroppedOnPotentialActionObject(target, true);
		}
		target->DestroyDrawnObject();
		camp.Run(0.1f);
		EXPECT_EQ(dragon->MonsterState, State::Idle);

		target = begin();
		dragon->DestroyDrawnObject();
		// No frame has run since the dragon was destroyed, so its claims must be given up within
		// that very call and not at some later update.
		EXPECT_FALSE(target->HasUsers());
		EXPECT_EQ(target->m_numDragonAttackers, 0);
		dragon = Hatch("Dragon_Rock_4_Root");
		// One that is stopped on its way was never counted.
		dragon->DroppedOnPotentialActionObject(target, true);
		EXPECT_TRUE(dragon->SetToIdleIfInterruptible(false));
		// No frame runs between the order and the stop. Taking one off without regard to whether
		// this dragon was ever counted would give -1 here.
		EXPECT_EQ(target->m_numDragonAttackers, 0);
		target->DestroyDrawnObject();
	}
	EXPECT_THAT(camp.Reports(), IsEmpty());
}

TEST(DragonWork, OnAFullBoardItComplainsAndNoLoadIsLost) {
	Lawn lawn;
	PutAtRest("Green_Tree_3");
	Ref<Monster> large = Carrier("Green_Tree_5"), small = Carrier("River_Stone_1");
	// Both idle timers are put far off so that the loads stay in the claws while the squares are
	// being filled. The small dragon's is set back to 0 when it is to act.
	large->m_idleTimer.TimeTravelTo(100);
	small->m_idleTimer.TimeTravelTo(100);
	// Squares are left, but not four together.
	for (Ref<Cell> cell : std::vector(Board::Instance()->EmptyLivingCells))
		if (cell->m_xIndex % 2 == 0)
			Lawn::PutAt("Old_Pillar", cell->m_xIndex, cell->m_yIndex);
	lawn.Run(0.1f);
	// With the even columns filled, no two free columns touch, so there is no block of two by two
	// for the large tree. Its load must turn into a loot orb instead of vanishing with the dragon.
	large->DestroyDrawnObject();
	lawn.Run(1);
	EXPECT_THAT(DrawnObject::CategoryObjects[CategoryID::LootOrbs], SizeIs(1));

	FillBoard(1);
	small->m_idleTimer.TimeTravelTo(0);
	Hatch();
	EXPECT_TRUE(
		lawn.Wait([] { return std::ranges::count(RisingWords(), ScriptLocalization::Script::Info_NeedMoreSpace()); }));
	lawn.Run(20);
	EXPECT_TRUE(small->m_carryObject) << "it waits for room";
	small->DestroyDrawnObject();
	lawn.Run(1);
	// The orb of the large load still lies there, so the small one's makes two.
	EXPECT_THAT(DrawnObject::CategoryObjects[CategoryID::LootOrbs], SizeIs(2));
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(DragonWork, ACarrierComesBackFromAKillWithItsLoadNameAndActions) {
	Live([] {
		EmptyCamp camp;
		Ref<Monster> dragon = Carrier("Dreamflower_4");
		// The quotation marks are part of the name. A save is JSON, so they must be escaped on the
		// way out and restored on the way in.
		dragon->FirstName = "\"Pip\"";
		dragon->m_workCapacityLeft = 7;
		dragon->SetLabel(dragon->FirstName);
		// This one has not had its first frame yet.
		DrawnObject::Create("Dragon_Moon_1_Root");
		// Nothing runs between the second dragon's birth and the pause, so it can come back only
		// if it is saved just as it is, without a first update.
		engine::Engine::Pause(true);
	});
	Journey journey;
	ASSERT_THAT(Monster::Monsters, SizeIs(2));
	Ref<Monster> dragon = Monster::Monsters.front();
	EXPECT_EQ(dragon->FirstName, "\"Pip\"");
	EXPECT_FALSE(dragon->HasLabel());
	// Seven are what the first dragon had left, and the other twelve belong to the second, which
	// has done no work.
	EXPECT_EQ(Monster::GetTotalRemainingWorkCapacity(), 7 + 6 + 6);
	ASSERT_TRUE(journey.Wait([&] { return !dragon->m_carryObject; }));
	journey.Run(2);
	ASSERT_THAT(ThingsOf("Dreamflower_4"), SizeIs(Ge(1)));
	// Dead things may still be listed among the flowers, so only living ones are counted. There
	// must be exactly one: the load is neither lost nor doubled by the return.
	auto lives = [](Ref<DrawnObject> flower) { return !flower->Dead(); };
	std::vector<Ref<DrawnObject>> flowers = ThingsOf("Dreamflower_4");
	ASSERT_EQ(std::ranges::count_if(flowers, lives), 1);
	Ref<DrawnObject> flower = *std::ranges::find_if(flowers, lives);
	EXPECT_TRUE(flower->m_metaCell);
	// The flower was saved as a load and must end as a full thing on the board: on a square, at
	// its normal size and with its taps.
	EXPECT_NEAR(flower->Object()->LocalScale().y, 1, 0.1f);
	EXPECT_EQ(flower->m_tapsLeft, 3);
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(DragonWork, WithoutAutonomyInTheCampItWaitsForOrders) {
	EmptyCamp camp;
	Game::CampAutonomyOn = false;
	PutAtRest(FLOWER);
	Ref<Monster> dragon = Hatch();
	// The wait is expected to run out: for 20 seconds the dragon stays idle although a flower is
	// there to harvest.
	EXPECT_FALSE(camp.Wait([&] { return dragon->MonsterState != State::Idle; }, 20));
	camp.Enter("Level_Start_2");
	dragon = Hatch();
	// The switch is still off, yet it holds for the camp alone, so in a level the dragon finds
	// work by itself.
	EXPECT_TRUE(camp.Wait([&] { return dragon->MonsterState != State::Idle; }, 20));
}

} // namespace
