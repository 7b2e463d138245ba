/*
 * Holds the start-up load as a table of numbered steps and works through it one call at a time.
 * LoadGameData passes in the step's number; InitializeNextScript runs that step's work, reports
 * its share to the loading bar, and raises the number once the work tells 1. Slow or waiting steps
 * tell less and are called again in the next frame. ReloadFromSave is the shorter way for a
 * running game: it reads only the player's part again and then asks for the map.
 */
#include "app/Game.h"
#include "app/LoadScript.h"
#include "app/player/Owners.h"
#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "creatures/ProjectileDefinition.h"
#include "creatures/book/GameData.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/enemies/EnemyDefinition.h"
#include "creatures/enemies/EnemyScenarioDefinition.h"
#include "creatures/homes/SleepingTimeData.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/shops/BuildMenu_ItemDefinition.h"
#include "economy/shops/ShopMenu_ItemDefinition.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/log/CrashReporter.h"
#include "foundation/Globals.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "level/maps/TilesetManager.h"
#include "liveops/chests/DailyChestDefinition.h"
#include "liveops/chests/EggNestChestMap.h"
#include "liveops/egg_bank/HwEggBankItemDropManager.h"
#include "liveops/event/HwEventManager.h"
#include "save/HwSaveLoad.h"
#include "save/OneWrite.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Shouts.h"
#include "ui/tips/TomeTip.h"
#include "world/cinematics/CinematicsData.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>

// One step of the staged load.
struct Game::Script {
	// Its share of the loading bar.
	LoadScriptID share;
	// Whether the screen is drawn before the next step.
	bool waits;
	// Works on the step, and tells how much of it is done, from 0 to 1. Until all is, it is called again in the next
	// frame.
	float (*work)(Game &game);
};

// The table of all steps, and those that take more than one call.
struct Game::Scripts {
	static float LoadTips(Game &) { return InSlices(&TomeTip::LoadTips); }
	static float LoadKinds(Game &) { return InSlices(&MatchObjectDefinition::LoadMatchObjectDefs); }

	static float WaitForSavedGameState(Game &game) {
		// The first call starts the loading, and later calls only look at the flags. The answer is
		// a bool, so the step tells 0 or 1 and nothing between.
		if (!game._didStartGameDataLoad) {
			game._didStartGameDataLoad = true;
			game.LoadSavedGameState();
		}
		// After a failure the load stops here, behind the popup.
		return game._didFinishGameDataLoad && !game._didFailGameDataLoad;
	}

	static float LoadSettings(Game &) {
		Owners::Load(LoadScriptID::LoadSettings);
		IPersistencyService *store = HwServices::GetDB();
		// The setting is put to 0 once for each store, guarded by the flag. After that the value
		// loaded by the owners stays as it is.
		if (!store->GetBool(PREF_FLAG_RESET)) {
			store->SetBool(PREF_FLAG_RESET, true, true);
			Modal_Battery::InitPerformanceWithFloat(0);
		}
		// Comes last, after the settings have been read and perhaps reset.
		Modal_Battery::SetApplicationFrameRate();
		return 1;
	}

	static float LoadAudio(Game &game) {
		// The request was begun in LoadGameData. Until it is done the step tells 0, and the load
		// stays at this step.
		if (!game._audioRequest.Done())
			return 0;
		// A template that could not be had is passed over, and an AudioManager that exists already
		// isn't doubled. The step is done either way, so missing audio doesn't stop the load.
		if (engine::Ref<engine::Template> audio = game._audioRequest.Get(); audio && !AudioManager::Exists())
			engine::Instantiate(audio);
		if (MusicManager::Exists())
			MusicManager::Instance()->ReadTracks();
		Owners::Load(LoadScriptID::LoadAudioManager);
		return 1;
	}

	static float LoadWorldMap(Game &) {
		// The owners' records are read before the map is set up; ReloadFromSave keeps the same
		// order.
		Owners::Load(LoadScriptID::LoadWorldMap);
		WorldMapManager::Init();
		return 1;
	}

	static float LoadEvent(Game &) {
		if (HwEventManager::ShouldTryLoadEvent()) {
			HwEventManager::Init();
			HwEventManager::LoadEvent();
		}
		return 1;
	}

	static const std::vector<Script> All;

private:
	static float InSlices(void (*load)(DataLoadStateID &state, float &percent)) {
		// Set anew for each call, so the loader itself must remember how far it has come.
		DataLoadStateID state = DataLoadStateID::MoreDataToLoad;
		float percent = 0;
		load(state, percent);
		// Only the state decides that a step is done. If a loader gives a percent of 1 but still
		// has more data, the step tells 0.999, and InitializeNextScript calls it again instead of
		// moving on too early.
		return state == DataLoadStateID::AllDataLoaded ? 1 : std::min(percent, 0.999f);
	}
};

// A work in one call.
#define DO(...)                                                                                                        \
	[](Game &) -> float {                                                                                              \
		__VA_ARGS__;                                                                                                   \
		return 1;                                                                                                      \
	}

// A row's place is its step number, and LoadGameData ties its events to steps 12 and 13, so a new
// row before them shifts what those events mean. Building the table runs none of the work. Rows
// that don't wait share a frame with the next: steps 8 to 11 run together, and so do 20 to 37 once
// the audio is ready.
const std::vector<Game::Script> Game::Scripts::All = {
	/* 1 */ {LoadScriptID::Globals, true, DO(Globals::Init())},
	/* 2 */ {LoadScriptID::TomeTips, true, LoadTips},
	/* 3 */ {LoadScriptID::PrimeTilesets, true, DO(TilesetManager::Instance().GetTileset("Land"))},
	/* 4 */ {LoadScriptID::Currencies, true, DO(Currencies::Init())},
	/* 5 */
	{LoadScriptID::LootTables, true, DO(LootTable::LoadLootTables(); LootListDefinition::LoadPredefinedBundles())},
	/* 6 */ {LoadScriptID::MatchRecipes, true, DO(MatchRecipe::LoadRecipes())},
	/* 7 */ {LoadScriptID::MatchObjectDefinitions, true, LoadKinds},
	/* 8 */ {LoadScriptID::ProjectileDefinitions, false, DO(ProjectileDefinition::LoadProjectileDefinitions())},
	/* 9 */ {LoadScriptID::MonsterDefinitions, false, DO(MonsterDefinition::LoadMonsterDefs())},
	/* 10 */ {LoadScriptID::EnemyDefinitions, false, DO(EnemyDefinition::LoadEnemyDefs())},
	/* 11 */ {LoadScriptID::EnemyScenarioDefinitions, true, DO(EnemyScenarioDefinition::LoadEnemyScenarioDefs())},
	/* 12 */ {LoadScriptID::NONE, false, WaitForSavedGameState},
	/* 13 */ {LoadScriptID::LevelData, true, DO(LevelDataManager::LoadLevelData())},
	/* 14 */ {LoadScriptID::BuildMenu_ItemDefinitions, false, DO(BuildMenu_ItemDefinition::Init_LoadDefinitions())},
	/* 15 */ {LoadScriptID::ShopMenu_ItemDefinitions, false, DO(ShopMenu_ItemDefinition::Init_LoadDefinitions())},
	/* 16 */ {LoadScriptID::Goals, false, DO(GoalManager::Init(); GoalManager::LoadGoals())},
	/* 17 */ {LoadScriptID::Shouts, false, DO(Shouts::LoadShouts())},
	/* 18 */ {LoadScriptID::EggNestChestMap, false, DO(EggNestChestMap::Load())},
	/* 19 */ {LoadScriptID::RetentionChests, true, DO(DailyChestDefinition::LoadDailyChestDefinitions())},
	/* 20 */ {LoadScriptID::MatchRecipeCleanup, false, DO(MatchRecipe::CleanUp())},
	/* 21 */
	{LoadScriptID::TimedShopMenu_ItemDefinitions, false, DO(TimedShopMenu_ItemDefinition::Init_LoadDefinitions())},
	/* 22 */ {LoadScriptID::SleepingTimeData, false, DO(SleepingTimeData::LoadData())},
	/* 23 */ {LoadScriptID::CinematicsData, false, DO(CinematicsData::LoadData())},
	/* 24 */ {LoadScriptID::EggBankItemDropData, false, DO(HwEggBankItemDropManager::Init())},
	/* 25 */ {LoadScriptID::LoadPlayerData, false, DO(Owners::Load(LoadScriptID::LoadPlayerData))},
	/* 26 */ {LoadScriptID::LoadSettings, false, LoadSettings},
	/* 27 */ {LoadScriptID::LoadAllOwnedMonsters, false, DO(Owners::Load(LoadScriptID::LoadAllOwnedMonsters))},
	/* 28 */ {LoadScriptID::LoadTutorial, false, DO(Owners::Load(LoadScriptID::LoadTutorial))},
	/* 29 */ {LoadScriptID::LoadObjectDefState, false, DO(Owners::Load(LoadScriptID::LoadObjectDefState))},
	/* 30 */ {LoadScriptID::LoadInnerMetrics, false, DO(Owners::Load(LoadScriptID::LoadInnerMetrics))},
	/* 31 */ {LoadScriptID::LoadAudioManager, false, LoadAudio},
	/* 32 */ {LoadScriptID::LoadEggBank, false, DO(Owners::Load(LoadScriptID::LoadEggBank))},
	/* 33 */ {LoadScriptID::LoadPurchaseHistory, false, DO(Owners::Load(LoadScriptID::LoadPurchaseHistory))},
	/* 34 */ {LoadScriptID::LoadWorldMap, false, LoadWorldMap},
	/* 35 */ {LoadScriptID::Events, false, LoadEvent},
	/* 36 */ {LoadScriptID::LoadBreeds, false, DO(DragonBreedLoader::LoadBreeds())},
	/* 37 */ {LoadScriptID::NONE, true, DO(HwSaveLoad::SaveEssentials())},
	/* 38 */ {LoadScriptID::Billing, true, DO(Billing::Initialize())},
};
#undef DO

bool Game::InitializeNextScript(int &scriptCount, bool &waitOneFrame) {
	// Step numbers count from 1. With 38 rows, the call with 39 finds nothing left and ends the
	// loop; the last step itself still answers false.
	if (scriptCount > int(Scripts::All.size()))
		return true;
	const Script &script = Scripts::All.at(size_t(scriptCount - 1));
	float done = script.work(*this);
	// Steps without a share, such as the wait for the saved game, don't move the loading bar.
	if (script.share != LoadScriptID::NONE)
		LoadScript::IncLoadProgress(script.share, done);
	if (done >= 1)
		scriptCount++;
	// An unfinished step always gives up the frame, whatever its row says. Otherwise LoadGameData
	// would call it over and over within one frame, and what it waits for might never get its
	// turn.
	waitOneFrame = script.waits || done < 1;
	return false;
}

// The player's records are others now: a copy from the cloud, or none at all. Old rows of levels and goals stay in
// memory until the map's new scene stands.
void Game::ReloadFromSave() {
	engine::CrashReporter::Log("Reload game with new cloud save - Start");
	// The former game's board still stands, and must never be saved with the new one.
	IsChangingScenes = m_hasLeftScene = true;
	// Done before the new records are read, so that what still waits from the former game isn't
	// mixed with them.
	HwSaveLoad::ForgetWhatWaits();
	// The points of the running event outlast a restored copy, but not the deletion of all saves.
	std::shared_ptr<SaveData_Event> runningEvent =
		HwSaveLoad::HasGameData(HwSaveLoad::PLAYER) ? HwEventManager::GetEventSaveDataForCurrentEvent() : nullptr;
	// Replaces the records from which runningEvent was taken, so that had to be fetched first. It
	// is handed back below, when levels and goals have been read; after a deletion it is null.
	Owners::Reload();
	LevelDataManager::ReloadFromSave();
	GoalManager::LoadGoals();
	HwEventManager::OnPlayerReloaded(runningEvent);
	WorldMapManager::Init();
	engine::CrashReporter::Log("Reload game with new cloud save - End");
	if (WorldMap_UIEventHandler::Exists())
		WorldMap_UIEventHandler::Instance()->UpdateUI();
	// The last step, since the new map scene needs the records read above.
	Request_LoadWorldMap(false);
}
