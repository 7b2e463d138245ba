#pragma once

#include <exception>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/log/StackTrace.h"

// What went wrong for a player, for those who mend it. The reports go to a file in the data folder, each with the keys
// and log lines that led to it. Nothing here ever fails towards the game. For the main thread.
namespace engine::CrashReporter {

struct Record {
	std::string name;
	std::string reason;
	std::string stack;
};

void SetUserId(std::string_view id);
void SetKey(std::string_view key, std::string_view value);
void Log(std::string_view line);

void RecordException(std::string_view name, std::string_view reason, std::string_view stack);
// Records the exception with its own stack, or with the caller's when it has none.
void RecordException(const std::exception &exception);

// What was reported in this run, the latest last; old ones are dropped.
const std::vector<Record> &Records();
const std::vector<std::pair<std::string, std::string>> &Keys();

} // namespace engine::CrashReporter
