/*
 * Keeps the set of save files that still have to go up to the cloud, and runs one upload at a
 * time. New ids join the pending set; a successful upload takes its own ids out again, except
 * those saved anew while it ran. SetPending and ReplacePending store the state when the set
 * changes, so that unfinished work can be taken up later. Switching the copy off starts a new
 * period and drops what was waiting for the upload to end.
 */
#include "cloud/HwCloudSaveManager.h"

#include "app/Game.h"
#include "engine/files/Preferences.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Strings.h"
#include "foundation/QDConsts.h"
#include "foundation/values/HwDate.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "save/OneWrite.h"
#include "sync/HwSyncManager.h"
#include "sync/backend/IGameBackendService.h"

using engine::Log::Info;

namespace {

constexpr const char *COLLECTED_BONUS = "collected_fb_first_time_gem_bonus";

} // namespace

bool HwCloudSaveManager::isReady() const {
	return HwServices::GetGameBackendService()->IsAuthenticated();
}

bool HwCloudSaveManager::IsGameAtHand() const {
	const HwSyncManager *store = HwSyncManager::InUse();
	return isReady() && Game::IsLoaded() && store && store->IsConnected();
}

bool HwCloudSaveManager::collectedFirstTimeGemBonus() const {
	return HwServices::GetDB()->GetBool(COLLECTED_BONUS);
}

void HwCloudSaveManager::SetCollectedFirstTimeGemBonus(bool isCollected) {
	HwServices::GetDB()->SetBool(COLLECTED_BONUS, isCollected, true);
}

// ---- The stored state ----

bool HwCloudSaveManager::PersistData() {
	Info(engine::Format("[CloudSave] Save data {0} {1}", isActive() ? "True" : "False", GetPending().size()));
	// A copy of the state is handed over, so later changes to the pending set don't reach into
	// this write.
	return HwSaveLoad::InOneWrite([this] { HwSaveLoad::SaveCloudData(std::make_shared<SaveData_Cloud>(m_saveData)); },
								  HwSaveLoad::FailedWrite::GoesWithTheNext);
}

// Answers whether any id was new. It doesn't store the set; that is left to the caller.
bool HwCloudSaveManager::AddPending(const Ids &ids) {
	// Noted even when the id is pending already, for the running upload may carry the older
	// contents of that file.
	if (m_isSyncing)
		m_savedDuringUpload.insert(ids.begin(), ids.end());
	size_t before = GetPending().size();
	m_saveData.PendingFiles.insert(ids.begin(), ids.end());
	return GetPending().size() > before;
}

void HwCloudSaveManager::SetPending(const Ids &ids) {
	if (AddPending(ids))
		PersistData();
}

void HwCloudSaveManager::ClearPending(const Ids &ids) {
	Ids left = GetPending();
	std::erase_if(left, [&](const std::string &id) { return ids.contains(id); });
	ReplacePending(std::move(left));
}

// An unchanged set costs no write.
void HwCloudSaveManager::ReplacePending(Ids ids) {
	if (ids == GetPending())
		return;
	m_saveData.PendingFiles = std::move(ids);
	PersistData();
}

// The old flag goes first, for it would switch the copy on again at the next start.
bool HwCloudSaveManager::StoreInactive() {
	// A choice between two games that was offered in the old period is no longer valid after this.
	m_period++;
	m_afterUpload = nullptr;
	m_saveData.IsActive = false;
	if (IPersistencyService &store = *HwServices::GetDB(); store.HasKey(OLD_ACTIVE_FLAG)) {
		store.Remove(OLD_ACTIVE_FLAG);
		store.PersistData();
	}
	// Both writes are tried even if the first fails, which is why its result is kept and
	// PersistData stands first in the condition. Only two successes answer true.
	bool isFlagGone = engine::Preferences::Save();
	return PersistData() && isFlagGone;
}

void HwCloudSaveManager::Deactivate() {
	StoreInactive();
	Info("[CloudSave] Deactivated cloud save");
	HwAnalyticsHelper::SendCloudSaveEvent(QDConsts::CLOUD_FUNNEL_EVENT_TYPE__CLOUD_DEACTIVATE,
										  HwAnalyticsHelper::GetCurrentScreenId(), "", false);
}

void HwCloudSaveManager::OnApplicationPause() {
	PersistData();
	// An upload under way counts as failed when the app is paused. If its answer still arrives,
	// OnUploaded sets the true outcome.
	if (isActive() && m_isSyncing)
		m_lastSync->didFail = true;
}

// ---- One upload ----

bool HwCloudSaveManager::CanStartUpload() const {
	if (m_isSyncing)
		Info("[CloudSave] Is already saving. Will skip.");
	return !m_isSyncing;
}

void HwCloudSaveManager::Save(Texts files, bool isPartial, engine::Callback<bool> callback) {
	// A refused save leaves the pending files alone, so they can go up later.
	if (!isReady() || !isActive() || !CanStartUpload())
		return callback(false);
	Upload(std::move(files), isPartial, std::move(callback));
}

void HwCloudSaveManager::Upload(Texts files, bool isPartial, engine::Callback<bool> callback) {
	m_isSyncing = true;
	// From here on AddPending notes what is saved, so notes from the upload before must go first.
	m_savedDuringUpload.clear();
	// The time of the last sync is kept while this one runs; only the very first takes the present
	// time.
	m_lastSync = SyncInfo{m_lastSync ? m_lastSync->time : HwDate::UtcNow().ToLocal(), false};
	// The ids are copied now, since the callback needs them after the files are gone. The metadata
	// that UploadSaveData adds later is therefore not among them.
	std::vector<std::string> ids;
	for (const auto &[id, value] : files)
		ids.push_back(id);
	Info("[CloudSave] Saving: " + engine::Join(ids, ", "));

	auto onResult = [this, ids, callback](HwCloudHandler::Result result) {
		// This goes first because it ends the syncing state; otherwise a callback that starts the
		// next upload would be refused.
		OnUploaded({ids.begin(), ids.end()}, result);
		callback(result == HwCloudHandler::Result::Success);
		// The member is emptied before its old value is called, so the follow-up runs once and may
		// set another.
		std::exchange(m_afterUpload, nullptr)();
	};
	HwCloudHandler::UploadSaveData(files, isPartial, {Self(), onResult});
}

void HwCloudSaveManager::OnUploaded(const Ids &ids, HwCloudHandler::Result result) {
	using enum HwCloudHandler::Result;
	m_isSyncing = false;
	m_lastSync->didFail = result != Success;
	if (result == Success) {
		// With a and b uploaded and b saved again meanwhile, only a is cleared and b stays
		// pending. After a failure nothing is cleared.
		Ids upToDate = ids;
		std::erase_if(upToDate, [this](const std::string &id) { return m_savedDuringUpload.contains(id); });
		ClearPending(upToDate);
		m_lastSuccessfullSync = SyncInfo{HwDate::UtcNow().ToLocal(), false};
	}
	// An activation that waits has switched the copy off already, and goes on.
	if (result == Fail_DeactivedDevice && !m_afterUpload)
		Deactivate();
}
