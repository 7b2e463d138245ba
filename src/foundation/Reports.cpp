/*
 * Passes errors, exceptions, log lines and keys on to the engine's log and crash reporter. Both
 * ReportError overloads end in a RecordException overload. Reports without a stack of their own
 * take one from GetStackTrace, which cuts the reporting calls off the top.
 */
#include "foundation/Reports.h"

#include "engine/core/Exception.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "engine/log/StackTrace.h"
#include "engine/text/Strings.h"
#include "foundation/DEBUG.h"

namespace Globals {

void ReportError(std::string_view message) {
	RecordException("Error", message);
}

void ReportError(const std::exception &e, std::string_view message) {
	RecordException(e);
}

void RecordException(std::string_view exceptionName, std::string_view message) {
	engine::Log::Error(std::string(exceptionName) + " : " + std::string(message));
	engine::CrashReporter::RecordException(exceptionName, message, GetStackTrace());
}

void RecordException(const std::exception &e) {
	engine::Log::Exception(e);
	// Only ours know where they were made.
	if (dynamic_cast<const engine::Exception *>(&e))
		engine::CrashReporter::RecordException(e);
	else
		engine::CrashReporter::RecordException(engine::ExceptionName(e), e.what(), GetStackTrace());
}

void RecordLog(std::string_view message) {
	engine::Log::Warning(message);
	engine::CrashReporter::Log(message);
}

void RecordKey(std::string_view keyName, std::string_view keyValue) {
	engine::CrashReporter::SetKey(keyName, keyValue);
}

std::string GetStackTrace() {
	std::string stack = engine::StackTrace::Here().Text();
	std::string_view callers = stack;
	// Cuts matching lines from the top and stops at the first that has neither name; later matches
	// stay. Other helpers in Globals, such as CreateFromPrefabAt, are cut too, so the trace starts
	// at their caller.
	while (!callers.empty()) {
		size_t end = callers.find('\n');
		std::string_view line = callers.substr(0, end);
		bool reports = false;
		for (const char *name : IgnoreStackTrace)
			reports |= engine::Contains(line, name);
		if (!reports)
			return std::string(callers);
		callers.remove_prefix(end == std::string_view::npos ? callers.size() : end + 1);
	}
	// Every line matched, so the whole stack is better than an empty one.
	return stack;
}

void LogCorvaMessage(std::string_view message) {
#ifndef NDEBUG
	if (DEBUG::PrintDebugLogMessages)
		engine::Log::Info(message);
#endif
}

} // namespace Globals
