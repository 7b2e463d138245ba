#include "save/HwSaveLoad.h"

#include "engine/core/CrashReporter.h"
#include "engine/core/Log.h"
#include "foundation/NotBuilt.h"
#include "save/HwLocalSaveManager.h"
#include "save/SaveSwitches.h"
#include "save/records/SaveRecord.h"
#include "sync/HwCloudSaveManager.h"
#include "sync/HwSyncManager.h"

using engine::Log::Error;

namespace HwSaveLoad {

std::shared_ptr<HwLocalSaveManager> localManager = std::make_shared<HwLocalSaveManager>("");
std::shared_ptr<HwCloudSaveManager> cloudManager;

namespace {

// None while each record is a file of its own.
HwSyncManager *Store() {
	return HwSyncManager::IsEnabled ? HwSyncManager::Instance.get() : nullptr;
}

bool SaveDocuments(HwSyncManager &store, const SaveObjects &saveObjs, bool triggerCloud) {
	HwSyncAction files(SyncType::Asynchronous);
	std::vector<std::string> names;
	bool isComplete = true;
	for (const auto &[fileId, record] : saveObjs) {
		if (!record)
			continue;
		try {
			files.Add(SyncAction_ReplaceFile(fileId, record->Export()));
			names.push_back(fileId);
		} catch (const std::exception &failure) {
			engine::Log::Exception(failure);
			Error("[Save] Failed to serialize " + fileId);
			isComplete = false;
		}
	}
	if (names.empty())
		return isComplete;
	bool isTaken = store.ApplyActionToGameState(std::move(files));
	bool isStored = false;
	store.Flush([&](bool answer) { isStored = answer && isTaken; });
	if (isStored && triggerCloud)
		CloudSave(names);
	return isStored && isComplete;
}

bool SaveBinaryFiles(const SaveObjects &saveObjs) {
	bool isComplete = true;
	for (const auto &[fileId, record] : saveObjs) {
		if (!record)
			continue;
		std::optional<std::string> bytes = Serialize(*record);
		if (!bytes)
			Error("[Save] Failed to serialize " + fileId);
		if (!bytes || !localManager->SaveBinaryData(*bytes, fileId))
			isComplete = false;
	}
	return isComplete;
}

// What can't be read counts as never saved, and a new game will take its place: a copy stays for those who help.
bool LoadDocument(HwSyncManager &store, ISaveFile &record, const std::string &fileId) {
	const HwSyncObject &document = store.GetGameState(fileId);
	if (document.IsEmpty())
		return false;
	try {
		record.Import(document);
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		Error("[Save] Error while deserializing " + fileId + ".");
		localManager->KeepCopy(fileId, document.WriteToJson());
		return false;
	}
	engine::CrashReporter::Log("Loaded file [" + fileId + "]");
	return true;
}

bool LoadBinaryFile(ISaveFile &record, const std::string &fileId) {
	std::optional<std::string> bytes = localManager->LoadBinaryData(fileId);
	if (!bytes)
		return false;
	if (DeserializeInto(record, *bytes))
		return true;
	Error("[Save] Error while deserializing " + fileId + ".");
	localManager->KeepCopy(fileId, *bytes);
	return false;
}

} // namespace

bool Save(const SaveObjects &saveObjs, bool triggerCloud) {
	if (SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION)
		return false;
	if (HwSyncManager *store = Store())
		return SaveDocuments(*store, saveObjs, triggerCloud);
	return SaveBinaryFiles(saveObjs);
}

bool Save(std::shared_ptr<const ISaveFile> data, const std::string &fileId, bool triggerCloud) {
	return Save(SaveObjects{{fileId, std::move(data)}}, triggerCloud);
}

bool LoadInto(ISaveFile &record, std::string_view fileId) {
	if (HwSyncManager *store = Store())
		return LoadDocument(*store, record, std::string(fileId));
	return LoadBinaryFile(record, std::string(fileId));
}

bool HasGameData(std::string_view levelId) {
	if (HwSyncManager *store = Store())
		return !store->GetGameState(levelId).IsEmpty();
	return localManager->HasBinaryFile(std::string(levelId));
}

void ClearGameData(const std::string &fileId) {
	if (SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION)
		return;
	if (HwSyncManager *store = Store()) {
		store->ApplyActionToGameState(SyncType::Asynchronous, SyncAction_ClearFile(fileId));
		store->Flush(nullptr);
	} else {
		localManager->DeleteBinaryFile(fileId);
	}
	CloudSave({fileId});
}

void ForceDeleteCorruptedFile(const std::string &levelID) {
	HwSyncManager::SetEnableFileProtection(false);
	ClearGameData(levelID);
	HwSyncManager::SetEnableFileProtection(true);
}

// The cloud copy

void CloudSave(const std::vector<std::string> &filenames, engine::Callback<bool> callback) {
	NotBuilt("cloud");
	callback(false);
}
void CloudSavePending(engine::Callback<bool> callback) {
	NotBuilt("cloud");
	callback(false);
}
void CloudSaveAll(engine::Callback<bool> callback) {
	NotBuilt("cloud");
	callback(false);
}

} // namespace HwSaveLoad
