/*
 * Rethrows the exception in flight to learn its type, then writes one line to both the log and the
 * crash reporter; with none in flight, the bare throw ends the program through std::terminate.
 */
#include "engine/core/Guard.h"

#include "engine/core/Exception.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"

#include <string>

namespace engine {

void ReportException(std::string_view where) {
	try {
		throw;
	} catch (const std::exception &exception) {
		std::string line = std::string(where) + ": " + ExceptionName(exception) + ": " + exception.what();
		Log::Error(line);
		CrashReporter::Log(line);
		CrashReporter::RecordException(exception);
	} catch (...) {
		std::string line = std::string(where) + ": something was thrown that is no exception";
		Log::Error(line);
		CrashReporter::Log(line);
	}
}

} // namespace engine
