#pragma once

#include <string_view>

namespace engine {

// Reports the exception that is being handled right now to the log and the crash reporter, with what was going on.
// Call it inside a catch block.
void ReportException(std::string_view where);

// Runs a piece of work; an exception is reported and ends that piece alone.
template <class F>
bool Guarded(std::string_view where, F &&work) {
	try {
		work();
		return true;
	} catch (...) {
		ReportException(where);
		return false;
	}
}

} // namespace engine
