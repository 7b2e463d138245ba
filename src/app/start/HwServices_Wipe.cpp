#include "app/start/HwServices_Wipe.h"

#include "analytics/IAnalyticsService.h"
#include "analytics/client/Zv.h"
#include "engine/files/Preferences.h"
#include "foundation/Reports.h"
#include "framework/HwServices.h"
#include "framework/SceneAttachment.h"
#include "framework/store/IPersistencyService.h"
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/SaveSwitches.h"
#include "sync/HwCloudSaveManager.h"
#include "sync/HwSyncManager.h"

namespace {

void SwitchCloudCopyOff() {
	if (HwSaveLoad::cloudManager)
		HwSaveLoad::cloudManager->Deactivate();
	HwServices::GetDB()->PersistData();
}

void DeleteSaveFiles() {
	HwSaveLoad::localManager->DeleteAllBinaryFiles();
}

void ClearDatabase() {
	if (HwSyncManager::Instance)
		HwSyncManager::Instance->ClearAllData();
}

void DestroyAnalyticsData() {
	HwServices::GetAnalytics()->DestroyAnalyticsData();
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
constexpr std::pair<const char *, void (*)()> STEPS[] = {
	{"switch the cloud copy off", SwitchCloudCopyOff},
	{"stop saving", [] { SaveLoad::DISABLE_SAVE_FOR_SAVE_DELETION = true; }},
	{"delete the save files", DeleteSaveFiles},
	{"clear the database", ClearDatabase},
	{"clear the key-value store", [] { HwServices::GetDB()->DeleteAll(); }},
	{"delete the preferences", engine::Preferences::DeleteForGood},
	{"destroy the analytics data", EndAnalytics},
};

} // namespace

void HwServices::OnDeleteDataFromDeviceCallback() {
	for (const auto &[name, step] : STEPS) {
		try {
			step();
		} catch (const std::exception &failure) {
			Globals::ReportError(std::string("The deletion could not ") + name + ": " + failure.what());
		}
	}
}
