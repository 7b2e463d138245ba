/*
 * Runs countdowns that are stored as a start time and a duration, so what is left can be worked
 * out from the clock at any moment. While there are listeners, the Track routine calls Tick about
 * once a second, which lowers RemainingTime, tells the listeners and hands finished timers to
 * Expire. Adding, starting, removing and expiring a timer each store the whole set. Start reads
 * the set from the database service, which must therefore be there first.
 */
#include "framework/timer/TimerService.h"

#include "engine/core/Clock.h"
#include "engine/core/Guard.h"
#include "foundation/text/HwJson.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/SceneAttachment.h"
#include "framework/store/IPersistencyService.h"

#include <algorithm>
#include <cmath>

namespace {

using Timers = std::vector<std::shared_ptr<TimerData>>;

// A duration of 60 s started 45 s ago leaves 15. After 70 s it is -10, and the next tick lets the
// timer expire.
void ReadRemainingTimeOffTheClock(TimerData &timer) {
	timer.RemainingTime = timer.Duration - timer.TimeSinceUnlockStarted().TotalSeconds();
}

// A listener that throws doesn't stop the other countdowns.
void Tell(const TimerCallback &listener, const TimerData &timer) {
	engine::Guarded("A timer's listener",
					[&] { listener(timer.ID, timer.Duration, timer.RemainingTime, timer.Status); });
}

} // namespace

void TimerService::Start() {
	Restore();
	// Kept in a member, so that Destroy can take the same callback off again.
	m_onPause = [this](bool paused) {
		if (paused)
			return;
		CatchUp();
		// An answer from before the pause would be as wrong as the pause was long.
		if (m_request.Running()) {
			// The stop must come first: UpdateRemoteTime returns at once while a request is
			// running.
			m_request.Stop();
			UpdateRemoteTime();
		}
	};
	SceneAttachment::GetInstance()->AddPauseListener(m_onPause);
}

// The routines and the pause callback use this object, so none of them may outlive it.
void TimerService::Destroy() {
	m_tracking.Stop();
	m_request.Stop();
	m_nextTry.Stop();
	SceneAttachment::GetInstance()->RemovePauseListener(m_onPause);
}

// ---- The set of timers ----

void TimerService::Restore() {
	std::string stored = HwServices::GetDB()->GetString(PERSISTENCY_KEY);
	if (stored.empty())
		return;
	logger->Info("Persisted timer management data restored from disk.");
	// Text that can't be read gives an empty set. Of two timers with the same id, the first stays.
	for (const std::shared_ptr<TimerData> &timer : HwJson::Deserialize<Timers>(stored).value_or(Timers()))
		if (timer && !timer->ID.empty() && !Find(timer->ID))
			_timerMap.Add(timer->ID, timer);
}

void TimerService::Persist() {
	HwServices::GetDB()->SetString(PERSISTENCY_KEY, _timerMap.IsEmpty() ? "" : HwJson::Serialize(_timerMap.Values()),
								   true);
}

std::shared_ptr<TimerData> TimerService::Find(const std::string &timerID) const {
	const std::shared_ptr<TimerData> *timer = _timerMap.TryGetValue(timerID);
	return timer ? *timer : nullptr;
}

void TimerService::AddTimer(std::shared_ptr<TimerData> timerData, bool start) {
	if (!timerData || timerData->ID.empty() || Find(timerData->ID))
		return;
	_timerMap.Add(timerData->ID, timerData);
	if (start)
		StartTimer(timerData->ID);
	else
		Persist();
}

std::shared_ptr<TimerData> TimerService::GetTimer(const std::string &timerID) {
	std::shared_ptr<TimerData> timer = Find(timerID);
	// A timer with RemoteSyncFlag is handed out as it is, without a look at the clock.
	if (!timer || timer->RemoteSyncFlag)
		return timer;
	// Gives whole seconds: a duration of 60.9 with 12.3 s gone is 60 - 12.3 = 47.7, so 47. With
	// less than a second left it is 0, and the timer counts as expired. The change is made to the
	// shared timer, so a tick under way sees it.
	timer->RemainingTime = std::trunc(std::trunc(timer->Duration) - timer->TimeSinceUnlockStarted().TotalSeconds());
	if (timer->RemainingTime <= 0) {
		timer->RemainingTime = 0;
		timer->Status = EnumTimerStatus::EXPIRED;
	}
	return timer;
}

void TimerService::RemoveTimer(const std::string &timerID) {
	if (!Find(timerID))
		return;
	logger->Info("Timer removed: " + timerID);
	_timerMap.Remove(timerID);
	Persist();
}

void TimerService::StartTimer(const std::string &timerID) {
	std::shared_ptr<TimerData> timer = Find(timerID);
	if (!timer)
		return;
	// Starting a timer that already runs begins its full duration anew.
	timer->ActivationTime = HwDate::UtcNow();
	timer->Status = EnumTimerStatus::STARTED;
	Persist();
}

void TimerService::StopTimer(const std::string &timerID) {
	// The id may be the timer's own, so the timer is held until the end.
	if (std::shared_ptr<TimerData> timer = Find(timerID)) {
		RemoveListener(timer->ID);
		RemoveTimer(timer->ID);
	}
}

// ---- Listeners ----

bool TimerService::AddListener(const std::string &timerID, TimerCallback callback) {
	std::shared_ptr<TimerData> timer = Find(timerID);
	if (!callback || !timer || timer->Status != EnumTimerStatus::STARTED)
		return false;
	_timerListenerList.push_back(std::make_shared<TimerListener>(TimerListener{timerID, std::move(callback)}));
	// A new timer has a RemainingTime of 0, which the next tick would take for the end.
	ReadRemainingTimeOffTheClock(*timer);
	// One routine serves all listeners. It ends when a tick leaves the list empty, so a later
	// listener has to start it again.
	if (!m_tracking.Running())
		m_tracking = SceneAttachment::AttachCoroutine(Track());
	return true;
}

void TimerService::RemoveListener(const std::string &timerID) {
	std::erase_if(_timerListenerList, [&](const auto &listener) { return listener->TimerID == timerID; });
}

bool TimerService::HasListener(const std::string &timerID) {
	return std::ranges::any_of(_timerListenerList, [&](const auto &listener) { return listener->TimerID == timerID; });
}

engine::Routine TimerService::Track() {
	float sinceTick = 0;
	do {
		// The rest is carried over, so the ticks don't drift. After a frame of 3.5 s, three ticks
		// follow without a wait and 0.5 s remains.
		while (sinceTick <= 1) {
			co_await engine::NextFrame{};
			sinceTick += engine::Clock::RealDelta();
		}
		sinceTick -= 1;
		Tick();
	} while (!_timerListenerList.empty());
}

void TimerService::Tick() {
	auto stillListens = [this](const auto &listener) {
		return std::ranges::find(_timerListenerList, listener) != _timerListenerList.end();
	};
	// A timer loses one second, however many listen to it.
	Timers counted;
	// Goes through a copy, because expiring and the callbacks change the list. This pass counts
	// down all timers before the next one tells the listeners, so a callback that reads another
	// running timer finds it already lowered.
	for (const auto &listener : std::vector(_timerListenerList)) {
		if (!stillListens(listener))
			continue;
		// With 1.5 s left, this tick makes it 0.5 and the next one lets the timer expire.
		std::shared_ptr<TimerData> timer = Find(listener->TimerID);
		if (!timer)
			RemoveListener(listener->TimerID);
		else if (std::ranges::find(counted, timer) != counted.end())
			continue;
		else if (timer->RemainingTime < 1)
			Expire(*timer);
		else
			counted.emplace_back(timer)->RemainingTime -= 1;
	}
	for (const auto &listener : std::vector(_timerListenerList)) {
		std::shared_ptr<TimerData> timer = stillListens(listener) ? Find(listener->TimerID) : nullptr;
		// An earlier listener's GetTimer may have found that the time is up.
		if (timer && timer->Status == EnumTimerStatus::EXPIRED)
			Expire(*timer);
		else if (timer)
			Tell(listener->Callback, *timer);
	}
}

// The listeners leave the list first, so that all of them are told even when the first one stops the timer.
void TimerService::Expire(TimerData &timer) {
	timer.RemainingTime = 0;
	timer.Status = EnumTimerStatus::EXPIRED;
	// Stored before the callbacks run, as these may remove or restart the timer.
	Persist();
	std::vector<TimerCallback> callbacks;
	for (const auto &listener : _timerListenerList)
		if (listener->TimerID == timer.ID)
			callbacks.push_back(listener->Callback);
	RemoveListener(timer.ID);
	// A copy, so that each callback is told 0 and EXPIRED even if an earlier one has started the
	// timer again.
	const TimerData expired = timer;
	for (const TimerCallback &callback : callbacks)
		Tell(callback, expired);
}

// No frame runs during a pause, and the first one after it is cut short.
void TimerService::CatchUp() {
	// The ticks missed during the pause aren't made up one by one: what is left is read off the
	// clock again.
	for (const auto &listener : _timerListenerList)
		if (std::shared_ptr<TimerData> timer = Find(listener->TimerID))
			ReadRemainingTimeOffTheClock(*timer);
}
