#pragma once

#include "engine/core/Callback.h"
#include "foundation/NotBuilt.h"

#include <memory>
#include <set>
#include <string>

struct SaveData_Cloud;

// The cloud copy of the player's save. It never gets ready yet, so nothing is uploaded.
class HwCloudSaveManager {
public:
	static constexpr int k_firstTimeConnectGemBonus = 25;

	// Calls back once the backend has signed the player in.
	void Initialize(engine::Callback<>) { NotBuilt("cloud"); }
	bool isReady() const {
		NotBuilt("cloud");
		return false;
	}
	bool isActive() const {
		NotBuilt("cloud");
		return false;
	}
	bool isSyncing() const {
		NotBuilt("cloud");
		return false;
	}
	bool HasPending() const {
		NotBuilt("cloud");
		return false;
	}
	bool CanSave() const {
		NotBuilt("cloud");
		return false;
	}
	void SetPending(const std::set<std::string> &) { NotBuilt("cloud"); }
	void ClearPending(const std::set<std::string> &) { NotBuilt("cloud"); }
	void ClearPendingAll() { NotBuilt("cloud"); }
	void PersistData() { NotBuilt("cloud"); }
	void OnApplicationPause() { NotBuilt("cloud"); }
};
