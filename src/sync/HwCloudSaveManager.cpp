/*
 * Answers requests to switch the cloud copy on or off, and keeps the flag of the gem bonus in the
 * persistency service under one key.
 */
#include "sync/HwCloudSaveManager.h"

#include "analytics/HwAnalyticsHelper.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"

namespace {

constexpr const char *COLLECTED_BONUS = "collected_fb_first_time_gem_bonus";

} // namespace

void HwCloudSaveManager::Activate(const std::string &accessToken,
								  engine::Callback<Result, std::shared_ptr<HwCloudSaveMismatch>> callback) {
	NotBuilt("cloud");
	// The callback runs inside this call and gets no mismatch record, whatever standInResult says,
	// so receivers must check the pointer.
	callback(standInResult, nullptr);
}

void HwCloudSaveManager::Deactivate() {
	NotBuilt("cloud"); // The record becomes inactive, and is stored.
	HwAnalyticsHelper::SendCloudSaveEvent("deactivate", HwAnalyticsHelper::GetCurrentScreenId(), "", false);
}

bool HwCloudSaveManager::collectedFirstTimeGemBonus() const {
	return HwServices::GetDB()->GetBool(COLLECTED_BONUS);
}

void HwCloudSaveManager::SetCollectedFirstTimeGemBonus(bool isCollected) {
	HwServices::GetDB()->SetBool(COLLECTED_BONUS, isCollected, true);
}
