#include "save/HwSaveLoad.h"

#include "engine/core/Guard.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "save/HwLocalSaveManager.h"
#include "save/ISaveWatcher.h"
#include "save/OneWrite.h"
#include "save/SaveSwitches.h"
#include "save/records/SaveRecord.h"
#include "sync/HwSyncManager.h"

#include <algorithm>
#include <optional>
#include <ranges>

using engine::Log::Error;

namespace HwSaveLoad {

std::shared_ptr<HwLocalSaveManager> localManager = std::make_shared<HwLocalSaveManager>("");

namespace {

// What goes into the store together.
struct Write {
	std::vector<SyncAction> steps;
	std::vector<std::string> namesForCloud;
	// Whether the board of the level in play belongs to it. It does so, too, when no record could be made of that.
	bool hasBoard = false;

	void Add(Write later) {
		std::ranges::move(later.steps, std::back_inserter(steps));
		std::ranges::move(later.namesForCloud, std::back_inserter(namesForCloud));
		hasBoard |= later.hasBoard;
	}
};

// The write that is being gathered, if there is one.
Write *s_gathered = nullptr;
// What was saved in this frame without the board, and waits for it.
std::optional<Write> s_waiting;

const std::string &FileOf(const SyncAction &step) {
	return step.Patch().front().first;
}

// The cloud copy keeps its own books, which tell nothing of the game.
bool HoldsGame(const Write &write) {
	return !std::ranges::all_of(write.steps,
								[](const SyncAction &step) { return excludeFromCloud.contains(FileOf(step)); });
}

bool Commit(HwSyncManager &store, Write write, FailedWrite failure = FailedWrite::EndsTheGame) {
	if (write.steps.empty())
		return true;
	if (HoldsGame(write)) {
		Write whole = std::exchange(s_waiting, {}).value_or(Write());
		whole.Add(std::move(write));
		if (!whole.hasBoard && !FileOfLevelInPlay().empty()) {
			s_waiting = std::move(whole);
			return true;
		}
		write = std::move(whole);
	}
	// The files become pending in their own write, so that no crash leaves a change that would never go up.
	ISaveWatcher *watcher = write.namesForCloud.empty() ? nullptr : Watcher();
	if (std::shared_ptr<const ISaveFile> state = watcher ? watcher->OnFilesChanging(write.namesForCloud) : nullptr)
		write.steps.push_back(SyncAction_ReplaceFile(CLOUD_STATE, state->Export()));
	HwSyncAction files(SyncType::Asynchronous);
	for (SyncAction &step : write.steps)
		files.Add(std::move(step));
	bool isTaken = store.ApplyActionToGameState(std::move(files));
	bool isStored = false;
	if (failure == FailedWrite::EndsTheGame)
		store.Flush([&](bool answer) { isStored = answer && isTaken; });
	else if (failure == FailedWrite::IsKnownSoon)
		isStored = store.TryFlush(ISyncCommand::PATIENCE_OF_PLAYERS) && isTaken;
	else
		isStored = store.TryFlush() && isTaken;
	if (isStored && watcher)
		watcher->OnFilesStored(write.namesForCloud);
	return isStored;
}

// The file as it will be stored: what is gathered comes before what waits, and that before what the store has.
const HwSyncObject &DocumentOf(HwSyncManager &store, std::string_view fileId) {
	static const HwSyncObject s_cleared;
	for (const Write *write : {s_gathered, s_waiting ? &*s_waiting : nullptr})
		if (write)
			for (const SyncAction &step : std::views::reverse(write->steps))
				if (FileOf(step) == fileId)
					return step.ServerActionType() == SyncCommandType::clear_file ? s_cleared
																				  : *step.Patch().front().second;
	return store.GetGameState(fileId);
}

bool SaveDocuments(HwSyncManager &store, const SaveObjects &saveObjs, bool triggerCloud) {
	Write own;
	Write &write = s_gathered ? *s_gathered : own;
	const std::string board = FileOfLevelInPlay();
	bool isComplete = true;
	for (const auto &[fileId, record] : saveObjs) {
		if (!record)
			continue;
		write.hasBoard |= fileId == board;
		try {
			write.steps.push_back(SyncAction_ReplaceFile(fileId, record->Export()));
			if (triggerCloud)
				write.namesForCloud.push_back(fileId);
		} catch (const std::exception &failure) {
			engine::Log::Exception(failure);
			Error("[Save] Failed to serialize " + fileId);
			isComplete = false;
		}
	}
	return Commit(store, std::move(own)) && isComplete;
}

// Each file is stored as it comes, and then the board comes after them.
bool SaveBinaryFiles(const SaveObjects &saveObjs) {
	const std::string board = FileOfLevelInPlay();
	if (std::ranges::find(saveObjs, board, &SaveObjects::value_type::first) != saveObjs.end())
		s_waiting.reset();
	else if (!board.empty())
		s_waiting.emplace();
	bool isComplete = true;
	bool hasRoom = true;
	for (const auto &[fileId, record] : saveObjs) {
		if (!record)
			continue;
		if (std::optional<std::string> bytes = Serialize(*record)) {
			hasRoom &= localManager->SaveBinaryData(*bytes, fileId);
		} else {
			Error("[Save] Failed to serialize " + fileId);
			isComplete = false;
		}
	}
	if (hasRoom)
		localManager->SaveRefused();
	return isComplete;
}

// What can't be read counts as never saved, and a new game will take its place: a copy stays for those who help.
bool LoadDocument(HwSyncManager &store, ISaveFile &record, const std::string &fileId) {
	const HwSyncObject &document = DocumentOf(store, fileId);
	if (document.IsEmpty())
		return false;
	try {
		record.Import(document);
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		Error("[Save] Error while deserializing " + fileId + ".");
		localManager->KeepCopy(fileId, document.WriteToJson());
		if (Watcher())
			Watcher()->OnFileUnreadable(fileId);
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
	if (HwSyncManager *store = HwSyncManager::InUse())
		return SaveDocuments(*store, saveObjs, triggerCloud);
	return SaveBinaryFiles(saveObjs);
}

bool Save(std::shared_ptr<const ISaveFile> data, const std::string &fileId, bool triggerCloud) {
	return Save(SaveObjects{{fileId, std::move(data)}}, triggerCloud);
}

bool InOneWrite(const engine::Callback<> &saves, FailedWrite failure) {
	HwSyncManager *store = HwSyncManager::InUse();
	if (!store || s_gathered) {
		saves();
		return true;
	}
	Write write;
	s_gathered = &write;
	try {
		saves();
	} catch (...) {
		s_gathered = nullptr;
		throw;
	}
	s_gathered = nullptr;
	return Commit(*store, std::move(write), failure);
}

void StoreWhatWaits() {
	if (SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION)
		ForgetWhatWaits();
	if (s_waiting && !FileOfLevelInPlay().empty())
		engine::Guarded("StoreWhatWaits", AutoSaveLevel);
	// Nobody plays that level any more, or its save broke off.
	std::optional<Write> rest = std::exchange(s_waiting, {});
	if (HwSyncManager *store = HwSyncManager::InUse(); store && rest) {
		rest->hasBoard = true;
		Commit(*store, std::move(*rest));
	}
}

void ForgetWhatWaits() {
	s_waiting.reset();
}

bool LoadInto(ISaveFile &record, std::string_view fileId) {
	if (HwSyncManager *store = HwSyncManager::InUse())
		return LoadDocument(*store, record, std::string(fileId));
	return LoadBinaryFile(record, std::string(fileId));
}

bool HasGameData(std::string_view levelId) {
	if (HwSyncManager *store = HwSyncManager::InUse())
		return !DocumentOf(*store, levelId).IsEmpty();
	return localManager->HasBinaryFile(std::string(levelId));
}

void ClearGameData(const std::string &fileId) {
	if (SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION)
		return;
	if (HwSyncManager::InUse()) {
		InOneWrite([&] {
			s_gathered->steps.push_back(SyncAction_ClearFile(fileId));
			s_gathered->hasBoard |= fileId == FileOfLevelInPlay();
			s_gathered->namesForCloud.push_back(fileId);
		});
		return;
	}
	// Nothing goes up without the database, but the file is noted as pending before it is gone.
	if (Watcher())
		Watcher()->OnFilesStored({fileId});
	localManager->DeleteBinaryFile(fileId);
}

void ForceDeleteCorruptedFile(const std::string &levelID) {
	HwSyncManager::SetEnableFileProtection(false);
	ClearGameData(levelID);
	HwSyncManager::SetEnableFileProtection(true);
}

} // namespace HwSaveLoad
