// A level comes out of its map and its save.

#include "ads_crm/offers/CRMOfferManager.h"
#include "ads_crm/offers/HwCRMOfferHelper.h"
#include "ads_crm/offers/ICRMOfferManagementService.h"
#include "app/Game.h"
#include "board/grid/Board.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "creatures/enemies/EnemyDirector.h"
#include "economy/shops/ShopSaveManager.h"
#include "foundation/Reports.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "level/HwChallengeLevelController.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/maps/MapData.h"
#include "level/maps/TiledTile.h"
#include "play_events/LevelUtils.h"
#include "save/records/SaveData_Level.h"
#include "ui/sound/AudioBundle.h"
#include "world/camera/CameraManager.h"

using engine::Ref;

namespace {

// Turns a level ID into a playable Level: the map is read from XML, the save goes into one shared
// slot, SaveData_Level::CurrentLoadedData, and Build brings the two together. Load empties that
// slot before Build and again after it, so the code in between may take a null there to mean that
// no save was loaded. A camp saved with fewer rows is moved in memory to fit its larger map. Then
// the board is built, and points, goals, timers and flags are restored after it.
constexpr const char *PLINTH_MAP = "Level_Home_PlinthOnly";
// Rows of the camp before premium land lay below it, and since.
constexpr size_t ROWS_OF_OLD_CAMP = 25;
constexpr size_t ROWS_WITH_PREMIUM_LAND = 35;

// The fog is stored column by column, so the length of the first column is the number of rows. A
// missing save, missing board data or an empty fog map gives 0, which matches neither 25 nor 35.
size_t RowsOfFog(const std::shared_ptr<SaveData_Level> &save) {
	if (!save || !save->m_boardData || save->m_boardData->m_fogMapData.m_fogGroupIDMap.empty())
		return 0;
	return save->m_boardData->m_fogMapData.m_fogGroupIDMap.front().size();
}

void AskForOffers(const std::string &levelID) {
	if (!HwServices::isReady())
		return;
	HwServices::GetCRMOfferService()->LoadOffers();
	CRMOfferManager::Instance().UpdateLoginCounter();
	HwServices::GetCRMOfferService()->ShowOffer(nullptr);
	if (Level::IsHomeLevel(levelID)) {
		HwCRMOfferHelper::RequestDragonPowerOffer();
		HwCRMOfferHelper::RequestCampEntryOffer();
	}
}

} // namespace

// The level is set in Game before Build runs, but loaded is filled only once Build has returned.
// An exception in Build therefore leaves loaded null, and the half-built level is taken out of
// Game again. An exception in the second block is only reported: the level has been built by then
// and is still returned.
Ref<Level> Level::Load(const std::string &levelID) {
	Game &game = *Game::Instance;
	game.DeleteCurrentLevel = false;
	// What a failed load left behind would build this level from another one's save.
	SaveData_Level::CurrentLoadedData = nullptr;

	Ref<Level> loaded;
	try {
		auto level = std::make_shared<Level>();
		game.SetLevel(level);
		level->Build(levelID);
		loaded = level.get();
	} catch (const std::exception &e) {
		Globals::ReportError(e, "Error trying to load xml Level file: " + GetLevelResourceName(levelID));
	}
	if (!loaded)
		game.SetLevel(nullptr);
	// Build does this too, but doesn't get that far when it throws.
	SaveData_Level::DisposeLoadedData();

	try {
		if (loaded)
			LevelUtils::StartLevel(loaded);
		AskForOffers(levelID);
	} catch (const std::exception &e) {
		Globals::ReportError(e, "Level.Load(" + levelID + ") failed: " + e.what());
	}
	return loaded;
}

void Level::Build(const std::string &levelID) {
	ID = levelID;
	m_filePath = GetLevelResourceName(levelID);
	Data = LevelDataManager::LevelData[levelID];
	LoadedXmlData xml(m_filePath);
	OwnedMonsterManager::RecallStrandedMonsters();
	LoadSaveFileIntoMemoryIfExists();
	auto map = std::make_shared<MapData>(xml, GetAdditiveMapResourceNames(ID));
	// The check reads the save that was loaded just above, so it can't move before that. The
	// migration also measures the map before the plinth's ground is added to it.
	if (NeedsMigrationForPremiumLand(ID))
		MigrateCampForPremiumLand(*map);
	if (IsHomeLevel() && BrightmarrowAppConfig::RETENTION_CHESTS_ENABLED())
		AdditivelyLoadLand(*map);
	Board::Instance()->LoadNewBoard(this, map);

	if (SaveData_Level::CurrentLoadedData)
		InitWithSaveFileData(*SaveData_Level::CurrentLoadedData);
	else
		Data->TryUpdateActiveGoalSetIfChainsExist();
	GoalManager::SetLevelGoalsTextAndState(Data->ActiveStarGoals, ID);
	SaveData_Level::DisposeLoadedData();
	BringHomeItems_CheckForAndDrop();
	AudioBundle::ResetSequentialPlayIndicesForAllBundles();
	LoadComplete = true;
	if (Data->IsAHomeArea)
		UnlockedAnyCamps = true;
}

void Level::LoadSaveFileIntoMemoryIfExists() {
	if (HasSaveFile())
		SaveData_Level::CurrentLoadedData = LoadSaveFileWithID(ID);
}

std::vector<std::string> Level::GetAdditiveMapResourceNames(std::string_view levelID) {
	std::vector<std::string> names;
	// The two additions don't depend on each other: one follows the configuration, the other a
	// purchase. A level that isn't the home level gets an empty list.
	if (IsHomeLevel(levelID)) {
		if (BrightmarrowAppConfig::PREMIUM_LAND_2_STATE() != 0)
			names.push_back(GetLevelResourceName("Level_Home - Add PL2"));
		if (ShopSaveManager::DidPurchasePremiumLand)
			names.push_back(GetLevelResourceName("Level_Home - Add PL3"));
	}
	return names;
}

// What stands in the camp whatever else lies there. Its land comes before the save, for things may lie on it.
void Level::AdditivelyLoadLand(MapData &map) {
	std::string name = GetLevelResourceName(PLINTH_MAP);
	// A failure is caught here, so the camp loads without this part. Passed on, it would reach the
	// catch in Load and cost the whole level.
	try {
		map.Fixtures = std::make_shared<MapData>(LoadedXmlData(name));
		map.AddGroundOf(*map.Fixtures);
	} catch (const std::exception &e) {
		Globals::ReportError(e, "Error trying to load xml Level file: " + name);
	}
}

// ---- The save ----

void Level::InitWithSaveFileData(const SaveData_Level &data) {
	if (HwChallengeLevelController::Exists())
		HwChallengeLevelController::Instance()->SetSavedData(data.m_timeRemaining, data.m_numTimePurchases);
	Points = data.m_currentPoints;
	if (data.m_cameraData && CameraManager::Instance)
		CameraManager::Instance->InitFromSaveData(*data.m_cameraData);
	// Goals get their saved state before the active set is updated, so that the update works on
	// the player's progress and not on a fresh start.
	for (const SaveData_Goal &goal : data.m_goals)
		TryInitLevelGoal(goal);
	Data->TryUpdateActiveGoalSetIfChainsExist();
	if (data.m_playTimeData)
		m_playerTime = Timer(*data.m_playTimeData);
	// The save must say that it had a director and also hold its data, and there must be a live
	// one to receive it.
	if (data.m_enemyDirector_exists && data.m_enemyDirector && EnemyDirector::Exists())
		EnemyDirector::Instance()->InitFromSaveData(*data.m_enemyDirector);
	RewardsSavedToFile = data.m_rewardsSavedToFile;
	LevelComplete = data.m_levelComplete;
	VictoryChestCollected = data.m_victoryChestCollected;
}

void Level::TryInitLevelGoal(const SaveData_Goal &data) {
	// A saved goal whose ID this level doesn't know is passed over. A goal without a saved entry
	// keeps the state it has.
	if (auto *goal = Data->AllGoalsIDMap.TryGetValue(data.m_localID))
		(*goal)->InitFromSaveData(data);
}

// ---- Premium land ----

bool Level::NeedsMigrationForPremiumLand(const std::string &levelID) {
	return IsHomeLevel(levelID) && RowsOfFog(SaveData_Level::CurrentLoadedData) == ROWS_OF_OLD_CAMP;
}

bool Level::DoesSaveFileHasPremiumLand(const std::string &levelID) {
	// This reads the save file itself, so unlike the check above it doesn't need the level to be
	// loading.
	return IsHomeLevel(levelID) && RowsOfFog(LoadSaveFileWithID(levelID)) == ROWS_WITH_PREMIUM_LAND;
}

// The new land lies below the old one, so all that was saved moves up.
void Level::MigrateCampForPremiumLand(const MapData &map) {
	SaveData_Level &save = *SaveData_Level::CurrentLoadedData;
	const size_t newRows = map.Ground.front().size();
	// The subtraction below is unsigned and would wrap around for a smaller map. With 35 rows in
	// the map the shift is 10.
	if (newRows <= ROWS_OF_OLD_CAMP)
		return;
	const size_t shift = newRows - ROWS_OF_OLD_CAMP;

	std::vector<std::vector<FogGroupID>> &fog = save.m_boardData->m_fogMapData.m_fogGroupIDMap;
	for (size_t x = 0; x < fog.size(); x++) {
		// Row 0 is the lowest. Each column starts with the new rows, which take their fog from the
		// map, and the saved rows follow. With a shift of 10, saved row 0 becomes row 10, and 10 +
		// 25 rows make the full 35. New rows stay without fog where the map has no such column or
		// no tile.
		std::vector<FogGroupID> column(shift, FogGroupID::NONE);
		for (size_t y = 0; y < shift && x < map.Fog.size(); y++)
			if (engine::Def<const TiledTile> tile = map.Fog[x][y])
				column[y] = tile->FogGroup;
		column.insert(column.end(), fog[x].begin(), fog[x].end());
		column.resize(newRows, FogGroupID::NONE);
		fog[x] = std::move(column);
	}
	for (SaveData_Cell &cell : save.m_boardData->m_cellsData)
		cell.m_yIndex += int(shift);
	// Objects and camera are saved as world positions, not as rows, so the shift has to become a
	// distance in the world. That needs the grid's coordinates, and the board that uses this map
	// isn't loaded yet. The difference of two grid points leaves out where the grid itself begins.
	Board::SetUpGridCoordinateSystem();
	engine::Vec2 offset = Board::MapGridToWorld(0, float(shift)) - Board::MapGridToWorld(0, 0);
	for (const auto &object : save.m_drawnObjectsData)
		object->m_position = object->m_position + engine::Vec3(offset);
	if (save.m_cameraData)
		save.m_cameraData->m_position = save.m_cameraData->m_position + engine::Vec3(offset);
	engine::Log::Info("Migrated old camp data for premium land");
}
