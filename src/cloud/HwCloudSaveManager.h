#pragma once

#include "cloud/HwCloudHandler.h"
#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "save/ISaveWatcher.h"
#include "save/records/SaveData_Cloud.h"
#include "sync/HwSyncObject.h"

#include <string_view>

// The cloud copy of the player's save. While it is active, the files that were saved go up; while it is not, they are
// only noted. docs/cloud.md tells why each step comes where it does.
//
// Whenever the program is killed or the network fails, the device holds one whole game and the cloud never mixes two.
// So the copy is stored as active only while the cloud holds no other game than this one.
class HwCloudSaveManager : public engine::Referable, public ISaveWatcher {
public:
	enum class Result {
		Success,
		Fail_NotAuthenticated,
		Mismatch_Found,
		Fail_Backend,
		Apply_Fix_Fail,
		Fail_Mismatch_Not_Created
	};
	struct SyncInfo {
		// The time is local.
		engine::DateTime time;
		bool didFail = false;
	};
	using Ids = std::set<std::string>;
	using Texts = HwCloudHandler::Texts;
	using ActivationCallback = engine::Callback<Result, std::shared_ptr<HwCloudSaveMismatch>>;

	static constexpr int k_firstTimeConnectGemBonus = 25;

	// Reads the stored state and signs in. It calls back after each sign-in, and after each one that has failed.
	void Initialize(engine::Callback<> callback);
	// Reads a camp that is still to go up from an earlier run, so that a damaged one is noticed before it does.
	void CheckPendingCamp();
	void OnApplicationPause();

	// Whether the backend has signed the player in.
	bool isReady() const;
	bool isActive() const { return m_saveData.IsActive; }
	bool isSyncing() const { return m_isSyncing; }
	bool CanSave() const { return isActive() && IsGameAtHand(); }
	bool didLastSyncFail() const { return HasPending() || (m_lastSync && m_lastSync->didFail); }
	// Whether the player is to be warned that the copy may be older than their game.
	bool IsFallingBehind() const { return !m_isSyncing && isActive() && (!isReady() || didLastSyncFail()); }
	// Both know of this run only.
	const std::optional<SyncInfo> &lastSync() const { return m_lastSync; }
	const std::optional<SyncInfo> &lastSuccessfullSync() const { return m_lastSuccessfullSync; }
	// The flag is kept with the device's settings, and stored at once.
	bool collectedFirstTimeGemBonus() const;
	void SetCollectedFirstTimeGemBonus(bool isCollected);

	// The files that wait to go up. A set that has changed is stored at once.
	const Ids &pendingData() const { return m_saveData.PendingFiles; }
	const Ids &GetPending() const { return pendingData(); }
	bool HasPending() const { return !GetPending().empty(); }
	void SetPending(const Ids &ids);
	void ClearPending(const Ids &ids);
	void ClearPendingAll() { ReplacePending({}); }
	void ReplacePending(Ids ids);
	// False when the disk refuses it; it then goes with the next save.
	bool PersistData();

	// One upload of encoded files. While another one is under way it is refused.
	void Save(Texts files, bool isPartial, engine::Callback<bool> callback);
	// False, after a line in the log, while an upload is under way.
	bool CanStartUpload() const;

	// Switches the copy on for the player who has logged in. A game that lies there already comes with the result, and
	// the copy is inactive until the player has chosen. An activation is not answered when a later one or a
	// deactivation has overtaken it.
	void Activate(const std::string &accessToken, ActivationCallback callback);
	void Deactivate();
	// Carries out the player's choice. When the cloud's game was taken, the callback must reload the game. A mismatch
	// replaces a game once at most, and none after a later activation or a deactivation.
	void ResolveMismatch(const HwCloudSaveMismatch &mismatch, HwCloudSaveMismatch::Action action,
						 engine::Callback<bool> callback);

	// Reading a download
	using Documents = std::vector<std::pair<std::string, HwSyncObject>>;
	struct CloudSaveSplitData {
		// These are records as older versions wrote them.
		std::map<std::string, std::string> dataBinary;
		Documents dataSyncObject;
	};
	struct Download {
		Documents files;
		bool hadLegacyRecords = false;
	};
	static std::optional<Texts> DeserializeSaveString(std::string_view json);
	// Leaves out what is empty or can't be read.
	static CloudSaveSplitData SplitMigratedData(const Texts &files);
	static std::optional<std::string> TryConvertFromBase64(std::string_view text);
	static std::optional<HwSyncObject> TryConvertFromJson(std::string_view text);
	// Reads and checks every file of an envelope, and changes nothing of the running game. None when it holds no whole
	// game. A damaged file of an ordinary level is reported and left out.
	static std::optional<Download> ReadDownload(std::string_view json);

	std::shared_ptr<const ISaveFile> OnFilesChanging(const FileIds &fileIds) override;
	void OnFilesStored(const FileIds &fileIds) override;
	void OnFileUnreadable(const std::string &fileId) override;

private:
	// Older versions kept the active flag under this key of the key-value store.
	static constexpr const char *OLD_ACTIVE_FLAG = "is_cloud_sync_enabled";

	engine::Ref<HwCloudSaveManager> Self() { return this; }
	void TakeOverOldSyncTime();
	void TakeOverOldStorage();
	void OnAuthenticated(engine::Callback<> callback);

	// Whether there is a backend to ask, and a loaded game in a database that works.
	bool IsGameAtHand() const;
	// Changes the set in memory only, and says whether it has grown.
	bool AddPending(const Ids &ids);
	// False when the disk may still say that the copy is active.
	bool StoreInactive();
	void Upload(Texts files, bool isPartial, engine::Callback<bool> callback);
	void OnUploaded(const Ids &ids, HwCloudHandler::Result result);

	void Link(const std::string &accessToken, ActivationCallback callback);
	void OnLinked(const Texts &remoteData, const ActivationCallback &callback);
	void OverwriteRemote(engine::Callback<bool> callback);
	void Restore(const HwCloudSaveMismatch &mismatch, const engine::Callback<bool> &callback);

	SaveData_Cloud m_saveData;
	bool m_isSyncing = false;
	// What the upload under way carries of these files is out of date already.
	Ids m_savedDuringUpload;
	// An activation waits here for the upload under way.
	engine::Callback<> m_afterUpload;
	// Counts how often the copy was switched off or the game replaced. An answer to a question from before then must
	// not switch it again.
	uint32_t m_period = 0;
	std::optional<SyncInfo> m_lastSync;
	std::optional<SyncInfo> m_lastSuccessfullSync;
};
ENUM_NAMES(HwCloudSaveManager::Result, Success, Fail_NotAuthenticated, Mismatch_Found, Fail_Backend, Apply_Fix_Fail,
		   Fail_Mismatch_Not_Created)
