#pragma once

#include "engine/core/Routine.h"
#include "foundation/collections/UberDictionary.h"
#include "framework/AbstractService.h"
#include "framework/timer/ITimerService.h"

// Keeps the countdowns in the key-value store, so that they run on while the game is closed, and tells their listeners
// once a second. It also knows how far the server's clock is from the device's.
class TimerService final : public AbstractService, public ITimerService {
public:
	static constexpr const char *PERSISTENCY_KEY = "qd__timermanager";

	void AddTimer(std::shared_ptr<TimerData> timerData, bool start) override;
	std::shared_ptr<TimerData> GetTimer(const std::string &timerID) override;
	void RemoveTimer(const std::string &timerID) override;
	std::vector<std::string> GetTimerIDList() override { return _timerMap.Keys(); }
	bool AddListener(const std::string &timerID, TimerCallback callback) override;
	void RemoveListener(const std::string &timerID) override;
	void RemoveAllListeners() override { _timerListenerList.clear(); }
	bool HasListener(const std::string &timerID) override;
	void StartTimer(const std::string &timerID) override;
	void StopTimer(const std::string &timerID) override;

	bool isDirty() override { return m_isRemoteTimeDirty; }
	double RemoteLastUpdatedTime() override { return m_remoteLastUpdatedTime; }
	engine::DateTime RemoteLastUpdatedLocalTime() override { return m_remoteLastUpdatedLocalTime; }
	double RemoteLocalTimeDelta() override { return m_remoteLocalTimeDelta; }
	void UpdateRemoteTime() override;
	bool IsRemoteTimeRequestUnderWay() override { return m_request.Running(); }
	bool IsRemoteTimeDirty() override { return m_isRemoteTimeDirty; }
	void MarkRemoteTimeDirty() override { m_isRemoteTimeDirty = true; }
	void MarkRemoteTimeClear() override { m_isRemoteTimeDirty = false; }
	engine::DateTime UtcNow() override;

	// There is nothing to prepare: the lists are made with the service.
	void Awake() override {}
	void Start() override;
	void Destroy() override;

private:
	struct TimerListener {
		std::string TimerID;
		TimerCallback Callback;
	};

	void Restore();
	void Persist();
	// Unlike GetTimer, it leaves the timer as it is.
	std::shared_ptr<TimerData> Find(const std::string &timerID) const;

	engine::Routine Track();
	void Tick();
	void Expire(TimerData &timer);
	void CatchUp();

	engine::Routine RequestRemoteTime();
	engine::Routine TryAgain();
	void OnRemoteTime(int64_t serverSeconds);
	// The failure is for the framework's log, and the reason for everybody's.
	void OnRemoteTimeError(const std::string &failure, const std::string &reason);

	UberDictionary<std::string, std::shared_ptr<TimerData>> _timerMap{"_timerMap", "TimerService"};
	// A tick holds the listeners that it began with, and passes over those that have left this list since.
	std::vector<std::shared_ptr<TimerListener>> _timerListenerList;
	engine::RoutineHandle m_tracking;
	engine::Callback<bool> m_onPause;

	engine::RoutineHandle m_request, m_nextTry;
	double m_remoteLastUpdatedTime = 0;
	engine::DateTime m_remoteLastUpdatedLocalTime;
	double m_remoteLocalTimeDelta = 0;
	bool m_isRemoteTimeDirty = true;
	std::string m_loggedTimeFailure;
};
