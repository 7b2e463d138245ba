#pragma once

#include "engine/core/Color.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/CurrencyID.h"
#include "foundation/ids/EconReasons.h"
#include "save/TimeStamp.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

class DrawnObject;
class MatchObjectDefinition;
class PremiumCurrencyPackDefinition;
class QDCRMOffer;

// The player's wallet: for each currency its amount, its cap, and what a new game begins with. Amounts change nowhere
// else. Gems have a cap that never limits them.
namespace Currencies {

// Tuning, from the sheet "_Data_Globals".
inline int k_energyCostInPremium = 0;
inline int k_energyEveryNSeconds = 0;
inline int k_lifeCostPerEachInPremium = 0;
inline int k_lifeCostToRefill = 0;
inline int k_lifeEveryNSeconds = 0;
inline int k_Booster_Initial_Value_Shovel = 0;
inline int k_Booster_Initial_Value_Bomb = 0;
inline int k_Booster_Initial_Value_Swapper = 0;
inline int k_PremiumCostShovel = 0;
inline int k_PremiumCostBomb = 0;
inline int k_PremiumCostSwapper = 0;
inline int k_PremiumCostBundleShovel = 0;
inline int k_PremiumCostBundleBomb = 0;
inline int k_PremiumCostBundleSwapper = 0;
inline int k_ShovelBundleSize = 0;
inline int k_BombBundleSize = 0;
inline int k_SwapperBundleSize = 0;

extern UberDictionary<CurrencyID, int> CurrencyCaps;
extern UberDictionary<CurrencyID, int> CurrencyAmounts;
extern UberDictionary<CurrencyID, int> CurrencyNewGameAmounts;
// The names of the templates that draw the currencies' icons.
extern UberDictionary<CurrencyID, std::string> CurrencyIconPrefabs;
// When the next energy is due.
inline std::optional<TimeStamp> s_nextEnergyTime;
inline constexpr engine::Color Color_CurrencyText{1, 0.929f, 0.353f, 1};
inline constexpr engine::Color Color_CurrencyTextUnaffordable{1, 0.075f, 0.129f, 1};

void Init();
void SetNewGameData();
void SetNewGameData_IndividualCurrency(CurrencyID currency);

int GetCurrencyAmount(CurrencyID currency);
bool IsFull(CurrencyID currency);
// While purchases are off, no cost in gems is affordable.
bool CanAfford(CurrencyID currency, int cost);
int LifeDepleted();
int CostToRefillEnergy();

// Gives the part of an addition that did not fit under the cap.
int UpdateCurrencyAmount(CurrencyID currency, int delta, bool isNewGame = false);
void SetCurrencyAmount(CurrencyID currency, int newAmount, bool allowOverflowOfCap);
// Whoever charges has asked CanAfford first.
void Charge(CurrencyID currency, int delta);
void Charge(CurrencyID currency, int delta, EnumEconSpendType type, engine::Def<MatchObjectDefinition> source = nullptr,
			int64_t itemIID = -1, const std::string &objectName = "", const std::string &objectFID = "");
// Both give the part that did not fit under the cap.
int Credit(CurrencyID currency, int delta);
int Credit(CurrencyID currency, int delta, EnumEconEarnType type, engine::Ref<DrawnObject> source = nullptr,
		   engine::Def<PremiumCurrencyPackDefinition> pack = nullptr, std::shared_ptr<QDCRMOffer> offer = nullptr);
void Fill(CurrencyID currency);
void Fill(CurrencyID currency, EnumEconEarnType type, engine::Ref<DrawnObject> source);

inline int Emblems() {
	return GetCurrencyAmount(CurrencyID::Emblems);
}
inline int Stone() {
	return GetCurrencyAmount(CurrencyID::Stone);
}
inline int Premium() {
	return GetCurrencyAmount(CurrencyID::Premium);
}
inline int Energy() {
	return GetCurrencyAmount(CurrencyID::Energy);
}
inline int Life() {
	return GetCurrencyAmount(CurrencyID::Life);
}
inline int Booster_Shovel() {
	return GetCurrencyAmount(CurrencyID::Booster_Shovel);
}
inline int Booster_Bomb() {
	return GetCurrencyAmount(CurrencyID::Booster_Bomb);
}
inline int Booster_Swapper() {
	return GetCurrencyAmount(CurrencyID::Booster_Swapper);
}
inline void SetEmblems(int amount) {
	SetCurrencyAmount(CurrencyID::Emblems, amount, true);
}
inline void SetStone(int amount) {
	SetCurrencyAmount(CurrencyID::Stone, amount, true);
}
inline void SetPremium(int amount) {
	SetCurrencyAmount(CurrencyID::Premium, amount, true);
}
inline void SetEnergy(int amount) {
	SetCurrencyAmount(CurrencyID::Energy, amount, true);
}
inline void SetLife(int amount) {
	SetCurrencyAmount(CurrencyID::Life, amount, true);
}
inline void SetBooster_Shovel(int amount) {
	SetCurrencyAmount(CurrencyID::Booster_Shovel, amount, true);
}
inline void SetBooster_Bomb(int amount) {
	SetCurrencyAmount(CurrencyID::Booster_Bomb, amount, true);
}
inline void SetBooster_Swapper(int amount) {
	SetCurrencyAmount(CurrencyID::Booster_Swapper, amount, true);
}

void UpdateCurrencyCap(CurrencyID currency, int delta, bool decreaseCurrencyIfCapSinksBelowIt);
void MakeSureCapIsAtLeast(CurrencyID currency, int cap);
void DEBUG_CheatCapTo(CurrencyID currency, int cap);

// Adds the energy that has come due since the last call, also while the game was closed.
void UpdateEnergyFromAppointment();
// Only warns: life doesn't come back by itself any more.
void UpdateLifeFromAppointment();

void UpdateShopPips();
void UpdateShopBanners();
void ShowNotEnoughPremiumCurrency(bool openUberShopAfterComplete);
void ShowRefillEnergyDialog();
void ShowNotEnoughEnergyDialog(int energyNeeded);

// Gives the names of objects that are together worth the target.
std::vector<std::string> GetCurrencyRewards(const std::unordered_map<int, std::string> &currencyToPrefabDict,
											int targetCurrency);
int64_t CountCurrencyRewards(const std::unordered_map<int, std::string> &currencyToPrefabDict, int targetCurrency);
// Counts the objects that would come for what the purse can't take of an amount of coins or stone.
int64_t CountOverflowInCamp(CurrencyID currency, int amount);
void CreateCurrencyInCamp(CurrencyID currency, int amount);
// Credits what was bought or given. Coins and stone over the cap come as objects, so that nothing is lost, also when
// the earning can't be told to the makers. Call this inside a handover.
void CreditInFull(CurrencyID currency, int amount, EnumEconEarnType type, std::shared_ptr<QDCRMOffer> offer = nullptr);

} // namespace Currencies
