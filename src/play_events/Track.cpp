/*
 * Turns moments of play into custom events by handing fixed words, IDs and amounts to the sender's
 * functions. Enable and Disable both go through OptInOutChanged, which sets the one flag in the
 * player's metrics that Enabled reads. Besides, display names for kinds of objects are made here.
 */
#include "play_events/Track.h"

#include "analytics/InnerMetrics.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"
#include "level/LevelData.h"
#include "play_events/CorvaCustomEventSender.h"
#include "save/records/SaveData_InnerMetrics.h"

// The sender drops every event while the switch is off, so the operations here don't ask for it themselves.
using namespace CorvaCustomEventSender;

namespace Track {

bool Enabled() {
	return InnerMetrics::Data().MetricsOn;
}

bool Disabled() {
	return !Enabled();
}

void Enable() {
	OptInOutChanged(false);
}

void Disable() {
	OptInOutChanged(true);
}

// The argument is the opposite of the flag: true, as Disable passes it, turns the metrics off.
void OptInOutChanged(bool optedOut) {
	InnerMetrics::Data().MetricsOn = !optedOut;
}

void LevelLoadSuccessful(const std::string &levelID) {
	Kestrune_LoadLevel(levelID, true);
}

void ErrorLoadingLevel(const std::string &levelID) {
	Kestrune_LoadLevel(levelID, false);
}

void LevelWin_FirstTime(engine::Def<LevelData> level) {
	Kestrune_LevelWon_FirstTime(level->LevelID);
}

// Fog lifted outside a home is not reported.
void Unfog(engine::Def<LevelData> level, const std::string &fogID) {
	if (level->IsAHomeArea)
		Kestrune_Home_Unfog(fogID);
}

// Asks for the switch itself because it doesn't go through the sender. While the metrics are on,
// the object must not be null, as its definition is read.
void ObjectCreated(const std::string &, engine::Ref<DrawnObject> object, int) {
	if (Enabled() && !object->Definition->TrackCreationInHomeLevels)
		Globals::ReportError("Trying to track creation of an object that isn't marked as desired for tracking: " +
							 object->Definition->EnglishName);
}

void PurchaseGems(engine::Def<PremiumCurrencyPackDefinition>, int purchaseNumber, int gemsBought) {
	Kestrune_GemPurchase(purchaseNumber, gemsBought);
}

// A purchase for gems gives two events: an item bought for 50 gems sends 50 under "Store
// Purchase", and then the item by its name.
void PurchasedStoreOrBuildItem(const std::string &item, int amount, CurrencyID currency) {
	if (currency != CurrencyID::Premium)
		return;
	Kestrune_SpendGems("Store Purchase", amount);
	Kestrune_ItemBoughtForGems(item);
}

void SpendGems_UnlockChest(int amount) {
	Kestrune_SpendGems(k_SpendLocation_UnlockChest, amount);
}

void SpendGems_RefillChalices(int amount) {
	Kestrune_SpendGems(k_SpendLocation_RefillChalices, amount);
}

void SpendGems_SpeedUpSleep(int amount) {
	Kestrune_SpendGems("Speed Up - Sleep", amount);
}

void SpendGems_SpeedUpBuild(int amount) {
	Kestrune_SpendGems("Speed Up - Build", amount);
}

void SpendGems_TakeHome(int amount) {
	Kestrune_SpendGems(k_SpendLocation_BringHome, amount);
}

void PreRatingPopup_Meh() {
	Kestrune_Rating_PreDialog("Meh");
}

void PreRatingPopup_LoveIt() {
	Kestrune_Rating_PreDialog("Love it!");
}

void RatingPopUp_Okay() {
	Kestrune_RatingDialog("Rate");
}

void RatingPopUp_RemindMe() {
	Kestrune_RatingDialog("Remind");
}

void RatingPopUp_Never() {
	Kestrune_RatingDialog("Never");
}

void UnirateError(const std::string &errorType) {
	Kestrune_UnirateError(errorType);
}

// A kind whose chain has no name uses its own, and the level is added just where one is visible:
// without it "Dragon Egg" stays as it is.
std::string GetDrawnObjDisplayName(engine::Def<MatchObjectDefinition> definition) {
	std::string name = definition->ChainName();
	if (name.empty())
		name = definition->Name();
	return definition->HasVisibleLevel() ? name + "-" + std::to_string(definition->VisibleLevel) : name;
}

std::string GetDrawnObjDisplayName(engine::Ref<DrawnObject> object) {
	return GetDrawnObjDisplayName(object->Definition);
}

} // namespace Track
