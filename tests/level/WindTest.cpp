// What the wind brings.

#include "support/Lawn.h"
#include "support/Tapping.h"

#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "level/Component_WindCarried.h"

#include <gmock/gmock.h>

#include <numeric>
#include <unordered_set>

using engine::Ref;
using testing::AllOf;
using testing::Each;
using testing::FloatNear;
using testing::Ge;
using testing::Gt;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Le;
using testing::Lt;
using testing::Not;
using testing::Pointwise;
using testing::SizeIs;

namespace {

// Its waves have two seeds, 3 seconds apart, and 20 seconds lie between the waves.
constexpr const char *WINDY_LEVEL = "Level_Isles_2";

// The set keeps a seed once it was seen, so the count handed to TimesOfGrowth can't fall when a
// seed is caught or drifts away. A plain count of the present seeds would miss one that comes just
// as another goes.
std::vector<float> TimesOfSeeds(float seconds) {
	std::unordered_set<Ref<DrawnObject>> seen;
	auto seeds = [&] {
		for (Ref<DrawnObject> seed : ThingsOf("Drift_Seed"))
			seen.insert(seed);
		return seen.size();
	};
	return Lawn::TimesOfGrowth(seeds, seconds);
}

} // namespace

TEST(Wind, ComesInWaves) {
	Journey journey({.place = WINDY_LEVEL, .tips = false});
	// The second wave starts 20 seconds after the last seed of the first: 6 + 20 = 26, and its
	// second seed follows at 29.
	EXPECT_THAT(TimesOfSeeds(40), Pointwise(FloatNear(0.3f), {3.0f, 6.0f, 26.0f, 29.0f}));
	EXPECT_THAT(Journey::Record(), Not(HasSubstr("Drift_Seed")));
}

TEST(Wind, CarriesInFromTheLeftWhatIsCaughtOrDriftsOutToSea) {
	Journey journey({.place = WINDY_LEVEL, .tips = false});
	ASSERT_TRUE(journey.Wait([] { return !ThingsOf("Drift_Seed").empty(); }));
	Ref<DrawnObject> first = ThingsOf("Drift_Seed").at(0);
	EXPECT_LT(OnScreen(first->Object()).x, 0);
	EXPECT_THAT(OnScreen(first->Object()).y, AllOf(Gt(150), Lt(540)));

	ASSERT_TRUE(journey.Wait([&] { return OnScreen(first->Object()).x > 500; }));
	TakePicture("wind");
	Ref<DrawnObject> second = ThingsOf("Drift_Seed").at(1);
	TapAt(OnScreen(first->Object()) + engine::Vec2(0, 60));
	journey.Run(2);
	EXPECT_FALSE(first);
	EXPECT_THAT(ThingsOf("Wild_Seed"), SizeIs(1));
	// The second seed is left alone until its object is gone. The wild seeds must still number
	// one, since only a caught seed leaves something behind.
	EXPECT_TRUE(journey.Wait([&] { return !second; }));
	EXPECT_THAT(ThingsOf("Wild_Seed"), SizeIs(1));
	EXPECT_THAT(journey.Reports(), IsEmpty());
}

TEST(Wind, LetsGoOfWhatIsPutOnTheLand) {
	Lawn lawn;
	Ref<DrawnObject> key = DrawnObject::Create("Brass_Latchkey");
	key->Object()->Add<Component_WindCarried>()->Init(1);
	ASSERT_TRUE(lawn.Wait([&] { return OnScreen(key->Object()).x > 300; }));
	DragFromTo(OnScreen(key->Object()) + engine::Vec2(0, 30), OnScreen(Lawn::At(4, 3)->Object()) + engine::Vec2(0, 30));
	// Had the wind kept its hold on the key, these thirty seconds would move it off the centre of
	// its cell.
	lawn.Run(30);
	ASSERT_TRUE(key && key->m_metaCell);
	EXPECT_EQ(key->Position2D(), key->m_metaCell.Center);
	EXPECT_THAT(lawn.Reports(), IsEmpty());
}

// The camp's waves have one seed, and minutes lie between them.
TEST(Wind, BlowsMoreOftenInACampWhoseDragonsAllSleep) {
	Journey journey({.place = "Level_Home", .tips = false});
	DrawnObject::CheatDragonPowerTo(1);
	ASSERT_TRUE(Monster::AllMonstersAlseep());
	std::vector<float> pauses = TimesOfSeeds(500);
	// Turns the times into pauses in place. The first entry stays as it is, the wait for the first
	// seed: 50, 110, 200 becomes 50, 60, 90.
	std::adjacent_difference(pauses.begin(), pauses.end(), pauses.begin());
	// The two bounds fit together: four pauses of 120.5 seconds make 482, so at least four seeds
	// must come within the 500.
	EXPECT_THAT(pauses, AllOf(SizeIs(Ge(4u)), Each(AllOf(Ge(6), Le(120.5f)))));
}
