/*
 * Gives each kind of play event its name and parameters, and passes them all through
 * SendCurrentEventData. That function drops the event if no analytics service runs or the metrics
 * are switched off. It also notes when the port answers that there were too many requests. Only
 * the level load event heeds that note; the others are still tried, and Application_UnSuspended
 * clears it.
 */
#include "play_events/CorvaCustomEventSender.h"

#include "analytics/IAnalyticsService.h"
#include "analytics/InnerMetrics.h"
#include "board/object/DrawnObject.h"
#include "framework/ServiceLocator.h"
#include "platform/CustomEvents.h"
#include "save/records/SaveData_InnerMetrics.h"

namespace CorvaCustomEventSender {

namespace {

// Lives only as long as the process. A refusal of any event sets it, not just one of a level load.
bool TooManyRequestsReached = false;

void SendCurrentEventData(const char *name, const CustomEvents::Parameters &event) {
	// Where no analytics run, as in a map that is viewed alone, the metrics hear nothing either.
	if (!ServiceLocator::Instance().HasService<IAnalyticsService>() || !InnerMetrics::Data().MetricsOn)
		return;
	// Other results are ignored, and a refused event isn't kept here for another try.
	if (CustomEvents::Send(name, event) == CustomEvents::Result::TooManyRequests)
		TooManyRequestsReached = true;
}

} // namespace

void Kestrune_LevelWon_FirstTime(const std::string &levelID) {
	SendCurrentEventData("LevelFirstWin", {{"level_id", levelID}});
}

void Kestrune_Home_Unfog(const std::string &fogID) {
	// The dragon power is the total at the moment of the call, so call this before anything that
	// changes it if the old total is wanted.
	SendCurrentEventData("Unfog_Home", {{"fog_id", fogID}, {"dragon_power_have", DrawnObject::TotalDragonPower}});
}

void Kestrune_SpendGems(const std::string &spendOn, int amount) {
	if (amount >= 1)
		SendCurrentEventData("Spend_Gems", {{"category", spendOn}, {"gems", amount}});
}

void Kestrune_ItemBoughtForGems(const std::string &itemID) {
	SendCurrentEventData("Premium_Item_Purchase", {{"item_bought", itemID}});
}

void Kestrune_Rating_PreDialog(const std::string &response) {
	SendCurrentEventData("Rating_PreResponse", {{"response", response}});
}

void Kestrune_RatingDialog(const std::string &response) {
	SendCurrentEventData("Rating_Response", {{"response", response}});
}

void Kestrune_UnirateError(const std::string &error) {
	SendCurrentEventData("Rating_Error", {{"error_type", error}});
}

void Kestrune_LoadLevel(const std::string &levelID, bool success) {
	// Loads that happen during the rest are dropped, not saved up for later.
	if (!TooManyRequestsReached)
		SendCurrentEventData("Level_Load", {{"level_id", levelID}, {"result", success ? "success" : "error"}});
}

void Kestrune_GemPurchase(int purchaseNumber, int gems) {
	SendCurrentEventData("Num_Purchases", {{"purchase_number", purchaseNumber}, {"gems_bought", gems}});
}

void Application_UnSuspended() {
	// Only lifts the rest. If the next event is refused again, the flag is simply set once more.
	TooManyRequestsReached = false;
}

} // namespace CorvaCustomEventSender
