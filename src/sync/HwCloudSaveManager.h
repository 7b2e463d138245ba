#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "foundation/NotBuilt.h"

#include <memory>
#include <set>
#include <string>

struct HwCloudSaveMismatch;
struct SaveData_Cloud;

// The cloud copy of the player's save. It never gets ready yet, so nothing is uploaded.
class HwCloudSaveManager {
public:
	enum class Result {
		Success,
		Fail_NotAuthenticated,
		Mismatch_Found,
		Fail_Backend,
		Apply_Fix_Fail,
		Fail_Mismatch_Not_Created
	};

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

	// Switches the cloud copy on for the player who has logged in. A game that lies there already comes with the
	// result.
	void Activate(const std::string &accessToken,
				  engine::Callback<Result, std::shared_ptr<HwCloudSaveMismatch>> callback);
	void Deactivate();
	// The flag is kept with the device's settings, and stored at once.
	bool collectedFirstTimeGemBonus() const;
	void SetCollectedFirstTimeGemBonus(bool isCollected);

	// What every activation answers while there is no backend to ask.
	Result standInResult = Result::Fail_NotAuthenticated;
};
ENUM_NAMES(HwCloudSaveManager::Result, Success, Fail_NotAuthenticated, Mismatch_Found, Fail_Backend, Apply_Fix_Fail,
		   Fail_Mismatch_Not_Created)
