/*
 * Finds where the saved game comes from and reports the end through two flags.
 * _didFinishGameDataLoad lets load step 12 pass; _didFailGameDataLoad holds it. Giving up the
 * database still counts as finished, while a database that can't be read is fatal. The answer may
 * come in a later frame, since step 12 keeps asking.
 */
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"
#include "save/HwSaveLoad.h"
#include "sync/HwSyncManager.h"

// The saved game, for load script 12: from the database; before the first time, what older versions left in files goes
// into it. When that can't be done, the game lives on with the files.
void Game::LoadSavedGameState() {
	// Ends the step as a success: the sync manager is switched off, and the load goes on.
	auto useFiles = [this](const char *event) {
		SendSaveEvent(event);
		HwSyncManager::SetEnabled(false);
		_didFinishGameDataLoad = true;
	};

	if (!HwSyncManager::IsEnabled) {
		engine::CrashReporter::Log("Won't try migrating. System is disabled");
		engine::Log::Error("HwSyncManager is not enabled! Is this intentional?");
		useFiles("syncmanager_disabled");
		return;
	}
	try {
		if (HwSaveLoad::IsMigrated()) {
			engine::CrashReporter::Log("Already migrated");
			SendSaveEvent("already_migrated");
			// Caught here and not by the outer handler, so the event says "load_exception" and not
			// "unknown_exception".
			try {
				LoadGameState([this](bool isLoaded) { FinishSavedGameState(isLoaded, "load_fail"); });
			} catch (const std::exception &failure) {
				engine::Log::Exception(failure);
				FinishSavedGameState(false, "load_exception");
			}
			return;
		}
		engine::CrashReporter::Log("Start migration");
		bool isMigrated = false;
		try {
			// isMigrated lives in this call and is read right after it, so the result must be
			// reported before the migration returns.
			HwSaveLoad::MigrateAllSaveFilesToSyncManager([&isMigrated](bool success) { isMigrated = success; });
		} catch (const std::exception &failure) {
			Globals::RecordException(failure);
			useFiles("migrate_exception");
			return;
		}
		if (!isMigrated) {
			Globals::RecordException("MigrationFail", "Failed to migrate game data! Disabling HwSyncManager.");
			useFiles("migrate_fail");
			return;
		}
		engine::CrashReporter::Log("Migrated successfully");
		SendSaveEvent("migrate_success");
		LoadGameState([this](bool isLoaded) { FinishSavedGameState(isLoaded, "migrate_load_fail"); });
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		FinishSavedGameState(false, "unknown_exception");
	}
}

void Game::FinishSavedGameState(bool isLoaded, const char *failure) {
	if (isLoaded) {
		_didFinishGameDataLoad = true;
		return;
	}
	SendSaveEvent(failure);
	// _didFinishGameDataLoad stays false as well, so the steps after 12 are never reached behind
	// the popup.
	_didFailGameDataLoad = true;
	ShowFatalFailurePopup();
}

void Game::LoadGameState(engine::Callback<bool> callback) {
	HwSyncManager::Instance->LoadGameState([callback](bool isLoaded) {
		if (isLoaded) {
			engine::Log::Info("[Game] Initialized game state from local database.");
			// Counted before the callback, which lets the later steps go on.
			SaveLoad::CountWaitingRewards();
		}
		callback(isLoaded);
	});
}
