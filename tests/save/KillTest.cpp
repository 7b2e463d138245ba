// Whatever moment the system kills the game at, the next start finds whole files, and none older than the last save that
// was answered. By hand: KILLS=100000 SEED=7 build/test_save --gtest_filter='Killed*'

#include "SaveFixture.h"
#include "sync/HwSyncManagerSQLite.h"

#include <fcntl.h>
#include <csignal>
#include <cstdlib>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

namespace {

constexpr const char *FILES[] = {"wallet", "Level_7", "Level_7_stats", "Tutorial"};

// What a child tells its parent.
struct Message {
	enum Kind : int { Found, Broken, Saved } kind;
	int round;
};

class Killed : public SyncFixture {
protected:
	// A kill leaves what the system holds for the disk, so a disk in memory shows the same, and faster.
	Killed() : SyncFixture(access("/dev/shm", W_OK) == 0 ? "/dev/shm/" : testing::TempDir()) {
		printf("seed %d, %d kills\n", seed, kills);
	}

	static int Setting(const char *name, int otherwise) {
		const char *text = getenv(name);
		return text ? atoi(text) : otherwise;
	}

	// Runs the child, kills it at some moment, and gives what it said.
	template <class Life>
	std::vector<Message> RunAndKill(Life &&life) {
		int ends[2];
		if (pipe(ends) != 0)
			throw std::runtime_error("no pipe");
		pid_t child = fork();
		if (child == 0) {
			dup2(open("/dev/null", O_WRONLY), STDERR_FILENO);
			life([&](Message message) { (void)!write(ends[1], &message, sizeof message); });
			_exit(0);
		}
		close(ends[1]);
		std::vector<Message> messages;
		auto listen = [&] {
			Message message;
			bool heard = read(ends[0], &message, sizeof message) == sizeof message;
			if (heard)
				messages.push_back(message);
			return heard;
		};
		// One in four dies while it starts, the others while they save.
		if (random() % 4 != 0)
			listen();
		usleep(unsigned(random() % 5'000));
		kill(child, SIGKILL);
		int end = 0;
		waitpid(child, &end, 0);
		EXPECT_TRUE(WIFSIGNALED(end)) << "the child ended by itself";
		while (listen()) {
		}
		close(ends[0]);
		return messages;
	}

	// A round's files, all with its number and of changing length.
	static bool SaveRound(int round) {
		HwSaveLoad::SaveObjects files;
		for (const char *file : FILES)
			files.emplace_back(file, std::make_shared<Note>(round, std::string(size_t(round * 7919 % 30'000), 'x')));
		return HwSaveLoad::Save(files, false);
	}
	static int RoundOf(const char *file) {
		auto note = HwSaveLoad::Load<Note>(file);
		bool isWhole = note && note->text.size() == size_t(note->number * 7919 % 30'000);
		return isWhole ? note->number : HwSaveLoad::HasGameData(file) ? -1 : 0;
	}

	int seed = Setting("SEED", 1);
	int kills = Setting("KILLS", 150);
	std::mt19937 random{unsigned(seed)};
};

TEST_F(Killed, TheDatabaseHoldsWholeSaves) {
	int reported = 0, starts = 0;
	for (int i = 0; i < kills; i++) {
		auto life = [this](auto &&tell) {
			StartStore<HwSyncManagerSQLite>()->LoadGameState(nullptr);
			int round = RoundOf(FILES[0]);
			for (const char *file : FILES)
				if (RoundOf(file) != round || round < 0)
					tell({Message::Broken, RoundOf(file)});
			for (tell({Message::Found, round}); SaveRound(++round);)
				tell({Message::Saved, round});
		};
		for (Message message : RunAndKill(life)) {
			ASSERT_NE(message.kind, Message::Broken) << "kill " << i << ", round " << message.round;
			ASSERT_GE(message.round, reported) << "kill " << i;
			reported = message.round;
			starts += message.kind == Message::Found;
		}
	}
	printf("%d starts, %d rounds\n", starts, reported);
	EXPECT_GT(starts, 0);
}

TEST_F(Killed, EachFileOfItsOwnIsWhole) {
	std::map<int, int> reported;
	int starts = 0;
	for (int i = 0; i < kills; i++) {
		int oldest = reported[0];
		auto life = [oldest](auto &&tell) {
			int latest = 0;
			for (const char *file : FILES) {
				int round = RoundOf(file);
				latest = std::max(latest, round);
				if (round < oldest)
					tell({Message::Broken, round});
			}
			for (tell({Message::Found, oldest}); SaveRound(++latest);)
				tell({Message::Saved, latest});
		};
		for (Message message : RunAndKill(life)) {
			ASSERT_NE(message.kind, Message::Broken) << "kill " << i << ", round " << message.round;
			reported[0] = std::max(reported[0], message.round);
			starts += message.kind == Message::Found;
		}
	}
	printf("%d starts, %d rounds\n", starts, reported[0]);
	EXPECT_GT(starts, 0);
}

} // namespace
