/*
 * Lists the categories twice: as a scoped enum, and as arguments to ENUM_NAMES, which ties the
 * values to their names. Code elsewhere, such as LootBundle, passes a value to HasCategory to ask
 * whether a kind carries that label.
 */
#pragma once

#include "engine/text/EnumNames.h"

// The labels that an object kind can carry: goals, recipes, loot lists and creatures search by them.
enum class CategoryID {
	// The values count up from NONE = 0, ANY = 1, Test = 2. A label put in the middle shifts the
	// numbers of those after it. They aren't bits, so two labels can't be combined into one value.
	NONE, ANY, Test, AlreadyHasWinParticles, Bushes, Coins, CoinStorage, Chest_Red, Chest_Nature, Chest_Crystal,
	Chest_Purple, Chest_SuperNest, Chest_MegaNest, Chest_ValueTest, Clouds, DeadPlants, DeadTrees, DemonGates,
	Dragons, DragonPortals, DragonTrees, Ducks, Eggs, EggBankDropPremium, EggBankDropRare, EggChests, Fruit,
	FruitTrees, FloatingLifeOrbs, Grass, HealingStatues, HideLootInfoButtonInBuyConf, LifeFlowers, LifeFlowerSeeds,
	LifeParticles, LifeTrees, LifelessRocks, LifeOrbs, LivingStones, Lvl1Dragons, Lvl2Dragons, Lvl3Dragons,
	// Levels 5 and 6 have no label, so the value after Lvl4Dragons is Lvl7Dragons. A level can't
	// be turned into its label by adding to Lvl1Dragons.
	Lvl4Dragons, Lvl7Dragons, Lvl8Dragons, Lvl9Dragons, Lvl10Dragons, LootOrbs, MonsterHouse, MonsterIdol,
	// LootBundle asks for Nests together with an item level of 6, and for Coins to count their
	// strength instead of a sell price.
	Mountains, Mushrooms, MushroomCaps, MysteryEggs, Nests, NestVaults, NormalFallenStars, NotInEvents,
	PetrifiedGrubbets, PrismFlowers, Riches, Seeds, StarterBundle_1, StoneBricks, StoneStorage, TapOnDeadDrop,
	TimedChests, Totems, TreasureChests, MoonChests, GoldChests, DangerousChests, OccultChests, SpectralChests,
	Wonders, Wood, Grubbets, GrubbetCaves, GrubbetSpawner, AlarmBonuses, ForgottenFlowers, AncientObjects,
	// Four groups, T1 to T4, follow each other with A to D in each. Merge_LockedT2_B is thus five
	// after Merge_LockedT1_A; a label put between them would break such steps.
	DropTest, Merge_LockedT1_A, Merge_LockedT1_B, Merge_LockedT1_C, Merge_LockedT1_D, Merge_LockedT2_A,
	Merge_LockedT2_B, Merge_LockedT2_C, Merge_LockedT2_D, Merge_LockedT3_A, Merge_LockedT3_B, Merge_LockedT3_C,
	Merge_LockedT3_D, Merge_LockedT4_A, Merge_LockedT4_B, Merge_LockedT4_C, Merge_LockedT4_D
};
// Repeats the enum's labels in the same order. A label added, renamed or removed above needs the
// same change here.
ENUM_NAMES(CategoryID,
	NONE, ANY, Test, AlreadyHasWinParticles, Bushes, Coins, CoinStorage, Chest_Red, Chest_Nature, Chest_Crystal,
	Chest_Purple, Chest_SuperNest, Chest_MegaNest, Chest_ValueTest, Clouds, DeadPlants, DeadTrees, DemonGates,
	Dragons, DragonPortals, DragonTrees, Ducks, Eggs, EggBankDropPremium, EggBankDropRare, EggChests, Fruit,
	FruitTrees, FloatingLifeOrbs, Grass, HealingStatues, HideLootInfoButtonInBuyConf, LifeFlowers, LifeFlowerSeeds,
	LifeParticles, LifeTrees, LifelessRocks, LifeOrbs, LivingStones, Lvl1Dragons, Lvl2Dragons, Lvl3Dragons,
	Lvl4Dragons, Lvl7Dragons, Lvl8Dragons, Lvl9Dragons, Lvl10Dragons, LootOrbs, MonsterHouse, MonsterIdol,
	Mountains, Mushrooms, MushroomCaps, MysteryEggs, Nests, NestVaults, NormalFallenStars, NotInEvents,
	PetrifiedGrubbets, PrismFlowers, Riches, Seeds, StarterBundle_1, StoneBricks, StoneStorage, TapOnDeadDrop,
	TimedChests, Totems, TreasureChests, MoonChests, GoldChests, DangerousChests, OccultChests, SpectralChests,
	Wonders, Wood, Grubbets, GrubbetCaves, GrubbetSpawner, AlarmBonuses, ForgottenFlowers, AncientObjects,
	DropTest, Merge_LockedT1_A, Merge_LockedT1_B, Merge_LockedT1_C, Merge_LockedT1_D, Merge_LockedT2_A,
	Merge_LockedT2_B, Merge_LockedT2_C, Merge_LockedT2_D, Merge_LockedT3_A, Merge_LockedT3_B, Merge_LockedT3_C,
	Merge_LockedT3_D, Merge_LockedT4_A, Merge_LockedT4_B, Merge_LockedT4_C, Merge_LockedT4_D)
