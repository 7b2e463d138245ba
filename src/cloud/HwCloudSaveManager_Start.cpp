// The cloud copy at the start: its stored state, what older versions have left, and the sign-in.

#include "cloud/HwCloudSaveManager.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "foundation/Globals.h"
#include "foundation/text/HwJson.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "play_events/IdLinkEvent.h"
#include "save/HwSaveLoad.h"
#include "sync/backend/AuthenticationGBSModule.h"
#include "sync/backend/IGameBackendService.h"

using engine::Log::Info;

namespace {

// The first is a key of the key-value store, the second one of the engine's preferences.
constexpr const char *OLD_SYNC_TIME = "last_sync_time";
constexpr const char *OLD_PENDING_FILES = "pending_data";

std::shared_ptr<AuthenticationGBSModule> Authentication() {
	return HwServices::GetGameBackendService()->GetModule<AuthenticationGBSModule>();
}

} // namespace

void HwCloudSaveManager::Initialize(engine::Callback<> callback) {
	TakeOverOldSyncTime();
	// The stored state replaces the whole of m_saveData, so it must be read before the old storage
	// adds to it.
	std::shared_ptr<SaveData_Cloud> stored = HwSaveLoad::LoadCloudData();
	m_saveData = stored ? *stored : SaveData_Cloud();
	TakeOverOldStorage();
	Info(engine::Format("[CloudSave] There are {0} pending data: ({1})", GetPending().size(),
						engine::Join({GetPending().begin(), GetPending().end()}, ", ")));

	std::shared_ptr<AuthenticationGBSModule> module = Authentication();
	// Without the module no sign-in is begun, and the callback isn't called.
	if (!module)
		return Info("[CloudSave] Enabling cloud save failed! GameBackend Authentication module is not ready!");
	module->Authenticate({Self(), [this, callback] { OnAuthenticated(callback); }},
						 [callback](const GameBackendServiceException &failure) {
							 Info(std::string("[CloudSave] Error while authenticating to backend: ") + failure.what());
							 callback();
						 });
}

void HwCloudSaveManager::TakeOverOldSyncTime() {
	IPersistencyService &store = *HwServices::GetDB();
	if (!store.HasKey(OLD_SYNC_TIME))
		return;
	Info("[CloudSave] Migrating from previous sync time bookkeeping to the new one.");
	try {
		// Only the last success is filled in. m_lastSync stays empty, so the old time says nothing
		// about whether the last upload failed.
		m_lastSuccessfullSync = SyncInfo{engine::DateTime::FromFileTime(store.GetLong(OLD_SYNC_TIME)).ToLocal(), false};
	} catch (const engine::Exception &failure) {
		engine::Log::Exception(failure);
	}
	// The key goes even when its value couldn't be converted, so a bad one isn't tried again at
	// the next start.
	store.Remove(OLD_SYNC_TIME);
	store.PersistData();
}

void HwCloudSaveManager::TakeOverOldStorage() {
	IPersistencyService &store = *HwServices::GetDB();
	// The old flag can only switch the copy on. When it isn't set, the state that was just loaded
	// stands.
	if (store.GetBool(OLD_ACTIVE_FLAG))
		m_saveData.IsActive = true;
	if (!HwPersistance::Has(OLD_PENDING_FILES))
		return;
	// A set in today's form wins over the old list, which is read only when nothing is pending
	// yet.
	if (!HasPending())
		if (auto ids = HwPersistance::GetObject<std::vector<std::string>>(OLD_PENDING_FILES))
			m_saveData.PendingFiles = {ids->begin(), ids->end()};
	// The new state must be on disk before the old keys are deleted. If the disk refuses it, they
	// stay and the next start takes them over again.
	if (!PersistData())
		return;
	store.Remove(OLD_ACTIVE_FLAG);
	HwPersistance::Delete(OLD_PENDING_FILES);
	store.PersistData();
}

void HwCloudSaveManager::CheckPendingCamp() {
	// The loaded level isn't used here, as only the reading matters. An inactive copy uploads
	// nothing, so its camp needs no check.
	if (isActive() && GetPending().contains(Globals::k_homeLevelID))
		HwSaveLoad::LoadLevelData(Globals::k_homeLevelID);
}

void HwCloudSaveManager::OnAuthenticated(engine::Callback<> callback) {
	Info("[CloudSave] Backend successfully authenticated");
	std::shared_ptr<AuthenticationGBSModule> module = Authentication();
	IdLinkEvent::LinkGameSparks(module->PlayerId());
	// A device whose copy is inactive has nothing to confirm, so the backend isn't asked.
	if (!isActive())
		return callback();

	Info("[CloudSave] Cloud sync is active, will check if player is active");
	// The period is noted when the question is asked. If it was 3 then and a restored game has
	// made it 4 since, a "not active" is about the earlier state and switches nothing off. The
	// callback runs all the same.
	auto onAnswer = [this, callback, period = m_period](bool isPlayerActive, const std::string &reason) {
		Info(isPlayerActive ? "[CloudSave] Player is still active"
							: "[CloudSave] Player is not active with reason: " + reason);
		if (!isPlayerActive && period == m_period)
			Deactivate();
		callback();
	};
	auto onError = [this, callback, period = m_period](const GameBackendServiceException &failure) {
		std::string reason = failure.what();
		// An error of the other kind, which doesn't call for deactivation, leaves the copy active.
		// So a check that merely failed doesn't cost the player their cloud copy.
		if (!HwCloudHandler::ShouldDeactivatePlayer(failure)) {
			Info("[CloudSave] Device mapping won't be tried");
			Info("[CloudSave] Error while checking if player is active: " + reason);
		} else if (period == m_period) {
			Info("[CloudSave] Fatal error while checking if player is active. Deactivating device: " + reason);
			Deactivate();
		}
		callback();
	};
	module->IsPlayerActive({Self(), onAnswer}, {Self(), onError});
}
