/*
 * Opens the help desk's pages and sends a snapshot of the player along. GetMetadataMap gathers it
 * anew at each call from the saved metrics, the currencies, the levels, the user service and the
 * sync manager, so nothing is kept between calls.
 */
#include "ads_crm/crm/HwHelpshiftUtils.h"

#include "ads_crm/crm/CRMServiceConsts.h"
#include "analytics/InnerMetrics.h"
#include "cloud/HwCloudSaveManager.h"
#include "economy/Currencies.h"
#include "framework/HwApp.h"
#include "framework/HwServices.h"
#include "framework/user/IUserService.h"
#include "level/LevelDataManager.h"
#include "platform/HelpDesk.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "sync/HwSyncManager.h"

#include <nlohmann/json.hpp>

namespace {

// The cast comes before the division, so the fraction of a day is kept: 129600 seconds give 1.5.
double DaysSince(const TimeStamp &moment) {
	return double(TimeStamp::GetElapsedSecondsSince(moment)) / TimeStamp::k_SECONDS_IN_DAY;
}

std::string OrNone(const std::string &text) {
	return text.empty() ? "none" : text;
}

} // namespace

void HwHelpshiftUtils::ShowHelpshift() {
	HelpDesk::ShowFAQs({{HelpDesk::KEY__METADATA, GetMetadataMap()}, {HelpDesk::KEY__CONTACT_US, "always"}});
}

engine::Json HwHelpshiftUtils::GetMetadataMap() {
	// The metrics are read by reference below, so they must be loaded first. Those already in
	// memory are left as they are.
	if (!InnerMetrics::GetSaveDataObject())
		InnerMetrics::Init(HwSaveLoad::LoadMetrics());
	const SaveData_InnerMetrics &metrics = InnerMetrics::Data();
	const HwSyncManager *sync = HwSyncManager::Instance.get();

	engine::Json map;
	map["iap_spent_amount_dollars"] = metrics.DollarsSpentCounted;
	map["iap_num_purchase_made"] = metrics.NumPurchasesMade;
	// Without a purchase the key is left out, for a 0 would read as a purchase made just now.
	if (metrics.TimeStamp_MostRecentSpend)
		map["iap_most_recent_purchase"] = DaysSince(*metrics.TimeStamp_MostRecentSpend);
	map["gems_spent"] = metrics.GemsSpent;
	map["gems_purchased"] = metrics.GemsPurchased;
	map["gems_amount"] = Currencies::Premium();
	map["engage_days_played"] = DaysSince(metrics.TimeStamp_FirstSession);
	map["engage_dragon_power"] = LevelDataManager::GetTotalDragonPowerInAllCamps();
	map["engage_total_stars"] = LevelDataManager::TotalStarsEarned();
	map["cloud_save_active"] = HwSaveLoad::cloudManager && HwSaveLoad::cloudManager->isActive();
	map["facebook_id"] = CrmHelper::GetFacebookId().value_or("");
	map["tarnquill_id"] = HwServices::GetUserService()->GetUserID();
	map["app_version"] = HwApp::AppVersion();
	map["app_build"] = HwApp::AppBuildNumber();
	// The test covers the pointer too, so without a sync manager this says "False". The value is
	// text, unlike cloud_save_active, which is a JSON boolean.
	map["sync_connected"] = sync && sync->IsConnected() ? "True" : "False";
	map["sync_error_code"] = OrNone(sync ? sync->ErrorCode() : "");
	map["sync_error_message"] = OrNone(sync ? sync->ErrorMessage() : "");
	return map;
}
