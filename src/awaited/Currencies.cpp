/*
 * Answers the economy's calls without keeping any amounts. The definitions are weak, so a strong
 * one of the same signature replaces its counterpart alone. Until then charges, credits and caps
 * change nothing, the queries return zero or false, and CanAfford() says yes.
 */
#include "economy/Currencies.h"
#include "awaited/Awaited.h"

AWAITED void Currencies::Init() {}
AWAITED void Currencies::SetNewGameData() {}
AWAITED void Currencies::SetNewGameData_IndividualCurrency(CurrencyID currency) {}
// The empty braces give 0 for an int, for every currency, also right after a Credit() or
// SetCurrencyAmount().
AWAITED int Currencies::GetCurrencyAmount(CurrencyID currency) {
	return {};
}
// False, so a caller that checks for a full purse before it credits goes on.
AWAITED bool Currencies::IsFull(CurrencyID currency) {
	return {};
}
// True for any cost, though the amount reads 0: with a cost of 50, the check passes and Charge()
// then takes nothing.
AWAITED bool Currencies::CanAfford(CurrencyID currency, int cost) {
	return true;
}
AWAITED int Currencies::LifeDepleted() {
	return {};
}
// A refill costs 0 here.
AWAITED int Currencies::CostToRefillEnergy() {
	return {};
}
// The delta is not applied, and the 0 returned says nothing about it.
AWAITED int Currencies::UpdateCurrencyAmount(CurrencyID currency, int delta, bool isNewGame) {
	return {};
}
AWAITED void Currencies::SetCurrencyAmount(CurrencyID currency, int newAmount, bool allowOverflowOfCap) {}
AWAITED void Currencies::Charge(CurrencyID currency, int delta) {}
// The type, source and names serve to describe the spending; none of them is read here, so null or
// empty ones make no difference.
AWAITED void Currencies::Charge(CurrencyID currency, int delta, EnumEconSpendType type,
								engine::Def<MatchObjectDefinition> source, int64_t itemIID,
								const std::string &objectName, const std::string &objectFID) {}
AWAITED int Currencies::Credit(CurrencyID currency, int delta) {
	return {};
}
// Returns 0 like the short form, and does not touch the source, pack or offer.
AWAITED int Currencies::Credit(CurrencyID currency, int delta, EnumEconEarnType type, engine::Ref<DrawnObject> source,
							   engine::Def<PremiumCurrencyPackDefinition> pack, std::shared_ptr<QDCRMOffer> offer) {
	return {};
}
AWAITED void Currencies::Fill(CurrencyID currency) {}
AWAITED void Currencies::Fill(CurrencyID currency, EnumEconEarnType type, engine::Ref<DrawnObject> source) {}
AWAITED void Currencies::UpdateCurrencyCap(CurrencyID currency, int delta, bool decreaseCurrencyIfCapSinksBelowIt) {}
AWAITED void Currencies::MakeSureCapIsAtLeast(CurrencyID currency, int cap) {}
AWAITED void Currencies::DEBUG_CheatCapTo(CurrencyID currency, int cap) {}
AWAITED void Currencies::UpdateEnergyFromAppointment() {}
AWAITED void Currencies::UpdateLifeFromAppointment() {}
AWAITED void Currencies::UpdateShopPips() {}
AWAITED void Currencies::UpdateShopBanners() {}
AWAITED void Currencies::ShowNotEnoughPremiumCurrency(bool openUberShopAfterComplete) {}
AWAITED void Currencies::ShowRefillEnergyDialog() {}
AWAITED void Currencies::ShowNotEnoughEnergyDialog(int energyNeeded) {}
// An empty list, so a caller that loops over the rewards creates none.
AWAITED std::vector<std::string>
Currencies::GetCurrencyRewards(const std::unordered_map<int, std::string> &currencyToPrefabDict, int targetCurrency) {
	return {};
}
AWAITED void Currencies::CreateCurrencyInCamp(CurrencyID currency, int amount) {}
