#pragma once

// The player's wallet.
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

// What a new player has.
void SetNewGameData();

} // namespace Currencies
