/*
 * Moves the old save files, one for each record, into the database.
 * MigrateAllSaveFilesToSyncManager reads the files, turns them into documents, stores those in one
 * batch and removes the old files only after a good answer. When storing fails, the database is
 * deleted and the old files stay, so the migration can be tried again. The callback gets true also
 * when there was nothing to take over.
 */
#include "engine/files/Files.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveRecord.h"
#include "sync/HwSyncManagerSQLite.h"
#include "sync/Sqlite.h"

#include <algorithm>

namespace HwSaveLoad {

namespace {

// Under this name the camp's statistics lay long ago.
constexpr const char *OLD_HOME_STATS = "Level_Home_homeStats";

// Throws where no SQLite store was set up, and so do IsMigrated and the failure path below.
HwSyncManagerSQLite &Database() {
	if (auto *database = dynamic_cast<HwSyncManagerSQLite *>(HwSyncManager::Instance.get()))
		return *database;
	throw engine::Exception("There is no database for saves");
}

// What was not taken over is kept for those who help.
void PutOldFilesAway(const FileBytes &saveData) {
	std::vector<std::string> migrated = HwSyncManager::Instance->GetFilenames();
	// It is never taken over, yet it counts as migrated here, so it is deleted without being kept.
	migrated.push_back(OLD_HOME_STATS);
	// A file that the store lacks is deleted only after KeepFile has succeeded; otherwise it stays
	// where it is.
	for (const auto &[fileId, bytes] : saveData) {
		if (std::find(migrated.begin(), migrated.end(), fileId) != migrated.end() || localManager->KeepFile(fileId))
			localManager->DeleteBinaryFile(fileId);
	}
	SendSaveEvent("delete_binary");
}

} // namespace

bool IsMigrated() {
	return !Database().IsEmpty();
}

bool HasDbFile() {
	return HwFileHandler::Exists(SqliteUtilities::GetPathToDatabaseFile(HwSyncManagerSQLite::DB_NAME));
}

int GetBinaryFileCount() {
	try {
		return localManager->GetBinaryFileCount();
	} catch (const engine::FileError &failure) {
		engine::Log::Exception(failure);
		// This sets a failed count apart from 0, a folder without save files.
		return -1;
	}
}

void MigrateAllSaveFilesToSyncManager(engine::Callback<bool> callback) {
	if (!localManager->HasFolder()) {
		SendSaveEvent("no_directory");
		HwSaveDirectory::Clear();
		callback(true);
		return;
	}
	FileBytes saveData = localManager->LoadAllBinaryData();
	if (saveData.empty()) {
		SendSaveEvent("no_binary");
		engine::CrashReporter::Log(
			"[MIGRATE] No binary files to migrate. Player is already migrated or this is a new user.");
		callback(true);
		return;
	}
	MigrateSaveDataToSyncManager(saveData, [saveData, callback](bool isStored) {
		if (isStored) {
			engine::CrashReporter::Log("[MIGRATE] Migrated save files to local database.");
			PutOldFilesAway(saveData);
		} else {
			SendSaveEvent("delete_db");
			Globals::RecordException(
				"MigrationSaveFail",
				"Failed to migrate save files! Local binary files will be preserved for now. Error=" +
					Database().ErrorCode());
			// IsMigrated takes any database that is not empty for a finished migration, so a
			// partly filled one must not stay. The error code is read before this.
			Database().DeleteDatabase();
		}
		callback(isStored);
	});
}

void MigrateSaveDataToSyncManager(const FileBytes &saveData, engine::Callback<bool> callback) {
	FileDocuments documents = DeserializeSaveDataIntoSyncObjects(saveData);
	if (documents.empty()) {
		SendSaveEvent("syncdata_fail");
		Globals::RecordException("MigrationSerializeFail",
								 "We found binary save files but they all failed to deserialize. That's probably bad. "
								 "Treat this as a new user.");
		// After true, MigrateAllSaveFilesToSyncManager goes on to PutOldFilesAway, which sets the
		// unreadable files aside.
		callback(true);
		return;
	}
	SaveAllSyncObjects(std::move(documents), std::move(callback));
}

FileDocuments DeserializeSaveDataIntoSyncObjects(const FileBytes &saveData) {
	FileDocuments documents;
	for (const auto &[fileId, bytes] : saveData) {
		// GetDataType would take this name for a level, as it ends in "homeStats" and not in
		// "_stats".
		if (fileId == OLD_HOME_STATS)
			continue;
		// The try sits inside the loop so that a broken file costs only itself: of 10 files with
		// one broken, 9 documents come back.
		try {
			std::unique_ptr<ISaveFile> record = GetDataType(fileId);
			HwBinaryReader reader(bytes);
			record->Read(reader);
			documents.emplace_back(fileId, record->Export());
		} catch (const std::exception &failure) {
			engine::Log::Exception(failure);
			Globals::RecordException("MigrationSerializeFail", "Failed to deserialize: " + fileId);
		}
	}
	return documents;
}

// The callback is handed on without a move, because the refusal below still has to call it.
void SaveAllSyncObjects(FileDocuments syncData, engine::Callback<bool> callback) {
	HwSyncAction files(SyncType::Synchronous);
	for (auto &[fileId, document] : syncData)
		files.Add(SyncAction_ReplaceFile(fileId, std::move(document)));
	// The answer is that of the flush which the batch itself runs: a later one would find nothing to do.
	if (!HwSyncManager::Instance->ApplyActionToGameState(std::move(files), callback)) {
		engine::CrashReporter::Log("Failed to apply sync data to game state");
		SendSaveEvent("apply_fail");
		callback(false);
	}
}

} // namespace HwSaveLoad
