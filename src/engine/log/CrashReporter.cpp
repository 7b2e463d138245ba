/*
 * Gathers the user id, keys and recent log lines in one shared state, and writes them out with
 * each recorded exception. The lines are used up by a report, while the id and keys stay for the
 * next. Records are also kept in memory, whether or not the file could be written.
 */
#include "engine/log/CrashReporter.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/core/Exception.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "engine/time/DateTime.h"

namespace engine::CrashReporter {

namespace {

constexpr size_t MAX_RECORDS = 100;
constexpr size_t MAX_LINES = 50;
constexpr uint64_t MAX_FILE_SIZE = 1 << 20;

struct State {
	std::vector<Record> records;
	std::vector<std::pair<std::string, std::string>> keys;
	// The log's lines since the last report.
	std::vector<std::string> lines;
	std::string userId;
} s_state;

// Drops the oldest entry once the list is full: with a limit of 50, the 51st line pushes out the
// first. The limit must be at least 1, as an empty list has nothing to erase.
template <class T>
void Keep(std::vector<T> &list, T entry, size_t limit) {
	if (list.size() == limit)
		list.erase(list.begin());
	list.push_back(std::move(entry));
}

void WriteReport(const Record &record) {
	std::string path = Files::Join(Files::DataFolder(), "crash-reports.log");
	// The size is checked before appending, so a file may end up beyond the limit by its last
	// report.
	if (Files::Exists(path) && Files::Size(path) > MAX_FILE_SIZE)
		Files::Move(path, path + ".old");
	std::string text =
		DateTime(Clock::UtcTicks()).Text("yyyy-MM-dd HH:mm:ss") + " " + record.name + ": " + record.reason;
	if (!s_state.userId.empty())
		text += "\nuser " + s_state.userId;
	for (const auto &[key, value] : s_state.keys)
		text += "\n" + key + " = " + value;
	for (const std::string &line : s_state.lines)
		text += "\n> " + line;
	Files::Append(path, text + "\n" + record.stack + "\n\n");
}

} // namespace

void SetUserId(std::string_view id) {
	s_state.userId = id;
}

void SetKey(std::string_view key, std::string_view value) {
	auto found =
		std::find_if(s_state.keys.begin(), s_state.keys.end(), [&](const auto &pair) { return pair.first == key; });
	if (found != s_state.keys.end())
		found->second = value;
	else
		s_state.keys.emplace_back(key, value);
}

void Log(std::string_view line) {
	Keep(s_state.lines, std::string(line), MAX_LINES);
}

void RecordException(std::string_view name, std::string_view reason, std::string_view stack) {
	Keep(s_state.records, {std::string(name), std::string(reason), std::string(stack)}, MAX_RECORDS);
	try {
		WriteReport(s_state.records.back());
	} catch (const std::exception &exception) {
		// Before a :: only namespaces and types are looked up, so this is the engine's log and not
		// the function Log above.
		Log::Error("A crash report could not be written: " + std::string(exception.what()));
	}
	// Happens after a failed write too, so that no line is told in two reports.
	s_state.lines.clear();
}

void RecordException(const std::exception &exception) {
	const auto *own = dynamic_cast<const Exception *>(&exception);
	RecordException(ExceptionName(exception), exception.what(), (own ? own->Stack() : StackTrace::Here()).Text());
}

const std::vector<Record> &Records() {
	return s_state.records;
}

const std::vector<std::pair<std::string, std::string>> &Keys() {
	return s_state.keys;
}

} // namespace engine::CrashReporter
