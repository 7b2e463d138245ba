/*
 * Splits the loading bar into weighted shares, one per load step, and turns the steps' reports
 * into a single fill level. The shares are built at the first report. Each report then sets the
 * progress of its share, adds up what all shares contribute and hands the sum to GameLoader, if
 * there is one. The clean-up at the end of the load fills the bar and empties the list.
 */
#include "app/LoadScript.h"

#include "app/GameLoader.h"
#include "engine/log/Log.h"

void LoadScript::InitLoadScriptObjects() {
	static constexpr struct {
		LoadScriptID id;
		float weight;
	} SHARES[] = {
		{LoadScriptID::ABTest, 1},
		{LoadScriptID::Events, 1},
		{LoadScriptID::Billing, 1},
		{LoadScriptID::Globals, 1},
		// Never advanced: the end of the load fills the bar.
		{LoadScriptID::LocText, 1},
		{LoadScriptID::TomeTips, 1},
		{LoadScriptID::PrimeTilesets, 1},
		{LoadScriptID::Currencies, 1},
		{LoadScriptID::LootTables, 2},
		{LoadScriptID::MatchRecipes, 2},
		{LoadScriptID::MatchObjectDefinitions, 6},
		{LoadScriptID::ProjectileDefinitions, 2},
		{LoadScriptID::MonsterDefinitions, 4},
		{LoadScriptID::EnemyDefinitions, 1},
		{LoadScriptID::EnemyScenarioDefinitions, 1},
		{LoadScriptID::LevelData, 3},
		{LoadScriptID::BuildMenu_ItemDefinitions, 1},
		{LoadScriptID::ShopMenu_ItemDefinitions, 1},
		{LoadScriptID::Goals, 3},
		{LoadScriptID::Shouts, 1},
		{LoadScriptID::RetentionChests, 1},
		{LoadScriptID::EggNestChestMap, 0.5f},
		{LoadScriptID::MatchRecipeCleanup, 1},
		{LoadScriptID::LoadPlayerData, 1},
		{LoadScriptID::LoadSettings, 0.2f},
		{LoadScriptID::LoadAllOwnedMonsters, 1},
		{LoadScriptID::LoadTutorial, 0.5f},
		{LoadScriptID::LoadObjectDefState, 2},
		{LoadScriptID::LoadInnerMetrics, 0.2f},
		{LoadScriptID::TimedShopMenu_ItemDefinitions, 1},
		{LoadScriptID::SleepingTimeData, 0.2f},
		{LoadScriptID::CinematicsData, 0.2f},
		{LoadScriptID::EggBankItemDropData, 0.2f},
		{LoadScriptID::LoadAudioManager, 0.2f},
		{LoadScriptID::LoadEggBank, 0.2f},
		{LoadScriptID::LoadPurchaseHistory, 0.2f},
		{LoadScriptID::LoadWorldMap, 0.2f},
		{LoadScriptID::LoadBreeds, 0.2f},
		{LoadScriptID::AssetMap, 1},
		{LoadScriptID::AssetBundles, 1},
	};
	m_initialized = true;
	TotalLoadWeight = 0;
	for (const auto &share : SHARES) {
		LoadScript script;
		script.m_scriptID = share.id;
		script.m_loadWeight = share.weight;
		Scripts.push_back(script);
		TotalLoadWeight += share.weight;
	}
	// This needs a second pass, because the total is complete only after the first. The weights
	// add up to 47, so MatchObjectDefinitions with its 6 gets about 0.128 of the bar, and all the
	// amounts together come to about 1.
	for (LoadScript &script : Scripts)
		script.m_loadBarAmount = script.m_loadWeight / TotalLoadWeight;
}

void LoadScript::IncLoadProgress(LoadScriptID scriptID, float percentOfScriptLoaded) {
	if (!m_initialized)
		InitLoadScriptObjects();
	bool isKnown = false;
	for (LoadScript &script : Scripts) {
		if (script.m_scriptID == scriptID) {
			// The new value replaces the former one, so a step reports all it has done so far and
			// not what it has added.
			script.m_percentComplete = percentOfScriptLoaded;
			isKnown = true;
		}
	}
	if (!isKnown) {
		engine::Log::Error("There is no load script with the id " + std::string(engine::EnumName(scriptID)) + ".");
		return;
	}
	// Without a loader the share still keeps its progress, and a later report that finds one
	// includes it.
	if (GameLoader::Instance)
		GameLoader::Instance->SetLoadProgressTo(GetTotalLoadProgress());
}

float LoadScript::GetTotalLoadProgress() {
	float total = 0;
	for (const LoadScript &script : Scripts)
		total += script.CurrentContributionToBarFill();
	return total;
}

void LoadScript::FinishLoadProgress() {
	if (GameLoader::Instance)
		GameLoader::Instance->SetLoadProgressTo(1);
}

void LoadScript::CleanUpAfterLoad() {
	FinishLoadProgress();
	// Once set, m_initialized stays set, so the shares are not built again. A report after this
	// point finds no share and ends in the error.
	Scripts.clear();
	Scripts.shrink_to_fit();
}
