// Draws, with the generator's own values given.

#include "FoundationTest.h"

#include "foundation/collections/WeightedCollections.h"
#include "foundation/values/Chance.h"
#include "foundation/values/Ranges.h"

#include <random>

using engine::Random::SetNextDraws;
using testing::ElementsAre;

namespace {

// The greatest draw becomes 1 as a float.
constexpr double ALMOST_1 = 1 - 0x1p-53;

using ChanceTest = FoundationTest;

TEST_F(ChanceTest, WholeNumbersStayInTheirRange) {
	// A draw of 0.21 from -2 to 2 fits -2 + 0.21 * 5 = -0.95, which becomes 0 once the fraction is
	// dropped. From 0 to 1, a draw of exactly 0.5 still counts as 0.
	struct {
		int min, max;
		double draw;
		int expected;
	} cases[] = {{3, 3, ALMOST_1, 3},
				 {0, 1, 0, 0},
				 {0, 1, 0.5, 0},
				 {0, 1, 0.51, 1},
				 {0, 1, ALMOST_1, 1},
				 // Around 0 the fraction is dropped from both sides.
				 {-2, 2, 0, -2},
				 {-2, 2, 0.01, -1},
				 {-2, 2, 0.21, 0},
				 {-2, 2, 0.59, 0},
				 {-2, 2, 0.61, 1},
				 {-2, 2, ALMOST_1, 2},
				 {INT32_MIN, INT32_MAX, 0, INT32_MIN}};
	for (auto &c : cases) {
		SetNextDraws({c.draw});
		EXPECT_EQ(Globals::RandomInt(c.min, c.max), c.expected) << c.min << " to " << c.max << " at " << c.draw;
	}
	EXPECT_THAT(Reports(), ElementsAre());

	// With the ends the wrong way round the upper one is returned, and an error is reported.
	EXPECT_EQ(Globals::RandomInt(0, -1), -1);
	SetNextDraws({ALMOST_1});
	EXPECT_EQ(Globals::RandomInt(0, INT32_MAX), INT32_MAX);
	EXPECT_THAT(Reports(), ElementsAre("Error : Error in RandomInt()", "Error : Error in RandomInt()"));
}

TEST_F(ChanceTest, TiesSucceed) {
	// One draw for each of the six calls below, in their order. A chance of 0 succeeds only
	// because its draw is exactly 0.
	SetNextDraws({0.25, 0.25, 0, ALMOST_1, 0.5, 0.51});
	EXPECT_TRUE(Globals::Chance(0.25f));
	EXPECT_FALSE(Globals::Chance(0.24f));
	EXPECT_TRUE(Globals::Chance(0));
	EXPECT_TRUE(Globals::Chance(1));
	EXPECT_FALSE(Globals::CoinFlip());
	EXPECT_EQ(Globals::RandomSignFlip(3), 3);
}

TEST_F(ChanceTest, PicksByWeight) {
	ChanceBag<char> bag{{'A', 0.3f}, {'B', 0.5f}, {'C', 0.7f}};
	UberDictionary<std::string, float> weights;
	weights.Add("A", 0.3f);
	weights.Add("B", 0.5f);
	weights.Add("C", 0.7f);
	WeightedList<char> list;
	list.Add('A', 0.3f);
	list.Add('B', 0.5f);
	list.Add('C', 0.7f);
	// The weights add up to 1.5, with borders at 0.3 and 0.8. A roll of 0.3 is still 'A', and 0.31
	// is already 'B'.
	for (auto [roll, expected] :
		 {std::pair(0.0, 'A'), {0.3, 'A'}, {0.31, 'B'}, {0.7999, 'B'}, {0.8001, 'C'}, {1.0, 'C'}, {1.5, 'C'}}) {
		// A tie needs the weight's own value as a float.
		double draw = std::min(double(float(roll) / 1.5f), ALMOST_1);
		// One draw for each of the three collections, which have to agree.
		SetNextDraws({draw, draw, draw});
		EXPECT_EQ(bag.Random(), expected) << roll;
		EXPECT_EQ(list.GetRandomElementWeighted(), expected) << roll;
		EXPECT_EQ(Globals::RandomElementWeighted(weights), std::string(1, expected)) << roll;
	}

	// With nothing to pick from, the result is the type's default value.
	EXPECT_EQ(ChanceBag<std::string>().Random(), "");
	EXPECT_EQ(WeightedList<std::string>().GetRandomElementWeighted(), "");
	EXPECT_EQ(Globals::RandomElementWeighted(UberDictionary<std::string, float>()), "");
	EXPECT_EQ(list[2]->Element, 'C');
	EXPECT_FALSE(list[3]);
	EXPECT_THAT(Reports(), ElementsAre("Error : Trying to access element in WeightedList that is out of bounds."));
}

// Enemies draw their actions until the bag is empty; one draw of none would stop them.
TEST_F(ChanceTest, EveryBagCanBeEmptied) {
	// Both generators have fixed seeds, so a bag that fails is the same one in the next run.
	std::mt19937 random(1);
	engine::Random::SetSeed(1);
	for (int i = 0; i < 10000; i++) {
		ChanceBag<int> bag;
		for (unsigned n = random() % 10 + 1; n > 0; n--)
			bag.Add(int(n), random() % 4 == 0 ? 0 : float(random() % 100000) / float(random() % 1000 + 1));
		while (bag.HasElements()) {
			auto pair = bag.RandomPair();
			// Stops the test at once, because a bag that gives nothing away would keep this loop
			// running forever.
			ASSERT_TRUE(pair) << "bag " << i << " with " << bag.Count() << " left";
			bag.Remove(pair);
		}
	}
}

TEST_F(ChanceTest, ListsAreDrawnFromAndShuffled) {
	std::vector<int> list{1, 2, 3, 4, 5};
	SetNextDraws({0.5});
	// 0.5 * 5 = 2.5 leads to index 2.
	EXPECT_EQ(Globals::RandomElement(list), 3);
	EXPECT_THAT(Globals::RandomizedListCopy(list), testing::UnorderedElementsAre(1, 2, 3, 4, 5));
	// Five elements need four swaps. With draws of 0, the last, fourth, third and second place
	// each change with the first in turn, which gives 2, 3, 4, 5, 1.
	SetNextDraws({0, 0, 0, 0});
	RandomExtensions::Shuffle(list);
	EXPECT_THAT(list, ElementsAre(2, 3, 4, 5, 1));
	// The greatest draw has to lead to the last element and not one past it.
	SetNextDraws({ALMOST_1});
	EXPECT_EQ(Globals::RemoveRandomElement(list), 1);
	EXPECT_EQ(list.size(), 4u);
	EXPECT_EQ(Globals::RandomElement(std::vector<int>()), 0);
}

TEST_F(ChanceTest, NoiseIsAlwaysTheSame) {
	// A fixed value, so that a change of the formula is noticed and not only a result out of
	// range.
	EXPECT_NEAR(Globals::IntegerNoise(0), -0.2818, 0.0001);
	for (int seed : {1, -1, 12345, INT32_MIN, INT32_MAX}) {
		EXPECT_GE(Globals::IntegerNoise(seed), -1);
		EXPECT_LE(Globals::IntegerNoise(seed), 1);
	}
	// On whole numbers there is nothing to blend between neighbours.
	EXPECT_EQ(Globals::CoherentNoise(7), Globals::IntegerNoise(7));
	// Far beyond what an int can hold, the result still has to stay in range.
	EXPECT_LE(std::abs(Globals::CoherentNoise(1e20f)), 1);
}

} // namespace
