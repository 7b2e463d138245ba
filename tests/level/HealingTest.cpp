// How land comes back to life: by what flowers give, and by bells.

#include "support/Lawn.h"
#include "support/Tapping.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Engine.h"
#include "level/land/Component_FilledWithDeath.h"

#include <gmock/gmock.h>

using engine::Ref;
using testing::FloatNear;
using testing::IsEmpty;
using testing::Pointwise;

namespace {

// The level goes on to MakeDead. Tests that need little light pass 1.
void Kill(std::initializer_list<std::pair<int, int>> squares, int level = 3) {
	for (auto [x, y] : squares)
		Lawn::At(x, y)->MakeDead(level);
}

// A square counts from the moment when it needs nothing more, though its meter still fills.
std::vector<float> TimesOfHealing(float seconds) {
	auto healed = [] {
		// Dead is asked first because only a dead square is then asked for its DeathComponent.
		return size_t(std::ranges::count_if(Board::Instance()->AllCells, [](Ref<Cell> cell) {
			return !cell->Dead() || !cell->DeathComponent()->NeedsMoreHealing();
		}));
	};
	return Lawn::TimesOfGrowth(healed, seconds);
}

// Pointwise also compares the lengths, so a fifth square healed, or a missing one, fails just as a
// wrong time does.
auto FourAt(float seconds) {
	return Pointwise(FloatNear(0.15f), std::vector(4, seconds));
}

} // namespace

TEST(Healing, AFlowerGivesAnOrbWhoseSparkWakesTheLand) {
	Lawn lawn;
	Kill({{8, 3}}, 1);
	TapThing(PutAtRest("Dreamflower_3"));
	lawn.Run(2);
	TapThing(ThingsOf("Life_Orb_1_Root").at(0));
	EXPECT_TRUE(lawn.Wait([] { return Board::Instance()->DeadCells.empty(); }, 15));
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Healing, LightBeyondASquaresNeedWakesAnother) {
	Lawn lawn;
	Kill({{4, 3}, {6, 3}}, 1);
	lawn.Run(1);
	Ref<Component_FilledWithDeath> death = Lawn::At(4, 3)->DeathComponent();
	// The first square gets 100 more than it needs. Nothing else on the lawn gives light, so the
	// second can only wake by what is left over.
	death->HitByLifeParticle(death->m_HP_Target + 100, 1);
	EXPECT_TRUE(lawn.Wait([] { return Board::Instance()->DeadCells.empty(); }, 20));
}

TEST(Healing, ABellOnLivingLandRingsByItselfOrAtATap) {
	Lawn lawn;
	for (bool isTapped : {false, true}) {
		// Four squares touch the bell's sides and the fifth touches only its corner. That one must
		// still be dead at the end, and stays so into the second round.
		Kill({{3, 3}, {5, 3}, {4, 2}, {4, 4}, {5, 4}});
		lawn.Run(2);
		Ref<DrawnObject> bell = Lawn::PutAt("Dew_Bell_1", 4, 3);
		if (isTapped) {
			lawn.Run(1);
			TapThing(bell);
		}
		// A tap rings the bell at once, while one left alone waits some ten seconds first.
		EXPECT_THAT(TimesOfHealing(15), FourAt(isTapped ? 0.75f : 10.8f));
		EXPECT_FALSE(bell);
		EXPECT_THAT(Board::Instance()->DeadCells, testing::ElementsAre(Lawn::At(5, 4)));
	}
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Healing, BellsOnDeadLandWakeEachOther) {
	Lawn lawn;
	std::vector bells = {Lawn::PutAt("Dew_Bell_1", 2, 3), Lawn::PutAt("Dew_Bell_1", 3, 3),
						 Lawn::PutAt("Dew_Bell_2", 5, 3)};
	// The bells are set down while the land still lives, and then it dies under them. Half a
	// minute without a healing shows that they don't ring in their sleep.
	Kill({{1, 3}, {2, 3}, {3, 3}, {4, 3}, {5, 3}, {6, 3}, {7, 3}});
	EXPECT_THAT(TimesOfHealing(30), IsEmpty());
	TakePicture("sleeping-bells");

	Lawn::At(1, 3)->TryInstantHeal();
	lawn.Run(1);
	EXPECT_FALSE(Lawn::At(3, 3)->Dead());
	EXPECT_TRUE(Lawn::At(4, 3)->Dead());
	// The third is quick: it needs no ten seconds of its own.
	lawn.Run(18);
	// The bell at 5 reaches 4 and 6, so 7 is beyond the last of the row.
	EXPECT_THAT(Board::Instance()->DeadCells, testing::ElementsAre(Lawn::At(7, 3)));
	for (Ref<DrawnObject> bell : bells)
		EXPECT_FALSE(bell);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

TEST(Healing, ARowOfBellsRingsOnAfterARestartInTheMomentOfAPeal) {
	Live([] {
		Lawn lawn;
		Ref<DrawnObject> first = Lawn::PutAt("Dew_Bell_1", 2, 3);
		Lawn::PutAt("Dew_Bell_1", 3, 3);
		Lawn::PutAt("Dew_Bell_1", 5, 3);
		Kill({{3, 3}, {4, 3}, {5, 3}, {6, 3}, {7, 3}});
		// The stop must fall between the bell's ringing and its end, so that the next life begins
		// with a peal half done.
		ASSERT_TRUE(lawn.Wait([&] { return first->IsDying(); }));
		engine::Engine::Pause(true);
	});
	Journey journey;
	journey.Run(30);
	EXPECT_THAT(ThingsOf("Dew_Bell_1"), IsEmpty());
	EXPECT_THAT(Board::Instance()->DeadCells, testing::ElementsAre(Lawn::At(7, 3)));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Healing, ASparkInFlightArrivesAfterARestart) {
	Live([] {
		Lawn lawn;
		Kill({{8, 3}}, 1);
		TapThing(PutAtRest("Life_Orb_1_Root"));
		// Makes sure that the spark is still on its way. Had it landed, the restart would prove
		// nothing.
		ASSERT_TRUE(Lawn::At(8, 3)->DeathComponent()->NeedsMoreHealing());
		engine::Engine::Pause(true);
	});
	Journey journey;
	EXPECT_TRUE(journey.Wait([] { return Board::Instance()->DeadCells.empty(); }, 15));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Healing, ThePictureOfABellOrAShrineDoesNothing) {
	Lawn lawn;
	Kill({{3, 3}});
	for (const char *kind : {"Dew_Bell_1", "Quiet_Shrine_1", "Puffball_2", "Puffball_3", "Building_Site_1x1"})
		DrawnObject::CreateIcon_ForInWorld(kind)->SetRootPosition(Lawn::At(4, 3)->Center());
	// Eighty seconds is far longer than the ten or so that a real bell waits beside a dead square.
	EXPECT_THAT(TimesOfHealing(80), IsEmpty());
	// Pictures must not be saved either, or they would come back as things.
	EXPECT_THAT(DrawnObject::GetSaveList(), IsEmpty());
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}
