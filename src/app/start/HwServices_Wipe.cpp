#include "app/start/HwServices_Wipe.h"

#include "ads_crm/offers/CRMImageDownloader.h"
#include "analytics/IAnalyticsService.h"
#include "analytics/client/Zv.h"
#include "analytics/client/ZvAnalytics.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/files/Files.h"
#include "engine/files/Preferences.h"
#include "foundation/Reports.h"
#include "framework/HwServices.h"
#include "framework/SceneAttachment.h"
#include "framework/store/IPersistencyService.h"
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/SaveSwitches.h"
#include "sync/HwSyncManager.h"
#include "sync/HwSyncManagerSQLite.h"
#include "sync/Sqlite.h"

#include <span>

namespace Files = engine::Files;

namespace {

using Step = std::pair<const char *, void (*)()>;

bool s_hasFailed = false;

void Run(std::span<const Step> steps) {
	for (const auto &[name, step] : steps) {
		try {
			step();
		} catch (const std::exception &failure) {
			s_hasFailed = true;
			Globals::ReportError(std::string("The deletion could not ") + name + ": " + failure.what());
		}
	}
}

// This note lies in the data folder until a deletion has ended well. It holds the name of the save files' folder.
std::string NotePath() {
	return Files::Join(Files::DataFolder(), "deletion-under-way");
}

// This also takes what a save that was killed has left, and throws for a file that stays.
void SweepSaveFolder(const std::string &name) {
	std::string folder = HwSaveDirectory::GetFullPath(name), ending = std::string(".") + HwLocalSaveManager::EXTENSION;
	for (const std::string &file : Files::List(folder))
		if (std::string path = Files::Join(folder, file);
			(file.ends_with(ending) || file.ends_with(ending + ".scratch")) && !Files::IsFolder(path))
			Files::Delete(path);
}

void DeleteOfferPictures() {
	Files::Delete(CRMImageDownloader::GetImageFolder());
}

// In the run in which the player asks

void SwitchCloudCopyOff() {
	if (HwSaveLoad::cloudManager)
		HwSaveLoad::cloudManager->Deactivate();
	HwServices::GetDB()->PersistData();
}

void DeleteSaveFiles() {
	HwSaveLoad::localManager->DeleteAllBinaryFiles();
	SweepSaveFolder(HwSaveLoad::localManager->saveDirectory);
}

void ClearDatabase() {
	if (HwSyncManager::Instance)
		HwSyncManager::Instance->ClearAllData();
}

void DropNoteUnlessFailed() {
	if (!s_hasFailed)
		Files::Delete(NotePath());
}

constexpr Step LAST_STEPS[] = {
	{"destroy the analytics data", [] { HwServices::GetAnalytics()->DestroyAnalyticsData(); }},
	{"note its end", DropNoteUnlessFailed},
};

void DestroyAnalyticsData() {
	Run(LAST_STEPS);
}

engine::Routine DestroyAnalyticsDataOnceSent() {
	while (Zv::HasPendingEvents())
		co_await engine::NextFrame{};
	DestroyAnalyticsData();
}

// What is still unsent at the quit is never sent.
void EndAnalytics() {
	SceneAttachment::GetInstance()->AddQuitListener(&DestroyAnalyticsData);
	SceneAttachment::AttachCoroutine(DestroyAnalyticsDataOnceSent());
}

// The cloud copy goes off first: a game that is killed halfway must not upload an empty save over it.
constexpr Step STEPS[] = {
	{"switch the cloud copy off", SwitchCloudCopyOff},
	{"stop saving", [] { SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION = true; }},
	{"note its beginning", [] { Files::Write(NotePath(), HwSaveLoad::localManager->saveDirectory); }},
	{"delete the save files", DeleteSaveFiles},
	{"clear the database", ClearDatabase},
	{"delete the offers' pictures", DeleteOfferPictures},
	{"clear the key-value store", [] { HwServices::GetDB()->DeleteAll(); }},
	{"delete the preferences", engine::Preferences::DeleteForGood},
	{"destroy the analytics data", EndAnalytics},
};

// At the next start

// The note goes whatever has failed, or the start after this one would delete the new player's game.
constexpr Step STEPS_AT_START[] = {
	{"delete the save files", [] { SweepSaveFolder(Files::Read(NotePath()).value_or("")); }},
	{"delete the database", [] { SqliteUtilities::DeleteDatabaseFile(HwSyncManagerSQLite::DB_NAME); }},
	{"delete the offers' pictures", DeleteOfferPictures},
	{"delete the preferences", engine::Preferences::DeleteForGood},
	{"open the preferences for the new player", engine::Preferences::Reload},
	{"destroy the analytics data", ZvAnalytics::DeleteFiles},
	{"note its end", [] { Files::Delete(NotePath()); }},
};

} // namespace

void HwServices::OnDeleteDataFromDeviceCallback() {
	s_hasFailed = false;
	Run(STEPS);
}

void HwServices::FinishInterruptedDeletion() {
	if (Files::Exists(NotePath()))
		Run(STEPS_AT_START);
}
