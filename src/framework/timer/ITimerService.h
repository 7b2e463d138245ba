#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "engine/time/DateTime.h"
#include "framework/IService.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class JsonMembers;

enum class EnumTimerStatus { STOPPED, STARTED, PAUSED, EXPIRED };
ENUM_NAMES(EnumTimerStatus, STOPPED, STARTED, PAUSED, EXPIRED)

// A countdown that survives a restart.
struct TimerData {
	TimerData() = default;
	TimerData(std::string id, engine::DateTime activationTime, double duration, bool remoteSyncFlag = false)
		: ID(std::move(id)), ActivationTime(activationTime), Duration(duration), RemoteSyncFlag(remoteSyncFlag) {}

	engine::TimeSpan TimeSinceUnlockStarted() const;
	// The share of the duration that has passed, whatever the name says. It is above 1 once the time is up.
	double GetRemainingTimePercentage() const { return TimeSinceUnlockStarted().TotalSeconds() / Duration; }
	void Members(JsonMembers &json);

	std::string ID;
	// In UTC.
	engine::DateTime ActivationTime;
	// Both in seconds.
	double RemainingTime = 0;
	double Duration = 0;
	EnumTimerStatus Status = EnumTimerStatus::STOPPED;
	bool RemoteSyncFlag = false;
};

// The timer's id, its duration and what is left, both in seconds.
using TimerCallback = engine::Callback<const std::string &, double, double, EnumTimerStatus>;

// Countdowns by name, and the time by the server's clock.
class ITimerService : public virtual IService {
public:
	virtual bool isDirty() = 0;
	virtual double RemoteLastUpdatedTime() = 0;
	virtual engine::DateTime RemoteLastUpdatedLocalTime() = 0;
	// How far the server's clock is ahead, in seconds.
	virtual double RemoteLocalTimeDelta() = 0;
	virtual void AddTimer(std::shared_ptr<TimerData> timerData, bool start) = 0;
	virtual std::shared_ptr<TimerData> GetTimer(const std::string &timerID) = 0;
	virtual void RemoveTimer(const std::string &timerID) = 0;
	virtual std::vector<std::string> GetTimerIDList() = 0;
	virtual bool AddListener(const std::string &timerID, TimerCallback callback) = 0;
	virtual void RemoveListener(const std::string &timerID) = 0;
	virtual void RemoveAllListeners() = 0;
	virtual bool HasListener(const std::string &timerID) = 0;
	virtual void StartTimer(const std::string &timerID) = 0;
	virtual void StopTimer(const std::string &timerID) = 0;
	virtual void UpdateRemoteTime() = 0;
	// Whether the server was asked for its time, and has neither answered nor failed yet.
	virtual bool IsRemoteTimeRequestUnderWay() = 0;
	virtual bool IsRemoteTimeDirty() = 0;
	virtual void MarkRemoteTimeDirty() = 0;
	virtual void MarkRemoteTimeClear() = 0;
	virtual engine::DateTime UtcNow() = 0;
};
