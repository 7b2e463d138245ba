/*
 * Checks that log lines reach the sinks added to the log, whichever thread or sink they come from,
 * and that the crash reporter keeps an error with its stack and what was told before it. Listener
 * keeps the lines it is handed, and two small functions put known names on the stack. Log and
 * reporter are reached through static calls and outlive a single test, so every sink that is added
 * is removed again and the folders are deleted at the end.
 */
#include <atomic>
#include <thread>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/core/Exception.h"
#include "engine/files/Files.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "engine/log/LogSink.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

namespace {

struct Listener : LogSink {
	std::vector<std::string> lines;
	std::string stack;
	bool answers = false;

	void Write(const LogMessage &message) override {
		lines.emplace_back(message.text);
		stack = message.stack.Text();
		if (answers)
			Log::Info("heard " + lines.back());
	}
};

struct ChestError : Exception {
	using Exception::Exception;
};

// Not inlined, so that it keeps a stack frame of its own, whose name the test looks for.
[[gnu::noinline]] void OpenTheChest() {
	throw ChestError("it is locked");
}

[[gnu::noinline]] void ReportTheChest() {
	Log::Error("locked");
}

TEST(Log, SinksMayLogThemselves) {
	auto first = std::make_shared<Listener>();
	auto second = std::make_shared<Listener>();
	first->answers = second->answers = true;
	Log::Add(first);
	Log::Add(second);
	// The first sink answers while it is still writing, so the second hears "heard a" before "a";
	// answers to answers find both busy and reach nobody.
	Log::Info("a");
	// Each hears the other's answer, and neither its own.
	EXPECT_THAT(first->lines, ElementsAre("a", "heard a"));
	EXPECT_THAT(second->lines, ElementsAre("heard a", "a"));
	Log::Remove(first);
	Log::Remove(second);
	Log::Info("b");
	EXPECT_EQ(first->lines.size(), 2u);
}

TEST(Log, TakesLinesFromEveryThread) {
	struct Counter : LogSink {
		std::atomic<int> count = 0;
		void Write(const LogMessage &) override { count++; }
	};
	auto counter = std::make_shared<Counter>();
	Log::Add(counter);
	testing::internal::CaptureStderr();
	std::vector<std::thread> threads;
	for (int i = 0; i < 4; i++)
		threads.emplace_back([] {
			for (int line = 0; line < 200; line++) {
				auto passing = std::make_shared<Counter>();
				Log::Add(passing);
				Log::Info("x");
				Log::Remove(passing);
			}
		});
	for (std::thread &thread : threads)
		thread.join();
	testing::internal::GetCapturedStderr();
	Log::Remove(counter);
	EXPECT_EQ(counter->count, 800);
}

TEST(Log, ErrorsCarryTheStackOfTheirCaller) {
	auto listener = std::make_shared<Listener>();
	Log::Add(listener);
	ReportTheChest();
	Log::Remove(listener);
	// Functions of one file alone have names here too.
	EXPECT_THAT(listener->stack, HasSubstr("(anonymous namespace)::ReportTheChest()\n"));
	EXPECT_THAT(listener->stack, HasSubstr("main"));
}

TEST(CrashReporter, KeepsWhatLedToAReport) {
	std::string folder = testing::TempDir() + "wyrmhold-reports";
	Files::Delete(folder);
	Files::SetDataFolder(folder);
	CrashReporter::SetUserId("player 1");
	CrashReporter::SetKey("level", "1");
	CrashReporter::SetKey("level", "2");
	CrashReporter::Log("about to open a chest");
	try {
		OpenTheChest();
	} catch (const std::exception &exception) {
		CrashReporter::RecordException(exception);
	}
	const auto &record = CrashReporter::Records().back();
	EXPECT_EQ(record.name, "ChestError");
	EXPECT_EQ(record.reason, "it is locked");
	// The throwing function is gone by the time of the catch, so this stack must stem from the
	// throw.
	EXPECT_THAT(record.stack, HasSubstr("(anonymous namespace)::OpenTheChest()\n"));

	std::string text = Files::Read(Files::Join(folder, "crash-reports.log")).value_or("");
	EXPECT_THAT(text, HasSubstr(" ChestError: it is locked\nuser player 1\nlevel = 2\n> about to open a chest\n"));
	EXPECT_THAT(text, HasSubstr("OpenTheChest()"));
	Files::Delete(folder);
}

TEST(CrashReporter, NeverFailsTowardsTheGame) {
	std::string folder = testing::TempDir() + "wyrmhold-no-reports";
	Files::SetDataFolder(folder);
	Files::Delete(folder);
	// With a file in the folder's place no report can be written below it; the record must still
	// be kept in memory and nothing thrown.
	Files::Write(folder, "a file where the folder was");
	CrashReporter::RecordException("Error", "x", "");
	EXPECT_EQ(CrashReporter::Records().back().reason, "x");
	Files::Delete(folder);
}

} // namespace
