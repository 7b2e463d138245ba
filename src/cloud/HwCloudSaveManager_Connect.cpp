// The player connects this device to their account, and chooses between its game and the one in the cloud.

#include "cloud/CloudFiles.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/log/Log.h"
#include "foundation/Reports.h"
#include "sync/backend/GameBackend.h"
#include "sync/backend/PersistencyGBSModule.h"

using engine::Log::Info;

// ---- The link ----

void HwCloudSaveManager::Activate(const std::string &accessToken, ActivationCallback callback) {
	if (!isReady()) {
		Info("[CloudSave] Is not authenticated with backend");
		return callback(Result::Fail_NotAuthenticated, nullptr);
	}
	// Once it is linked, this device writes into the account's copy, which may hold another game. It must not do so
	// even when it is killed before the answer comes.
	if (!StoreInactive())
		return callback(Result::Fail_Backend, nullptr);
	if (m_isSyncing)
		m_afterUpload = [this, accessToken, callback] { Link(accessToken, callback); };
	else
		Link(accessToken, callback);
}

void HwCloudSaveManager::Link(const std::string &accessToken, ActivationCallback callback) {
	auto onError = [this, callback, period = m_period](const GameBackendServiceException &failure) {
		Info("[CloudSave] Device mapping won't be tried");
		Info(std::string("[CloudSave] Error while activating with backend: ") + failure.what());
		if (period == m_period)
			callback(Result::Fail_Backend, nullptr);
	};
	auto onSuccess = [this, callback, onError, period = m_period](const PersistencyGBSModule::RemoteData &remoteData) {
		// Such a reply doesn't say that the account has no game.
		if (remoteData.isUnread)
			onError(GameBackendServiceException("The account's data can't be read."));
		else if (period == m_period)
			OnLinked(remoteData, callback);
	};
	if (std::shared_ptr<PersistencyGBSModule> module = GameBackend::PersistencyModule())
		module->SyncDataWithFacebookAuth(accessToken, {Self(), onSuccess}, {Self(), onError});
	else
		onError(GameBackendServiceException("There is no persistency module."));
}

void HwCloudSaveManager::OnLinked(const Texts &remoteData, const ActivationCallback &callback) {
	Info("[CloudSave] Activation with backend succeeded");
	// Files without their metadata can't be offered, but this game's must not join them either.
	bool hasFiles = !HwCloudHandler::ExtractSaveDataFromRemoteData(remoteData).value_or("").empty();
	if (!HwCloudHandler::HasRemoteSaveData(remoteData) && !hasFiles) {
		Info("[CloudSave] No mismatch");
		m_saveData.IsActive = true;
		AddPending(HwSaveLoad::GetCloudFileIds());
		PersistData();
		return callback(Result::Success, nullptr);
	}
	Info("[CloudSave] Mismatch!");
	std::shared_ptr<HwCloudSaveMismatch> mismatch = HwCloudHandler::CreateMismatchData(remoteData);
	if (mismatch)
		mismatch->period = m_period;
	else
		Info("[CloudSave] Cloudn't create mismatch data");
	callback(mismatch ? Result::Mismatch_Found : Result::Fail_Mismatch_Not_Created, mismatch);
}

// ---- The choice ----

void HwCloudSaveManager::ResolveMismatch(const HwCloudSaveMismatch &mismatch, HwCloudSaveMismatch::Action action,
										 engine::Callback<bool> callback) {
	// After a logout, another login or another choice, the two games may no longer be those that the player has seen.
	if (action != HwCloudSaveMismatch::Action::KeepLocalAndDisconnect && mismatch.period != m_period) {
		Info("[CloudSave] The choice is out of date, and no game is replaced.");
		return callback(false);
	}
	switch (action) {
	case HwCloudSaveMismatch::Action::LoadFromRemote:
		return Restore(mismatch, callback);
	case HwCloudSaveMismatch::Action::OverrideRemoteWithLocal:
		return OverwriteRemote(std::move(callback));
	case HwCloudSaveMismatch::Action::KeepLocalAndDisconnect:
		StoreInactive();
		return callback(true);
	}
}

// Until the full upload has driven the other game out, a partial one would mix the two. So the copy is active only
// from then on.
void HwCloudSaveManager::OverwriteRemote(engine::Callback<bool> callback) {
	if (!StoreInactive() || !IsGameAtHand() || !CanStartUpload())
		return callback(false);
	Info("[Save] Saving all save data to cloud.");
	std::optional<HwSaveLoad::EncodedFiles> files = HwSaveLoad::GetCloudFullData();
	if (!files)
		return callback(false);
	ReplacePending(HwSaveLoad::GetCloudFileIds());
	Upload(std::move(*files), false, [this, callback, period = m_period](bool isAccepted) {
		if (!isAccepted || period != m_period)
			return callback(false);
		m_saveData.IsActive = true;
		PersistData();
		HwSaveLoad::UploadPendingGroups([this, callback](std::optional<bool>) { callback(isActive()); });
	});
}

void HwCloudSaveManager::Restore(const HwCloudSaveMismatch &mismatch, const engine::Callback<bool> &callback) {
	std::optional<std::string> envelope = HwCloudHandler::ExtractSaveDataFromRemoteData(mismatch.remoteData);
	if (!envelope)
		return callback(false);
	SaveData_Cloud state;
	state.IsActive = true;
	std::optional<Download> download = ReadDownload(*envelope);
	if (download)
		download->files.emplace_back(HwSaveLoad::CLOUD_STATE, state.Export());
	if (!download || !HwSaveLoad::ReplaceAllFiles(std::move(download->files))) {
		Globals::ReportError("Failed to save remote cloud data! Deactivating cloud saves...");
		Deactivate();
		return callback(false);
	}
	m_saveData = state;
	m_period++;
	// What is known of earlier uploads is about the game that is gone.
	m_lastSync.reset();
	m_lastSuccessfullSync.reset();
	callback(true);
	// The cloud gets today's form of its files. Their metadata is that of the game which was just reloaded.
	if (download->hadLegacyRecords)
		HwSaveLoad::CloudSaveAll();
}
