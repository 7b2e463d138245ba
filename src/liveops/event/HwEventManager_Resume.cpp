// The game comes back from a pause, and the event may be another one by now.

#include "engine/core/Clock.h"
#include "liveops/event/HwEventManager.h"

namespace {

// Both in seconds of game time.
constexpr double WAIT_AND_FETCH_INTERVAL = 1800;
double _lastWaitAndFetchTime = 0;

} // namespace

engine::Routine HwEventManager::WaitAndFetchEventData() {
	if (engine::Clock::Now() < _lastWaitAndFetchTime + WAIT_AND_FETCH_INTERVAL)
		co_return;
	_lastWaitAndFetchTime = engine::Clock::Now();
	co_await engine::Seconds{1};
	if (ShouldTryFetchNewEvent())
		LoadEvent();
}
