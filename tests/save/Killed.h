#pragma once

#include "SaveFixture.h"

#include <csignal>
#include <cstdlib>
#include <fcntl.h>
#include <random>
#include <sys/wait.h>
#include <unistd.h>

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
		// Some die while they start, the others later.
		if (random() % 100 >= unsigned(percentThatDieEarly))
			listen();
		usleep(unsigned(random() % 8'000));
		kill(child, SIGKILL);
		int end = 0;
		waitpid(child, &end, 0);
		EXPECT_TRUE(WIFSIGNALED(end) && WTERMSIG(end) == SIGKILL) << "the child ended by itself";
		while (listen()) {
		}
		close(ends[0]);
		return messages;
	}

	int seed = Setting("SEED", 1);
	int kills = Setting("KILLS", 100);
	int percentThatDieEarly = 25;
	std::mt19937 random{unsigned(seed)};
};
