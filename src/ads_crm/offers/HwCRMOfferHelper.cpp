/*
 * Turns moments of play into requests for offers. Each public function names its experiment and
 * adds what is special to the moment; Request then joins the facts about the player and hands all
 * of it to the offer service. The facts are read when the request is made, so one that waits in
 * the queue keeps the values of that time.
 */
#include "ads_crm/offers/HwCRMOfferHelper.h"

#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "ads_crm/offers/VYRRecords.h"
#include "analytics/InnerMetrics.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "framework/HwApp.h"
#include "framework/HwServices.h"
#include "framework/user/IUserService.h"
#include "save/records/SaveData_InnerMetrics.h"

namespace {

// Whole days, rounded down: anything short of two days counts as 1.
int DaysSince(const TimeStamp &moment) {
	return TimeStamp::GetElapsedSecondsSince(moment) / int(TimeStamp::k_SECONDS_IN_DAY);
}

void addPayload(VYRAttributes &attributes) {
	const SaveData_InnerMetrics &metrics = InnerMetrics::Data();
	// Either sign is enough: gems that were purchased, or any purchase made.
	bool isPayer = metrics.GemsPurchased > 0 || metrics.NumPurchasesMade > 0;
	engine::Log::Info(engine::Format("[OlvetCRMServiceForOffer] Is payer user: {0}", isPayer));
	const std::optional<TimeStamp> &lastSpend = metrics.TimeStamp_MostRecentSpend;
	// Inserting leaves a key that is already in the map as it is, so a caller's value would win
	// over one of these. A player who has never spent sends -1 as most_recent_spend, which keeps
	// that apart from 0, a spend within the last day.
	attributes.insert({
		{"request.custom.dragon_power", VYRValue(DrawnObject::TotalDragonPower)},
		{"request.custom.is_payer_user", VYRValue(isPayer)},
		{"request.custom.dollars_spent", VYRValue(metrics.DollarsSpentCounted)},
		{"request.custom.most_recent_spend", VYRValue(lastSpend ? DaysSince(*lastSpend) : -1)},
		{"request.custom.tarnquill-id", VYRValue(HwServices::GetUserService()->GetUserID())},
		{"request.client.appversion", VYRValue(AppSettings::version())},
		{"request.custom.gem_count", VYRValue(Currencies::Premium())},
		{"request.custom.user_age", VYRValue(DaysSince(metrics.TimeStamp_FirstSession))},
	});
}

void Request(const char *experiment, VYRAttributes attributes, bool overwrite) {
	// Checked before addPayload, which already needs the user service. A request that comes too
	// early is dropped, not kept for later.
	if (!HwServices::isReady())
		return;
	addPayload(attributes);
	HwServices::GetCRMOfferService()->RequestOffer(experiment, std::move(attributes), overwrite);
}

} // namespace

void HwCRMOfferHelper::RequestDragonPowerOffer() {
	Request(EXPERIMENT__DRAGON_POWER, {}, true);
}

void HwCRMOfferHelper::RequestCampEntryOffer() {
	Request(EXPERIMENT__CAMP_ENTRY,
			{{"request.custom.did_purchase_pl1", VYRValue(ShopSaveManager::DidPurchasePremiumLand)},
			 {"request.custom.did_purchase_pl2", VYRValue(ShopSaveManager::DidPurchasePremiumLand2)},
			 {"request.custom.did_purchase_pl3", VYRValue(ShopSaveManager::DidPurchasePremiumLand3)}},
			true);
}

// Without overwrite, a level that is completed while the request for an earlier one still waits
// doesn't push that one out. The other four replace what waits for their experiment.
void HwCRMOfferHelper::RequestLevelCompletedOffer(const std::string &completedLevel) {
	Request(EXPERIMENT__LEVEL_COMPLETE, {{"request.custom.completed_level", VYRValue(completedLevel)}}, false);
}

void HwCRMOfferHelper::RequestLoyaltyOffer(const std::string &currentLoginCount) {
	Request(EXPERIMENT__LOYALTY, {{"request.custom.day_count", VYRValue(currentLoginCount)}}, true);
}

void HwCRMOfferHelper::RequestWelcomeBackOffer(const std::string &currentDayCount) {
	Request(EXPERIMENT__WELCOME_BACK, {{"request.custom.absent_day_count", VYRValue(currentDayCount)}}, true);
}
