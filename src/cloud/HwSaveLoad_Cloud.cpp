// The save files go up to the cloud in groups, and come down from it all at once.

#include "cloud/CloudFiles.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "foundation/Globals.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "save/SaveSwitches.h"
#include "sync/HwSyncManager.h"

#include <algorithm>

using engine::Format;
using engine::Log::Info;

namespace HwSaveLoad {

std::shared_ptr<HwCloudSaveManager> cloudManager;

// This is null as long as there is no manager.
ISaveWatcher *Watcher() {
	return cloudManager.get();
}

namespace {

using Ids = std::set<std::string>;

template <class List, class F>
Ids Those(const List &fileIds, F isWanted) {
	// The result is a set, so a file that is listed twice is wanted once.
	Ids wanted;
	std::ranges::copy_if(fileIds, std::inserter(wanted, wanted.end()), isWanted);
	return wanted;
}

bool GoesUp(const std::string &fileId) {
	return !excludeFromCloud.contains(fileId);
}

bool IsCore(const std::string &fileId) {
	return std::ranges::find(coreFiles, fileId) != coreFiles.end();
}

bool IsOfOldEvent(const std::string &fileId) {
	// A file that isn't a known level, or is a level outside of events, is never old. With no
	// event under way every event level is.
	auto *level = LevelDataManager::LevelData.TryGetValue(fileId);
	if (!level || !(*level)->IsEventLevel())
		return false;
	if (!HwEventManager::GetEventUnderWay())
		return true;
	// Until the event has loaded, any of these levels may be its own.
	return HwEventManager::eventDefinition && HwEventManager::eventDefinition->GetLevelId() != fileId;
}

// The core files go first, then the camp, then all the rest together. With a core file, the camp
// and two levels pending, that makes three groups: the core file, the camp, and both levels.
Ids NextGroup(const Ids &pending) {
	if (HasCoreFiles(pending))
		return ExtractCoreFiles(pending);
	if (HasCamp(pending))
		return ExtractCamp(pending);
	// Levels of old events are struck off the manager's set without being uploaded, but only once
	// no core file and no camp is left. The set passed in is the caller's own, so it still holds
	// them and they are filtered out below.
	cloudManager->ClearPending(ExtractOldEvents(pending));
	return DiscardOldEvents(pending);
}

// A file that the game state doesn't hold goes up as an empty document.
std::optional<std::string> Encode(const std::string &fileId) {
	return Compress(HwSyncManager::Instance->GetGameState(fileId).WriteToJson());
}

bool CanSave() {
	return cloudManager && cloudManager->CanSave();
}

} // namespace

// ---- Which files ----

bool HasCoreFiles(const Ids &fileIds) {
	return std::ranges::any_of(fileIds, IsCore);
}

Ids ExtractCoreFiles(const Ids &fileIds) {
	return Those(fileIds, IsCore);
}

bool HasCamp(const Ids &fileIds) {
	return fileIds.contains(Globals::k_homeLevelID);
}

Ids ExtractCamp(const Ids &fileIds) {
	return HasCamp(fileIds) ? Ids{Globals::k_homeLevelID} : Ids();
}

Ids ExtractOldEvents(const Ids &fileIds) {
	return Those(fileIds, IsOfOldEvent);
}

Ids DiscardOldEvents(const Ids &fileIds) {
	return Those(fileIds, std::not_fn(IsOfOldEvent));
}

std::set<std::string> GetCloudFileIds() {
	return HwSyncManager::Instance ? Those(HwSyncManager::Instance->GetFilenames(), GoesUp) : Ids();
}

EncodedFiles GetCloudPendingData(const std::set<std::string> &except) {
	auto isWanted = [&](const std::string &fileId) { return GoesUp(fileId) && !except.contains(fileId); };
	EncodedFiles files;
	for (const std::string &fileId : NextGroup(Those(cloudManager->GetPending(), isWanted)))
		if (std::optional<std::string> value = Encode(fileId))
			files.emplace(fileId, std::move(*value));
	return files;
}

std::optional<EncodedFiles> GetCloudFullData() {
	EncodedFiles files;
	for (const std::string &fileId : GetCloudFileIds()) {
		// Only the core files and the camp go in the full upload. Callers mark all files as
		// pending beforehand, so that the levels follow in groups.
		if (!IsCore(fileId) && fileId != Globals::k_homeLevelID)
			continue;
		std::optional<std::string> value = Encode(fileId);
		if (!value) {
			Globals::RecordException("CloudSaveCompressFail", "Cloud save failed to compress file: " + fileId);
			return std::nullopt;
		}
		files.emplace(fileId, std::move(*value));
	}
	return files;
}

// ---- Up ----

void UploadPendingGroups(engine::Callback<std::optional<bool>> callback) {
	// None means that there was nothing to send or that the copy can't be used now. False means
	// that an upload was refused or has failed.
	if (!CanSave()) {
		Info("[Save] Cannot do cloud save pending right now.");
		return callback(std::nullopt);
	}
	// Nothing is encoded for an upload that would be refused.
	if (!cloudManager->CanStartUpload())
		return callback(false);
	// The group is picked and encoded anew in each round, so files that were saved during the last
	// upload are taken along.
	EncodedFiles group = GetCloudPendingData();
	if (group.empty()) {
		Info("[Save] There is no pending data to save.");
		return callback(std::nullopt);
	}
	Info(Format("[Save] Saving {0} pending data to cloud.", group.size()));
	cloudManager->Save(std::move(group), true, [callback](bool isUploaded) {
		// One group follows the other until nothing is pending. The first failure ends the chain,
		// and what has not gone up waits for a later call.
		if (isUploaded && cloudManager->HasPending())
			UploadPendingGroups(callback);
		else
			callback(isUploaded);
	});
}

void CloudSavePending(engine::Callback<bool> callback) {
	UploadPendingGroups([callback](std::optional<bool> isUploaded) {
		// When no upload was tried, the callback isn't called.
		if (isUploaded)
			callback(*isUploaded);
	});
}

void CloudSave(const std::vector<std::string> &filenames, engine::Callback<bool> callback) {
	Ids fileIds = Those(filenames, GoesUp);
	if (fileIds.empty()) {
		Info("[Save] Nothing to upload to cloud");
		return callback(true);
	}
	// The files are noted before it is known whether they can go up. Those saved while the copy is
	// inactive are thus not forgotten.
	if (cloudManager)
		cloudManager->SetPending(fileIds);
	if (!CanSave())
		return Info("[Save] Cannot do cloud save right now.");
	Info(Format("[Save] Will try doing cloud save for {0} files.", fileIds.size()));
	CloudSavePending(std::move(callback));
}

void CloudSaveAll(engine::Callback<bool> callback) {
	if (!CanSave())
		return Info("[Save] Cannot do cloud save all right now.");
	Info("[Save] Saving all save data to cloud.");
	std::optional<EncodedFiles> files = GetCloudFullData();
	if (!files)
		return callback(false);
	// This comes after the encoding, so a failure there leaves the pending set as it was.
	cloudManager->ReplacePending(GetCloudFileIds());
	// Another device may have brought its game into the account by now. A partial upload gives way to that.
	cloudManager->Save(std::move(*files), true, [callback](bool isUploaded) {
		if (isUploaded)
			CloudSavePending(callback);
		else
			callback(false);
	});
}

// ---- Down ----

bool ReplaceAllFiles(FileDocuments files) {
	// Both refusals come before any file is touched.
	if (SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION || !HwSyncManager::Instance)
		return false;
	SyncFiles documents;
	for (auto &[fileId, document] : files)
		documents.emplace_back(fileId, std::make_shared<HwSyncObject>(std::move(document)));
	if (!HwSyncManager::Instance->ReplaceAllData(documents))
		return false;
	// Saving is switched on only after the whole set has been replaced.
	HwSyncManager::SetEnabled(true);
	return true;
}

bool ReplaceLocalBinarySaveFilesWithCloudData(std::string_view cloudJson) {
	// The download is checked first, so a bad one leaves both the game and the copy's active state
	// alone.
	std::optional<HwCloudSaveManager::Download> download = HwCloudSaveManager::ReadDownload(cloudJson);
	if (!download)
		return false;
	// Nothing says that these files belong with those of this device's copy.
	if (cloudManager && cloudManager->isActive())
		cloudManager->Deactivate();
	// The copy is already inactive here, and stays so even if the files can't be replaced.
	return ReplaceAllFiles(std::move(download->files));
}

} // namespace HwSaveLoad
