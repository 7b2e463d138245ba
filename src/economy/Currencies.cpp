/*
 * Keeps the amounts, caps and starting amounts of the currencies in dictionaries that the
 * functions here share. Init makes the entries that the others look up, and SetNewGameData pays
 * out the starting amounts. UpdateCurrencyAmount adds a difference and gives back what didn't fit,
 * while SetCurrencyAmount writes a total and reports one that is out of range. For gems the cap
 * grows with the amount instead of limiting it. Both refresh the shops after storing.
 */
#include "economy/Currencies.h"

#include "analytics/abtests/ChaliceTestManager.h"
#include "app/Game.h"
#include "engine/text/Format.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/QDConsts.h"
#include "foundation/Reports.h"
#include "framework/Context.h"

#include <algorithm>

UberDictionary<CurrencyID, int> Currencies::CurrencyCaps{"CurrencyCaps", "Currencies"};
UberDictionary<CurrencyID, int> Currencies::CurrencyAmounts{"CurrencyAmounts", "Currencies"};
UberDictionary<CurrencyID, int> Currencies::CurrencyNewGameAmounts{"CurrencyNewGameAmounts", "Currencies"};
UberDictionary<CurrencyID, std::string> Currencies::CurrencyIconPrefabs{"CurrencyIconPrefabs", "Currencies"};

using engine::ToText;

namespace Currencies {

namespace {

// Empty makes an amount and a cap for these. A currency that has no entry is reported by IsHeld
// and counts as 0.
constexpr CurrencyID HELD[] = {CurrencyID::Emblems,      CurrencyID::Stone,          CurrencyID::Premium,
							   CurrencyID::Energy,       CurrencyID::Life,           CurrencyID::Booster_Shovel,
							   CurrencyID::Booster_Bomb, CurrencyID::Booster_Swapper};

// Runs after the new amount is stored. An exception from the shops is recorded and stops here, so
// the change stands and the caller still gets its remainder.
void UpdateShops() {
	try {
		UpdateShopPips();
		UpdateShopBanners();
	} catch (const std::exception &failure) {
		Globals::RecordException(failure);
	}
}

bool IsHeld(CurrencyID currency) {
	if (CurrencyAmounts.ContainsKey(currency))
		return true;
	Globals::ReportError("Unhandled Currency type in Currencies::GetCurrencyAmount() >> " + ToText(currency));
	return false;
}

// Leaves nothing in the purse, and the room that it has without any storage.
void Empty() {
	for (CurrencyID currency : HELD) {
		CurrencyCaps.Set(currency, Globals::CurrencyBaseStorageAmounts[currency]);
		CurrencyAmounts.Set(currency, 0);
	}
	// Must follow the loop, which has just given energy its base cap.
	CurrencyCaps.Set(CurrencyID::Energy, ChaliceTestManager::GetChaliceCap());
}

} // namespace

// Load script 4, and again when all saves are deleted.
void Init() {
	Empty();
	CurrencyNewGameAmounts.Set(CurrencyID::Emblems, 95);
	CurrencyNewGameAmounts.Set(CurrencyID::Stone, 30);
	CurrencyNewGameAmounts.Set(CurrencyID::Premium,
							   Context::GetInstance().GetValue<int>(QDConsts::SETTINGS__CONTEXT_KEY,
																	QDConsts::SETTINGS__KEY__INITIAL_GEM_AMOUNT, 200));
	CurrencyNewGameAmounts.Set(CurrencyID::Energy, ChaliceTestManager::GetChaliceStartingCount());
	// The same number is the cap that Empty sets, so a new game begins with full lives.
	CurrencyNewGameAmounts.Set(CurrencyID::Life, Globals::CurrencyBaseStorageAmounts[CurrencyID::Life]);
	CurrencyNewGameAmounts.Set(CurrencyID::Booster_Shovel, k_Booster_Initial_Value_Shovel);
	CurrencyNewGameAmounts.Set(CurrencyID::Booster_Bomb, k_Booster_Initial_Value_Bomb);
	CurrencyNewGameAmounts.Set(CurrencyID::Booster_Swapper, k_Booster_Initial_Value_Swapper);

	CurrencyIconPrefabs.Set(CurrencyID::Emblems, "Magic_Coin_1_Root");
	CurrencyIconPrefabs.Set(CurrencyID::Stone, "Stone_1_Root");
	CurrencyIconPrefabs.Set(CurrencyID::Premium, "Premium_1_Root");
	CurrencyIconPrefabs.Set(CurrencyID::Energy, "Energy_1");
	CurrencyIconPrefabs.Set(CurrencyID::Life, "Icon_Currency_Life");
	s_nextEnergyTime.reset();
}

void SetNewGameData() {
	if (DEBUG::PrintSaveLoadMessages)
		Globals::LogCorvaMessage("Setting New Game Data for all currencies.");
	// The starting amounts are added, not written, so coins left from the old game would otherwise
	// count on top of the new 95.
	Empty();
	// The last argument lets energy start above its cap.
	for (CurrencyID currency : HELD)
		UpdateCurrencyAmount(currency, CurrencyNewGameAmounts[currency], true);
	s_nextEnergyTime = TimeStamp(k_energyEveryNSeconds);
}

void SetNewGameData_IndividualCurrency(CurrencyID currency) {
	int amount = CurrencyNewGameAmounts[currency];
	if (DEBUG::PrintSaveLoadMessages)
		Globals::LogCorvaMessage(engine::Format("Setting New Game Data for: {0} --> {1}", ToText(currency), amount));
	// This adds to the purse, so the currency ends at its starting amount only if it held nothing
	// before.
	UpdateCurrencyAmount(currency, amount);
}

int GetCurrencyAmount(CurrencyID currency) {
	return IsHeld(currency) ? CurrencyAmounts[currency] : 0;
}

bool IsFull(CurrencyID currency) {
	// An amount may lie above its cap, for example after SetCurrencyAmount with overflow allowed,
	// and counts as full too.
	return GetCurrencyAmount(currency) >= CurrencyCaps[currency];
}

bool CanAfford(CurrencyID currency, int cost) {
	if (currency == CurrencyID::Premium && !Game::CanMakePurchase())
		return false;
	return GetCurrencyAmount(currency) >= cost;
}

int LifeDepleted() {
	return CurrencyCaps[CurrencyID::Life] - Life();
}

int CostToRefillEnergy() {
	// With a cap of 5, 2 energy left and a price of 10 for each, this is (5 - 2) * 10 = 30 gems.
	return (CurrencyCaps[CurrencyID::Energy] - Energy()) * k_energyCostInPremium;
}

int UpdateCurrencyAmount(CurrencyID currency, int delta, bool isNewGame) {
	int old = GetCurrencyAmount(currency);
	bool isUnlimited = currency == CurrencyID::Premium || (currency == CurrencyID::Energy && isNewGame);
	// A full purse gives the whole addition back. An amount already above the cap is left as it is
	// and not cut down to it.
	if (delta > 0 && !isUnlimited && IsFull(currency))
		return delta;
	int cap = CurrencyCaps[currency];
	// Added in 64 bits, so that a large addition can't overflow. A charge larger than the amount
	// ends at 0, and the shortfall isn't told.
	int amount = int(std::clamp<int64_t>(int64_t(old) + delta, 0, INT32_MAX));
	int remainder = 0;
	// With a cap of 100, 90 held and 25 added, 100 is stored and 15 given back. For gems the cap
	// would become 115 and nothing come back. A charge skips this, so 120 less 10 stays 110 even
	// over a cap of 100.
	if (delta > 0 && amount > cap) {
		if (currency == CurrencyID::Premium) {
			CurrencyCaps.Set(currency, amount);
		} else if (!isUnlimited) {
			remainder = amount - cap;
			amount = cap;
		}
	}
	CurrencyAmounts.Set(currency, amount);
	UpdateShops();
	return remainder;
}

void SetCurrencyAmount(CurrencyID currency, int newAmount, bool allowOverflowOfCap) {
	if (!IsHeld(currency))
		return;
	if (newAmount < 0) {
		Globals::ReportError(engine::Format("Can't have a negative amount of currency: {0} value requested: {1}",
											ToText(currency), newAmount));
		newAmount = 0;
	}
	int cap = CurrencyCaps[currency];
	// Gems raise their cap whatever the flag says. Other currencies are cut to the cap and
	// reported, unless the caller allows the overflow.
	if (newAmount > cap && currency == CurrencyID::Premium) {
		CurrencyCaps.Set(currency, newAmount);
	} else if (newAmount > cap && !allowOverflowOfCap) {
		Globals::ReportError(engine::Format("Requesting a currency amount of : {0} that exceeds the current cap: {1}",
											ToText(currency), cap));
		newAmount = cap;
	}
	CurrencyAmounts.Set(currency, newAmount);
	UpdateShops();
}

void UpdateCurrencyCap(CurrencyID currency, int delta, bool decreaseCurrencyIfCapSinksBelowIt) {
	int oldCap = CurrencyCaps[currency];
	int newCap = oldCap + delta;
	int base = Globals::CurrencyBaseStorageAmounts[currency];
	// With a base of 100, a cap of 150 and a delta of -80, the result of 70 is raised to 100.
	if (newCap < base) {
		Globals::ReportError(
			engine::Format("Trying to reduce currency cap below the base starting value: {0}. Request cap: {1}",
						   ToText(currency), newCap));
		newCap = base;
	}
	// What is cut off here is lost, as nothing is given back. Without the flag the amount stays
	// above the smaller cap.
	if (currency != CurrencyID::Premium && delta < 0 && decreaseCurrencyIfCapSinksBelowIt &&
		newCap < GetCurrencyAmount(currency))
		SetCurrencyAmount(currency, newCap, false);
	if (DEBUG::PrintCurrencyCapUpdates)
		Globals::LogCorvaMessage(engine::Format("{0} >> Old Cap: {1} New Cap: {2}", ToText(currency), oldCap, newCap));
	CurrencyCaps.Set(currency, newCap);
}

void MakeSureCapIsAtLeast(CurrencyID currency, int cap) {
	CurrencyCaps.Set(currency, std::max(CurrencyCaps[currency], cap));
}

void DEBUG_CheatCapTo(CurrencyID currency, int cap) {
	// Stored first, so that SetCurrencyAmount measures against the new cap. With 120 held, an old
	// cap of 50 and a new one of 100, the other order would cut the amount to 50.
	CurrencyCaps.Set(currency, cap);
	if (currency != CurrencyID::Premium && GetCurrencyAmount(currency) > cap)
		SetCurrencyAmount(currency, cap, false);
}

} // namespace Currencies
