#pragma once

#include "framework/AbstractService.h"
#include "liveops/ITimerService.h"

// Goes by the device's clock, and has no countdowns yet.
class TimerService final : public AbstractService, public ITimerService {
public:
	bool isDirty() override { return false; }
	double RemoteLastUpdatedTime() override { return 0; }
	engine::DateTime RemoteLastUpdatedLocalTime() override { return {}; }
	double RemoteLocalTimeDelta() override { return 0; }
	void AddTimer(std::shared_ptr<TimerData>, bool) override {}
	std::shared_ptr<TimerData> GetTimer(const std::string &) override { return nullptr; }
	void RemoveTimer(const std::string &) override {}
	std::vector<std::string> GetTimerIDList() override { return {}; }
	bool AddListener(const std::string &, TimerCallback) override { return false; }
	void RemoveListener(const std::string &) override {}
	void RemoveAllListeners() override {}
	bool HasListener(const std::string &) override { return false; }
	void StartTimer(const std::string &) override {}
	void StopTimer(const std::string &) override {}
	void UpdateRemoteTime() override {}
	bool IsRemoteTimeDirty() override { return false; }
	void MarkRemoteTimeDirty() override {}
	void MarkRemoteTimeClear() override {}
	engine::DateTime UtcNow() override;
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
