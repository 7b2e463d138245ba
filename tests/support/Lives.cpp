/*
 * Runs a piece of a test in a forked process and brings back its words and its clock. Both
 * processes share a temporary file: the child writes its text there, then the moment of its end,
 * and the parent reads it after the child's death. Death by SIGKILL is the sign of success; any
 * other end makes the parent throw.
 */
#include "support/Lives.h"

#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "framework/ServiceLocator.h"
#include "platform/local/LocalState.h"

#include <gtest/gtest.h>

#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <stdexcept>

namespace {

// In a life: where its words go, with its last moment at their end. A file, for a pipe would fill up.
std::FILE *s_words = nullptr;
// Set in the parent, so each later fork hands it on to the next life.
std::optional<int64_t> s_lastMoment;
// The failures that the test had before this life began.
int s_earlierFailures = 0;

int CountFailures() {
	const testing::TestResult &result = *testing::UnitTest::GetInstance()->current_test_info()->result();
	int failures = 0;
	for (int i = 0; i < result.total_part_count(); i++)
		failures += result.GetTestPartResult(i).failed();
	return failures;
}

std::string ReadAndClose(std::FILE *file) {
	std::string text;
	// The child's writing has moved the file position that both processes share.
	std::rewind(file);
	for (int letter; (letter = std::fgetc(file)) != EOF;)
		text += char(letter);
	std::fclose(file);
	return text;
}

} // namespace

std::string Live(const std::function<void()> &life) {
	// A fork takes along just the calling thread, so threads of running services would be missing
	// in the child.
	if (ServiceLocator::Instance().isBooted())
		throw std::logic_error("Services run in the test's own process already. Start them inside the life.");
	std::FILE *words = std::tmpfile();
	// Text still in the buffer would be copied by the fork and printed twice.
	std::fflush(stdout);
	pid_t child = words ? fork() : -1;
	if (child < 0)
		throw std::runtime_error("The system has no room for another life.");
	if (child == 0) {
		s_words = words;
		s_earlierFailures = CountFailures();
		try {
			life();
		} catch (const std::exception &failure) {
			// Turned into a failure, so that Kill ends with an exit code instead of the signal.
			ADD_FAILURE() << failure.what();
		}
		Kill();
	}
	int end = 0;
	waitpid(child, &end, 0);
	std::string told = ReadAndClose(words);
	int64_t moment = 0;
	if (!WIFSIGNALED(end) || WTERMSIG(end) != SIGKILL || told.size() < sizeof moment)
		throw std::runtime_error(WIFSIGNALED(end) ? std::string("A life has crashed: ") + strsignal(WTERMSIG(end))
												  : "A life has failed.");
	// Five letters told make 13 bytes here, of which the last 8 are the moment.
	std::memcpy(&moment, &told[told.size() - sizeof moment], sizeof moment);
	told.resize(told.size() - sizeof moment);
	// A life in which no frame ran has not had a clock of its own.
	if (moment != 0)
		s_lastMoment = moment;
	// The life changed its preferences in another process, so this one has to read them again.
	engine::Preferences::Reload();
	return told;
}

std::string LiveOn(const std::string &device, const std::function<void()> &life) {
	return Live([&] {
		// These changes stay in the child, so the next life starts again from the test's own
		// folder.
		const std::string machine = engine::Files::DataFolder();
		LocalState::SetFolder(engine::Files::Join(machine, "shared"));
		engine::Files::SetDataFolder(engine::Files::Join(machine, device));
		engine::Preferences::Reload();
		life();
	});
}

void Tell(std::string_view text) {
	if (!s_words)
		throw std::logic_error("Only a life can tell something.");
	std::fwrite(text.data(), 1, text.size(), s_words);
}

void Kill() {
	int64_t moment = engine::Clock::FrameCount() > 0 ? engine::Clock::UtcTicks() : 0;
	Tell({reinterpret_cast<const char *>(&moment), sizeof moment});
	// Neither SIGKILL nor _exit writes out buffers, so without this the words would be lost.
	std::fflush(s_words);
	std::fflush(stdout);
	// Failures noted in the child do not reach the parent's test result, so the way of dying has
	// to tell. Those from before the fork do not count.
	if (CountFailures() == s_earlierFailures)
		raise(SIGKILL);
	_exit(1);
}

bool Lives::IsInOne() {
	return s_words != nullptr;
}

std::optional<int64_t> Lives::LastMoment() {
	return s_lastMoment;
}
