#pragma once

#include "engine/core/Callback.h"

#include <memory>
#include <set>
#include <string>

struct SaveData_Cloud;

// The cloud copy of the player's save. It never gets ready yet, so nothing is uploaded.
class HwCloudSaveManager {
public:
	static constexpr int k_firstTimeConnectGemBonus = 25;

	// Calls back once the backend has signed the player in.
	void Initialize(engine::Callback<>) {}
	bool isReady() const { return false; }
	bool isActive() const { return false; }
	bool isSyncing() const { return false; }
	bool HasPending() const { return false; }
	bool CanSave() const { return false; }
	void SetPending(const std::set<std::string> &) {}
	void ClearPending(const std::set<std::string> &) {}
	void ClearPendingAll() {}
	void PersistData() {}
	void OnApplicationPause() {}
};
