// Whatever moment the system kills the game at, the next start finds whole files, and none older than the last save
// that was answered. By hand: KILLS=100000 SEED=7 build/test_save --gtest_filter='Killed*'

#include "Killed.h"
#include "sync/HwSyncManagerSQLite.h"

namespace {

constexpr const char *FILES[] = {"wallet", "Level_7", "Level_7_stats", "Tutorial"};

// A round's files, all with its number and of changing length.
bool SaveRound(int round) {
	HwSaveLoad::SaveObjects files;
	for (const char *file : FILES)
		files.emplace_back(file, std::make_shared<SmallFile>(round, std::string(size_t(round * 7919 % 30'000), 'x')));
	return HwSaveLoad::Save(files, false);
}
// Gives the number of a whole file, 0 where there is none, and -1 where there is data that does
// not load or whose text has the wrong length. Round 4 needs 31676 % 30000 = 1676 characters.
int RoundOf(const char *file) {
	auto note = HwSaveLoad::Load<SmallFile>(file);
	bool isWhole = note && note->text.size() == size_t(note->number * 7919 % 30'000);
	return isWhole ? note->number : HwSaveLoad::HasGameData(file) ? -1 : 0;
}

TEST_F(Killed, TheDatabaseHoldsWholeSaves) {
	int reported = 0, starts = 0;
	for (int i = 0; i < kills; i++) {
		auto life = [this](auto &&tell) {
			StartStore<HwSyncManagerSQLite>()->LoadGameState(nullptr);
			// The four files are saved together, so they must all show one round.
			int round = RoundOf(FILES[0]);
			for (const char *file : FILES)
				if (RoundOf(file) != round || round < 0)
					tell({Message::Broken, RoundOf(file)});
			for (tell({Message::Found, round}); SaveRound(++round);)
				tell({Message::Saved, round});
		};
		for (Message message : RunAndKill(life)) {
			ASSERT_NE(message.kind, Message::Broken) << "kill " << i << ", round " << message.round;
			// The round found may be one above the last one reported, as a kill can fall between a
			// save and its message, but never below it.
			ASSERT_GE(message.round, reported) << "kill " << i;
			reported = message.round;
			starts += message.kind == Message::Found;
		}
	}
	printf("%d starts, %d rounds\n", starts, reported);
	EXPECT_GT(starts, 0);
}

TEST_F(Killed, EachFileOfItsOwnIsWhole) {
	int reported = 0, starts = 0;
	for (int i = 0; i < kills; i++) {
		// Without the database a kill can leave the files at 6, 6, 5, 5. With 5 as the oldest
		// allowed that is sound, and the next round is 7.
		auto life = [oldest = reported](auto &&tell) {
			int latest = 0;
			for (const char *file : FILES) {
				int round = RoundOf(file);
				latest = std::max(latest, round);
				if (round < oldest)
					tell({Message::Broken, round});
			}
			// Tells the oldest round, not the latest: files still at 5 would count as broken next
			// time if 6 had been reported.
			for (tell({Message::Found, oldest}); SaveRound(++latest);)
				tell({Message::Saved, latest});
		};
		for (Message message : RunAndKill(life)) {
			ASSERT_NE(message.kind, Message::Broken) << "kill " << i << ", round " << message.round;
			reported = std::max(reported, message.round);
			starts += message.kind == Message::Found;
		}
	}
	printf("%d starts, %d rounds\n", starts, reported);
	EXPECT_GT(starts, 0);
}

} // namespace
