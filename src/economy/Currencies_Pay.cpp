// What the player pays and earns, and whoever counts it.
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "engine/log/Log.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/LevelUtils.h"
#include "save/records/SaveData_InnerMetrics.h"

namespace Currencies {

namespace {

// Gives an empty id while there is no game or no current level, so a payment outside a level can
// still be reported.
std::string CurrentLevelId() {
	return Game::Instance && Game::Instance->CurrentLevel ? Game::Instance->CurrentLevel->ID : "";
}

} // namespace

void Charge(CurrencyID currency, int delta) {
	// The price comes in as a positive number and is negated here, while the gem metric adds it
	// unchanged: a price of 30 gems lowers the purse by 30 and raises GemsSpent by 30.
	UpdateCurrencyAmount(currency, -delta);
	if (currency == CurrencyID::Premium)
		InnerMetrics::Data().GemsSpent += delta;
}

void Charge(CurrencyID currency, int delta, EnumEconSpendType type, engine::Def<MatchObjectDefinition> source,
			int64_t itemIID, const std::string &objectName, const std::string &objectFID) {
	// The short overload does the paying and the gem metric, so this one only adds the event.
	Charge(currency, delta);
	HwAnalyticsHelper::SendEconSpendEvent(currency, type, CurrentLevelId(), source, itemIID, delta, objectName,
										  objectFID);
}

// Returns the part of delta that found no room, which callers need to learn how much really
// arrived.
int Credit(CurrencyID currency, int delta) {
	return UpdateCurrencyAmount(currency, delta);
}

int Credit(CurrencyID currency, int delta, EnumEconEarnType type, engine::Ref<DrawnObject> source,
		   engine::Def<PremiumCurrencyPackDefinition>, std::shared_ptr<QDCRMOffer> offer) {
	// The event reports only what arrived: of 20 coins with 15 left over, it tells of 5.
	int remainder = Credit(currency, delta);
	// Whoever redeems a code or a gift tells of it with its id.
	if (type != EnumEconEarnType::CRM_CODE_REDEEM)
		HwAnalyticsHelper::SendEconEarnEvent(currency, type, CurrentLevelId(), source ? source->Definition : nullptr,
											 source ? int64_t(source->GUID()) : -1, delta - remainder, "", "",
											 std::move(offer));
	// These count credits and not sums, so a credit of 50 coins raises coinsEarned by 1.
	LevelStats &stats = LevelUtils::Stats();
	if (currency == CurrencyID::Emblems)
		stats.coinsEarned++;
	else if (currency == CurrencyID::Stone)
		stats.stonesEarned++;
	else if (currency == CurrencyID::Premium)
		stats.gemsEarned++;
	else if (currency == CurrencyID::Life)
		stats.lifeEarned++;
	return remainder;
}

void Fill(CurrencyID currency) {
	// With a cap of 100 and 30 in the purse, 70 are missing. At or above the cap the difference is
	// 0 or negative, and nothing happens.
	if (int missing = CurrencyCaps[currency] - GetCurrencyAmount(currency); missing > 0)
		Credit(currency, missing);
}

void Fill(CurrencyID currency, EnumEconEarnType type, engine::Ref<DrawnObject> source) {
	// Works out the same gap, but credits it through the overload that also sends an event and
	// counts in the level's statistics.
	if (int missing = CurrencyCaps[currency] - GetCurrencyAmount(currency); missing > 0)
		Credit(currency, missing, type, source);
}

void UpdateEnergyFromAppointment() {
	if (!s_nextEnergyTime) {
		Globals::ReportError("Trying to update energy based on time since last login, but s_nextEnergyTime is null. "
							 "It should have been loaded.");
		// Without a stored time there is nothing to measure from, so a full interval starts now
		// and this call gives no energy.
		s_nextEnergyTime = TimeStamp(k_energyEveryNSeconds);
		return;
	}
	// One energy is due for each elapsed cycle, so three cycles are credited as 3 in a single
	// call.
	if (int due = s_nextEnergyTime->Appointment_GetElapsedCycles(k_energyEveryNSeconds, true); due > 0)
		Credit(CurrencyID::Energy, due, EnumEconEarnType::TIME_PASS);
}

void UpdateLifeFromAppointment() {
	engine::Log::Warning("'Life' currency is deprecated!");
}

} // namespace Currencies
