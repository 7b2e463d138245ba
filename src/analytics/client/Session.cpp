/*
 * Decides at construction whether the stored session goes on, and keeps its index, start and end
 * in the client's store.
 */
#include "analytics/client/Session.h"

#include "analytics/client/DictionaryFile.h"
#include "analytics/client/Util.h"

namespace Zv {

namespace {

constexpr const char *INDEX = "lastSessionIndex";
constexpr const char *START_TIME = "lastSessionStartTime";
constexpr const char *END_TIME = "lastSessionEndTime";

} // namespace

Session::Session(DictionaryFile &persistence)
	: _persistence(persistence), _sessionIndex(persistence.GetLong(INDEX, 0)),
	  _sessionStart(persistence.GetLong(START_TIME, 0)) {
	int64_t now = Util::GetTime();
	// With an end stored at 1000, a launch at 1299 goes on with the session and one at 1300 begins
	// the next. Without a stored start it is a new one as well.
	if (_sessionStart < 1 || now - _persistence.GetLong(END_TIME, 0) >= IS_NEW_SESSION_AFTER_SECS) {
		_sessionIndex++;
		_sessionStart = now;
		_persistence.SetLong(START_TIME, now, false);
	}
	_persistence.SetLong(INDEX, _sessionIndex, true);
}

void Session::End() {
	_persistence.SetLong(END_TIME, Util::GetTime(), true);
}

} // namespace Zv
