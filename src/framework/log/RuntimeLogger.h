#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

enum class LogFileOption { Current, Previous, All };

// Copies every line of the engine's log into a file, on a thread of its own. The file of the run before stays beside
// it, and older ones with the time in their names.
namespace RuntimeLogger {

inline constexpr const char *LOG_NAME_PREFIX = "qd_runtime";
inline constexpr const char *LOG_NAME_EXT = "log";
inline constexpr const char *LOG_FILENAME = "qd_runtime.log";
inline constexpr const char *LOG_PREVIOUS_FILENAME = "qd_runtime_prev.log";

// Never stops the start: what goes wrong is only reported.
void StartLogging(const std::string &pathToLogs);
// Writes what is left and closes the file.
void StopLogging();

std::string GetPathToLog();
std::string GetPathToPreviousLog();
// The names and texts of whole files: the current one, the previous one, and then the older ones.
std::vector<std::pair<std::string, std::string>> GetLogFiles(LogFileOption option);
std::optional<std::string> GetLogFile(LogFileOption option);
// Deletes all logs but that of this run.
void DeleteOldLogs();

} // namespace RuntimeLogger
