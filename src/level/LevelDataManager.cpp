#include "level/LevelDataManager.h"

#include "app/Game.h"
#include "app/ILevelDBService.h"
#include "app/foundation/ExcelTextDatabase.h"
#include "app/foundation/MakeDef.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "framework/HwServices.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "save/records/SaveData_Level.h"
#include "social/HwFriendUtils.h"
#include "social/HwUserModel.h"
#include "ui/GuiManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"

#include <algorithm>

UberDictionary<std::string, engine::Def<::LevelData>> LevelDataManager::LevelData{"LevelData", "LevelDataManager"};
std::vector<engine::Def<::LevelData>> LevelDataManager::LevelsThatDestroyGrubbetTowers;

using engine::Def;

namespace {

bool IsBeingPlayed(std::string_view levelID) {
	return Game::Instance && Game::Instance->CurrentLevel && Game::Instance->CurrentLevel->ID == levelID;
}

void TellFriendsAboutStars(int stars) {
	if (auto me = HwFriendUtils::GetMyProfile()) {
		HwUserModel changed = *me;
		changed.StarCount = stars;
		HwFriendUtils::UpdateMyProfile(changed);
	}
}

// The statistics of the first camp that has some.
std::shared_ptr<SaveData_HomeStats> FirstHomeStats() {
	for (auto &[id, level] : LevelDataManager::LevelData)
		if (level->IsAHomeArea && level->HomeStats)
			return level->HomeStats;
	return nullptr;
}

} // namespace

void LevelDataManager::LoadLevelData() {
	LoadSheet();
	ReTallyNumStarsEarned();
}

void LevelDataManager::LoadSheet() {
	for (const ExcelRow &row : ExcelTextDatabase({k_DataResourceFileName}).Rows) {
		std::string id = row["Level ID"].String();
		if (id.empty())
			continue;
		Def<::LevelData> level = MakeDef<::LevelData>(row);
		if (!LevelData.Add(id, level))
			continue;
		if (HwServices::isReady())
			HwServices::GetLevelTestToolService()->AddLevelData(id, level);
		if (level->HasGrubbetTower())
			LevelsThatDestroyGrubbetTowers.push_back(level);
	}
	for (auto &[id, level] : LevelData)
		level->PostLoadProcess();
}

// The old rows stay in memory: the map's locations point at them until its scene is gone.
void LevelDataManager::ReloadFromSave() {
	LevelData.Clear();
	LevelsThatDestroyGrubbetTowers.clear();
	TotalLevelStarsPossible = 0;
	TotalHomeStarsPossible = 0;
	LoadLevelData();
}

void LevelDataManager::ReTallyNumStarsEarned() {
	int levelStars = 0;
	int homeStars = 0;
	for (auto &[id, level] : LevelData) {
		if (level->IsAHomeArea && Game::InAHomeArea() && IsBeingPlayed(id))
			homeStars += level->GoalsCompleteInAllChains();
		else if (level->IsAHomeArea && level->HomeStats)
			homeStars += level->HomeStats->m_starsEarned;
		else
			levelStars += level->CombinedStarTotal();
	}
	if (homeStars > TotalHomeStarsEarned)
		TellFriendsAboutStars(homeStars);
	TotalLevelStarsEarned = levelStars;
	TotalHomeStarsEarned = homeStars;

	Currencies::UpdateShopPips();
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->ForceUpdateHomeStarTally(true);
}

Def<LevelData> LevelDataManager::Get(const std::string &levelID) {
	if (auto *level = LevelData.TryGetValue(levelID))
		return *level;
	GuiManager::ErrorMessage("Trying to access data for a level [" + levelID + "] that doesn't have data.");
	return nullptr;
}

int LevelDataManager::GetNumLevelsWon() {
	int won = 0;
	for (auto &[id, level] : LevelData)
		won += level->EverCompleted();
	return won;
}

Def<LevelData> LevelDataManager::GetLevelThatDestroysGrubbetTowerOfTypeAtIndex(std::string_view towerType,
	int indexOfTowerType) {
	for (Def<::LevelData> level : LevelsThatDestroyGrubbetTowers)
		if (level->GrubbetTowerID == towerType && indexOfTowerType-- == 0)
			return level;
	return nullptr;
}

int LevelDataManager::GetTotalDragonPowerInAllCamps() {
	int power = 0;
	for (auto &[id, level] : LevelData)
		if (level->IsAHomeArea && level->HomeStats)
			power += level->HomeStats->m_dragonPower;
	return power;
}

bool LevelDataManager::UnlockedRewardsYet() {
	if (IsBeingPlayed(LevelIDThatRewardsUnlockOn))
		return true;
	auto *level = LevelData.TryGetValue(LevelIDThatRewardsUnlockOn);
	if (!level) {
		GuiManager::ErrorMessage(
			"Could not find Level ID " + std::string(LevelIDThatRewardsUnlockOn) + " in the LevelData dictionary.");
		return true;
	}
	return (*level)->EverCompleted();
}

int LevelDataManager::GetNumPickAndChooseRewardsAllowed() {
	// Each of these gives one more.
	const int stars[] = {1, 25, 50, 75, 100, 150, 200, 300};
	int reached = int(std::ranges::count_if(stars, [](int needed) { return TotalStarsEarned() >= needed; }));
	return std::min(k_minPickAndChooseRewardsAllowed + reached, k_maxPickAndChooseRewardsAllowed);
}

std::string LevelDataManager::GetIdOfBestHome() {
	std::shared_ptr<SaveData_HomeStats> stats = FirstHomeStats();
	return stats ? stats->m_bestHomeId : SaveData_HomeStats().m_bestHomeId;
}

int LevelDataManager::GetBestHomeDiscount() {
	if (Game::InLevelOrHome()) {
		Def<MatchObjectDefinition> home = MatchObjectDefinition::Definitions[GetIdOfBestHome()];
		return home ? int(home->FloatRegister3) : 0;
	}
	std::shared_ptr<SaveData_HomeStats> stats = FirstHomeStats();
	return stats ? stats->m_homeSleepDiscount : 0;
}
