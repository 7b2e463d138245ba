// All that a board has must still be there after a long and careless day.
//
// ./test plays a while. Any number of moves, from any seed, by hand:
//
//	LONG_RUN=100000 LONG_RUN_SEED=7 build/test_board --gtest_filter=LongRun.*
#include "board/merge/ChainMatchInfo.h"
#include "board/object/DrawnObject.h"
#include "save/records/SaveData_Level.h"
#include "support/players/Player.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

constexpr int MOVES_ON_A_BOARD = 100;

uint64_t FromEnvironment(const char *name, uint64_t otherwise) {
	const char *text = std::getenv(name);
	return text ? std::strtoull(text, nullptr, 10) : otherwise;
}

// The board after that many moves.
std::string Play(uint64_t seed, int moves) {
	Player player(seed);
	bool isWell = true;
	for (int i = 0; i < moves && isWell; i++)
		isWell = player.Move();
	if (isWell)
		player.Rest();
	EXPECT_EQ(player.Fault(), "") << "seed " << seed;
	return player.Text();
}

} // namespace

TEST(LongRun, NothingIsLost) {
	uint64_t moves = FromEnvironment("LONG_RUN", 2000);
	uint64_t seed = FromEnvironment("LONG_RUN_SEED", 1);
	std::printf("%llu moves from seed %llu\n", static_cast<unsigned long long>(moves),
				static_cast<unsigned long long>(seed));
	for (uint64_t done = 0; done < moves && !HasFailure(); done += MOVES_ON_A_BOARD, seed++) {
		Play(seed, MOVES_ON_A_BOARD);
		EXPECT_TRUE(ChainMatchInfo::ChainMatchInfos.IsEmpty());
		EXPECT_TRUE(DrawnObject::GuidMap.IsEmpty());
	}
}

// Whatever is under way when the player leaves.
TEST(LongRun, ASaveLosesNothing) {
	for (uint64_t seed = 1; seed <= FromEnvironment("LONG_RUN_SAVES", 30) && !HasFailure(); seed++) {
		SCOPED_TRACE(seed);
		std::map<std::string, int> things;
		std::shared_ptr<SaveData_Level> save;
		std::string before;
		{
			Player player(seed);
			for (int i = 0; i < 20; i++)
				player.Move();
			things = player.Things();
			save = player.Save();
			before = player.Text();
		}
		SaveData_Level::CurrentLoadedData = save;
		Player player(seed);
		SaveData_Level::CurrentLoadedData = nullptr;
		EXPECT_EQ(player.Things(), things) << before << player.Text();
		for (int i = 0; i < 5; i++)
			player.Move();
		player.Rest();
		EXPECT_EQ(player.Fault(), "");
	}
}

TEST(LongRun, TheSameSeedIsTheSameDay) {
	EXPECT_EQ(Play(12, 50), Play(12, 50));
}
