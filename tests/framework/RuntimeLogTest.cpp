/*
 * Checks where each run's log ends up on disk, with the clock set by hand so that file names and
 * time stamps are exact. A run starts logging into the test's folder, writes, reads its log back
 * and stops; the folder's list then shows where earlier runs went. The second test puts obstacles
 * in the way and expects logging to carry on.
 */
#include "framework/log/RuntimeLogger.h"

#include "engine/core/Clock.h"
#include "engine/log/Log.h"
#include "engine/time/DateTime.h"
#include "support/DataFolder.h"

#include <gmock/gmock.h>

#include <thread>

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

TEST(RuntimeLogTest, KeepsThisRunThePreviousOneAndOlderOnesByTime) {
	DataFolder folder;
	engine::Clock::SetLocalOffsetMinutes(0);
	engine::Clock::SetUtcTicks(engine::DateTime(2026, 12, 18, 1, 35, 18).Ticks());
	auto run = [&](const std::string &line) {
		RuntimeLogger::StartLogging(folder.path);
		// Comes from another thread, and must still be in the file when GetLogFile reads it below.
		std::thread([&] { engine::Log::Info(line); }).join();
		engine::Log::Warning("");
		EXPECT_THAT(*RuntimeLogger::GetLogFile(LogFileOption::All), HasSubstr(line));
		RuntimeLogger::StopLogging();
		engine::Log::Info("after the end");
	};
	// Each start moves the current log to prev and the old prev to a dated name. At the third
	// start "first" becomes 261218_013518; at the fourth that name is taken, so "second" gets _2.
	for (const char *line : {"first", "second", "third", "fourth"})
		run(line);

	// Two runs of the same second
	EXPECT_THAT(engine::Files::List(folder.path), ElementsAre("qd_runtime.log", "qd_runtime_261218_013518.log",
															  "qd_runtime_261218_013518_2.log", "qd_runtime_prev.log"));
	auto text = [&](const char *name) { return *engine::Files::Read(folder.path + "/" + name); };
	// The whole text is compared, so neither the empty warning nor the line after the end may
	// leave a trace.
	EXPECT_EQ(text("qd_runtime.log"),
			  "[01:35:18.0000] [Log] [QD v9.9.9 - build:0 - 26/12/18]\n[01:35:18.0000] [Log] fourth\n");
	EXPECT_THAT(text("qd_runtime_prev.log"), HasSubstr("third\n"));
	EXPECT_THAT(text("qd_runtime_261218_013518.log"), HasSubstr("first\n"));

	RuntimeLogger::StartLogging(folder.path);
	engine::Clock::SetUtcTicks(engine::DateTime(2026, 12, 18, 1, 40, 0).Ticks());
	engine::Log::Error("broken");
	std::string current = *RuntimeLogger::GetLogFile(LogFileOption::Current);
	EXPECT_THAT(current, HasSubstr("[Error] broken\n"));
	// 7 skips the six letters of "broken" and the line end; what follows the error has to name
	// this test.
	EXPECT_THAT(current.substr(current.find("broken\n") + 7), HasSubstr("RuntimeLogTest"));
	auto holds = [](const char *line) { return testing::Pair(testing::_, HasSubstr(line)); };
	// Current, previous, then the dated ones from the oldest on.
	EXPECT_THAT(RuntimeLogger::GetLogFiles(LogFileOption::All),
				ElementsAre(holds("broken"), holds("fourth"), holds("first"), holds("second"), holds("third")));
	RuntimeLogger::DeleteOldLogs();
	EXPECT_THAT(engine::Files::List(folder.path), ElementsAre("qd_runtime.log"));
	RuntimeLogger::StopLogging();
	engine::Clock::UseSystemTime();
}

// A file stands where the folder should be, and then a folder where a file should be.
TEST(RuntimeLogTest, AFailureOnlyShowsInTheLog) {
	DataFolder folder;
	engine::Files::Write(folder.path + "/file", "x");
	RuntimeLogger::StartLogging(folder.path + "/file");
	engine::Log::Info("goes on");
	RuntimeLogger::StopLogging();
	EXPECT_EQ(engine::Files::Read(folder.path + "/file"), "x");

	RuntimeLogger::StartLogging(folder.path);
	// Made only after the start, so that reading meets the folder and not the rotation.
	engine::Files::MakeFolder(folder.path + "/qd_runtime_prev.log");
	EXPECT_THAT(RuntimeLogger::GetLogFiles(LogFileOption::Previous), IsEmpty());
	EXPECT_THAT(*RuntimeLogger::GetLogFile(LogFileOption::Current),
				HasSubstr("previous log file qd_runtime_prev.log: "));
	RuntimeLogger::StopLogging();
}

} // namespace
