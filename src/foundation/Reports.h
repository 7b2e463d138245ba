#pragma once

#include <array>
#include <exception>
#include <string>
#include <string_view>

// What goes wrong is told to the log and the crash reporter. Players see nothing, and the caller goes on.
namespace Globals {

inline constexpr std::array<const char *, 2> IgnoreStackTrace = {"Globals::", "GuiManager::"};

void ReportError(std::string_view message);
// Records the exception alone; the message tells the reader of the call what failed.
void ReportError(const std::exception &e, std::string_view message);
void RecordException(std::string_view exceptionName, std::string_view message);
void RecordException(const std::exception &e);
void RecordLog(std::string_view message);
void RecordKey(std::string_view keyName, std::string_view keyValue);
// The names of the calling functions, without those that only report.
std::string GetStackTrace();
// Writes a debug line. The shipped build leaves it out.
void LogCorvaMessage(std::string_view message);

} // namespace Globals
