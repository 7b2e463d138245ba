/*
 * Numbers the steps of loading the game and gives each its name as text, so that a step can be
 * told apart both in code and in messages. A second, small type is what a loader working in slices
 * answers after each slice.
 */
#pragma once

#include "engine/text/EnumNames.h"

// One value for each share of the loading bar.
enum class LoadScriptID {
	// No number is written out, so they count up from 0: ABTest is 1, Events is 2. A value put in
	// the middle shifts every one after it.
	NONE,
	ABTest,
	Events,
	Billing,
	Globals,
	LocText,
	TomeTips,
	PrimeTilesets,
	Currencies,
	LootTables,
	MatchRecipes,
	MatchObjectDefinitions,
	ProjectileDefinitions,
	MonsterDefinitions,
	EnemyDefinitions,
	BuildMenu_ItemDefinitions,
	ShopMenu_ItemDefinitions,
	EnemyScenarioDefinitions,
	LevelData,
	Goals,
	Shouts,
	EggNestChestMap,
	RetentionChests,
	MatchRecipeCleanup,
	LoadPlayerData,
	LoadSettings,
	LoadAllOwnedMonsters,
	LoadTutorial,
	LoadObjectDefState,
	LoadInnerMetrics,
	TimedShopMenu_ItemDefinitions,
	SleepingTimeData,
	CinematicsData,
	EggBankItemDropData,
	LoadAudioManager,
	LoadEggBank,
	LoadPurchaseHistory,
	LoadWorldMap,
	LoadBreeds,
	AssetMap,
	AssetBundles
};
// The names are listed a second time by hand, so a value added, renamed or removed above needs the
// same change here.
ENUM_NAMES(LoadScriptID, NONE, ABTest, Events, Billing, Globals, LocText, TomeTips, PrimeTilesets, Currencies,
		   LootTables, MatchRecipes, MatchObjectDefinitions, ProjectileDefinitions, MonsterDefinitions,
		   EnemyDefinitions, BuildMenu_ItemDefinitions, ShopMenu_ItemDefinitions, EnemyScenarioDefinitions, LevelData,
		   Goals, Shouts, EggNestChestMap, RetentionChests, MatchRecipeCleanup, LoadPlayerData, LoadSettings,
		   LoadAllOwnedMonsters, LoadTutorial, LoadObjectDefState, LoadInnerMetrics, TimedShopMenu_ItemDefinitions,
		   SleepingTimeData, CinematicsData, EggBankItemDropData, LoadAudioManager, LoadEggBank, LoadPurchaseHistory,
		   LoadWorldMap, LoadBreeds, AssetMap, AssetBundles)

// The answer of a loader that works in slices.
enum class DataLoadStateID { MoreDataToLoad, AllDataLoaded };
