#pragma once

#include "foundation/NotBuilt.h"
#include "framework/AbstractService.h"
#include "liveops/ITimerService.h"

#include <map>

// Goes by the device's clock. It holds the countdowns that it is given, but doesn't count them down yet.
class TimerService final : public AbstractService, public ITimerService {
public:
	bool isDirty() override {
		NotBuilt("clock rewards");
		return false;
	}
	double RemoteLastUpdatedTime() override {
		NotBuilt("clock rewards");
		return 0;
	}
	engine::DateTime RemoteLastUpdatedLocalTime() override {
		NotBuilt("clock rewards");
		return {};
	}
	double RemoteLocalTimeDelta() override {
		NotBuilt("clock rewards");
		return 0;
	}
	void AddTimer(std::shared_ptr<TimerData> timerData, bool) override {
		NotBuilt("shops");
		m_timers.emplace(timerData->ID, timerData);
	}
	std::shared_ptr<TimerData> GetTimer(const std::string &timerID) override {
		auto timer = m_timers.find(timerID);
		return timer == m_timers.end() ? nullptr : timer->second;
	}
	void RemoveTimer(const std::string &) override { NotBuilt("shops"); }
	std::vector<std::string> GetTimerIDList() override {
		NotBuilt("shops");
		return {};
	}
	bool AddListener(const std::string &, TimerCallback) override {
		NotBuilt("shops");
		return false;
	}
	void RemoveListener(const std::string &) override { NotBuilt("shops"); }
	void RemoveAllListeners() override { NotBuilt("shops"); }
	bool HasListener(const std::string &) override {
		NotBuilt("shops");
		return false;
	}
	void StartTimer(const std::string &) override { NotBuilt("shops"); }
	void StopTimer(const std::string &) override { NotBuilt("shops"); }
	void UpdateRemoteTime() override { NotBuilt("clock rewards"); }
	bool IsRemoteTimeDirty() override {
		NotBuilt("clock rewards");
		return false;
	}
	void MarkRemoteTimeDirty() override { NotBuilt("clock rewards"); }
	void MarkRemoteTimeClear() override { NotBuilt("clock rewards"); }
	engine::DateTime UtcNow() override;
	void Awake() override { NotBuilt("shops"); }
	void Start() override { NotBuilt("shops"); }
	void Destroy() override { NotBuilt("shops"); }

private:
	std::map<std::string, std::shared_ptr<TimerData>> m_timers;
};
