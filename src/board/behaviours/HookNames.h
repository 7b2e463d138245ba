#pragma once

// What the sheet of objects can name to happen. The tables of hooks are made from these lists, and so is the check of
// the sheet.

// When an object is made, or when the land beside it lives again.
#define CREATED_HOOKS(HOOK)                                                                                            \
	HOOK(NeighborHealerActivate_Tapped)                                                                                \
	HOOK(NeighborHealerActivate)                                                                                       \
	HOOK(Created_CurrencyStorage)                                                                                      \
	HOOK(Created_EnemyNexus_Grubbet1)                                                                                  \
	HOOK(Created_EnemyNexus_Grubbet2)                                                                                  \
	HOOK(Created_EnemyNexus_Grubbet3)                                                                                  \
	HOOK(Created_EnemyNexus_Grubbet4)                                                                                  \
	HOOK(Created_DragonPortal_Random)                                                                                  \
	HOOK(Created_DragonPortal_Harvester)                                                                               \
	HOOK(Created_DragonPortal_Trophy)                                                                                  \
	HOOK(Created_DragonPortal_Defender)                                                                                \
	HOOK(Created_DragonPortal_Zoomer)                                                                                  \
	HOOK(Created_PlayFireworks_1)                                                                                      \
	HOOK(Created_GoldChest_SetCustomLootContents)                                                                      \
	HOOK(Created_TimeBundleChest)                                                                                      \
	HOOK(Created_GoldVault_SetCustomLootContents)                                                                      \
	HOOK(Created_DragonGrass_1_Root)                                                                                   \
	HOOK(Created_ProgressionDupe_Case)                                                                                 \
	HOOK(Created_ProgressionDupe_Case_Purchased)                                                                       \
	HOOK(Created_Home)

// When an object is destroyed.
#define DESTROYED_HOOKS(HOOK)                                                                                          \
	HOOK(Destroyed_CurrencyStorage)                                                                                    \
	HOOK(Destroyed_MonsterHome)

// When an object is tapped.
#define TAP_HOOKS(HOOK)                                                                                                \
	HOOK(CustomCall_NeighborHealerActivate)                                                                            \
	HOOK(CustomCall_MonsterHomeTapped)                                                                                 \
	HOOK(CustomCall_OnTapMirtShip)                                                                                     \
	HOOK(CustomCall_EmblemTapped)                                                                                      \
	HOOK(CustomCall_StoneTapped)                                                                                       \
	HOOK(CustomCall_PremiumTapped)                                                                                     \
	HOOK(CustomCall_EnergyTapped)                                                                                      \
	HOOK(CustomCall_PointsTapped)                                                                                      \
	HOOK(CustomCall_EventCurrencyTapped)                                                                               \
	HOOK(CustomCall_OnDailyChestPlinthTapped)                                                                          \
	HOOK(CustomCall_TomeTipTapped)                                                                                     \
	HOOK(CustomCall_FogAreaTapped)                                                                                     \
	HOOK(CustomCall_FogAreaTapped_CloudDungeon)                                                                        \
	HOOK(CustomCall_KeyTapped_CloudDungeon)                                                                            \
	HOOK(CustomCall_EggNestTapped)                                                                                     \
	HOOK(CustomCall_StarterPackGoldChestOpen)                                                                          \
	HOOK(CustomCall_StarterPackDialogOpen)                                                                             \
	HOOK(CustomCall_TimedBundleDialogOpen)                                                                             \
	HOOK(CustomCall_OnTapAlarmBonus)                                                                                   \
	HOOK(CustomCall_ProgressionDupeDialogOpen)                                                                         \
	HOOK(CustomCall_ProgressionDupePurchasedTap)                                                                       \
	HOOK(CustomCall_ScorePuzzle_Generator)                                                                             \
	HOOK(CustomCall_TapMonument)                                                                                       \
	HOOK(CustomCall_TapTemporaryObject)                                                                                \
	HOOK(CustomCall_DirectUpgrade)                                                                                     \
	HOOK(CustomCall_JeweledEggTapped)                                                                                  \
	HOOK(CustomCall_MysteryEggTapped)                                                                                  \
	HOOK(CustomCall_ShakeCamera)                                                                                       \
	HOOK(Drop_Loot_CustomLootOnly)

// The component that a hook works with. The build refuses a kind that names the hook and whose template lacks it.
#define HOOK_COMPONENTS(NEEDS)                                                                                         \
	NEEDS(NeighborHealerActivate_Tapped, Component_NeighborHealer)                                                     \
	NEEDS(NeighborHealerActivate, Component_NeighborHealer)                                                            \
	NEEDS(CustomCall_NeighborHealerActivate, Component_NeighborHealer)                                                 \
	NEEDS(Created_EnemyNexus_Grubbet1, EnemySpawnNexus)                                                                \
	NEEDS(Created_EnemyNexus_Grubbet2, EnemySpawnNexus)                                                                \
	NEEDS(Created_EnemyNexus_Grubbet3, EnemySpawnNexus)                                                                \
	NEEDS(Created_EnemyNexus_Grubbet4, EnemySpawnNexus)                                                                \
	NEEDS(Destroyed_MonsterHome, Component_MonsterHome)                                                                \
	NEEDS(CustomCall_MonsterHomeTapped, Component_MonsterHome)                                                         \
	NEEDS(CustomCall_EmblemTapped, Component_MagicEmblem)                                                              \
	NEEDS(CustomCall_StoneTapped, Component_Stone)                                                                     \
	NEEDS(CustomCall_PremiumTapped, Component_PremiumCurrency)                                                         \
	NEEDS(CustomCall_EnergyTapped, Component_Energy)                                                                   \
	NEEDS(CustomCall_PointsTapped, Component_PointsObject)                                                             \
	NEEDS(CustomCall_TomeTipTapped, Component_TomeTipObj)                                                              \
	NEEDS(CustomCall_FogAreaTapped, Component_FogArea)                                                                 \
	NEEDS(CustomCall_KeyTapped_CloudDungeon, Component_KeyIndicator)                                                   \
	NEEDS(CustomCall_EggNestTapped, Component_Nest)                                                                    \
	NEEDS(CustomCall_OnTapAlarmBonus, Component_AlarmBonus)                                                            \
	NEEDS(CustomCall_TapMonument, WyrmholdMonument)                                                                    \
	NEEDS(CustomCall_DirectUpgrade, DirectUpgradeObject)
