// Commands for the land, for winning levels, and for goals.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "devtools/commands/Subjects.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "foundation/Globals.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"
#include "level/land/Component_FogArea.h"
#include "level/land/FogMap.h"
#include "save/HwSaveLoad.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/Component_Lumo_LevelInfoPanel.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

using engine::Def;
using engine::Format;
using engine::Ref;
namespace Log = engine::Log;

namespace ConsoleCommandsNew {
namespace {

// ---- Land ----

void HealTiles(int numToHeal) {
	// The list is taken by value, so healing doesn't shift the cells under the index. Too large a
	// number heals what there is: with 5 dead cells, 8 tries 5, and 0 or less tries none.
	Board::Cells dead = Board::Instance()->DeadCells;
	for (int i = 0; i < numToHeal && i < int(dead.size()); i++)
		dead[size_t(i)]->TryInstantHeal();
}

void HealAllLand() {
	HealTiles(int(Board::Instance()->DeadCells.size()));
}

void KillTiles(int numToKill) {
	// The bounds are those of HealTiles: with 3 living cells, 10 kills 3.
	Board::Cells living = Board::Instance()->LivingCells;
	for (int i = 0; i < numToKill && i < int(living.size()); i++)
		living[size_t(i)]->MakeDead(1);
}

void UnfogAll() {
	// A board may have no fog map, and an area in the map may be empty. Both are passed over.
	if (std::shared_ptr<FogMap> fog = Board::Instance()->m_fogMap)
		for (Ref<Component_FogArea> area : fog->FogAreas.Values())
			if (area)
				area->DEBUG_UnfogInstantly();
}

// ---- Winning ----

void Win() {
	// HasBoard also holds in a home area, so Win turns that case away itself.
	if (Game::InAHomeArea())
		return;
	// The land is healed first, so the level is completed with the board already in its healed
	// state.
	HealAllLand();
	Game::Instance->LevelCompleted();
}

// Gives the level whose panel is open, else the furthest that is unlocked, else an empty id.
std::string ChooseLevelToWin() {
	// Both map instances are used unchecked here, so the caller must make sure of them, as
	// WinNextLevel does. A missing panel and a panel with an empty id both lead on to the furthest
	// level.
	Ref<Component_Lumo_LevelInfoPanel> panel = WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript;
	if (std::string open = panel ? panel->GetCurrentLevelID() : ""; !open.empty())
		return open;
	Ref<WorldMapLocation> furthest = WorldMapManager::Instance()->GetHighestUnlockedLevel();
	return furthest ? furthest->m_levelID : "";
}

// Records a first win without play: it chooses a level, writes a result of one win and one star,
// saves it and loads the map again. The checks all come before the first write, so a level that is
// unknown or already completed keeps its stats.
void WinNextLevel() {
	if (!Game::InWorld() || !WorldMapManager::Exists() || !WorldMap_UIEventHandler::Exists())
		return Log::Warning(" ==> DEBUG ==> Failed to auto-win level: world map does not exist.");
	std::string id = ChooseLevelToWin();
	if (id.empty())
		return Log::Warning(" ==> DEBUG ==> Failed to auto-win level: couldn't choose a level!");
	Def<LevelData> level = LevelDataManager::LevelData[id];
	if (!level)
		return Log::Warning(Format(" ==> DEBUG ==> Failed to auto-win level {0}: level data not found!", id));
	if (level->EverCompleted())
		return Log::Warning(Format(" ==> DEBUG ==> Failed to auto-win level {0}: level was already completed!", id));

	Log::Info(" ==> DEBUG ==> auto-win selected level: " + id);
	Game::Instance->m_levelIDJustCompletedForFirstTime = id;
	level->TimesWon = 1;
	level->BestTime = 1;
	level->HighScore = 100;
	level->MaxStarsAchieved = 1;
	// The saved object is drawn from the level, so the four values above must be set before this.
	// The map is loaded last, when the new result is already in place.
	HwSaveLoad::SaveLevelStats(level->GetSaveDataObject(), id);
	WorldMapManager::RefreshTowerActiveState();
	Game::Instance->Request_LoadWorldMap(true);
}

void SetTimesWonSinceLastReward(int timesWon) {
	Game::Instance->CurrentLevel->Data->TimesWonSinceLastReward = timesWon;
}

// ---- Goals ----

// Completes open goals of the camp, and at least one. Without a chain it takes those of every chain.
void CompleteCampGoals(int numStars, std::optional<GoalChainID> chain) {
	// Counts only the goals completed by this call. The count is compared after a completion,
	// which is why 0 or a negative number still completes one. With numStars 2 and five open
	// goals, the second completion brings it to 2 and ends the loop.
	int done = 0;
	for (Def<Goal> goal : GoalManager::AllGoals) {
		// Passed over are goals already complete, goals of other levels, fog goals and, if a chain
		// was given, goals of other chains.
		if (goal->Complete() || goal->LevelID != WorldMapManager::k_campLevelID || goal->IsFogGoal() ||
			(chain && goal->ChainID != *chain))
			continue;
		goal->ForceComplete();
		goal->Debug_TryCompleteGoalInUI();
		if (++done >= numStars)
			return;
	}
	InLevel_UIEventHandler::Instance()->ForceUpdateHomeStarTally(true);
}

void AddCampStars(int numStars) {
	// This command is in the table without a condition and checks here instead, so that outside
	// the camp the developer reads why nothing happened.
	if (!HasBoard() || !Game::InAHomeArea())
		return Log::Info("NOTICE: Add Camp Stars must be called while in Camp.");
	CompleteCampGoals(numStars, std::nullopt);
}

void AddCampStars_ForChain(const std::string &chainID, int numStars) {
	if (!HasBoard() || !Game::InAHomeArea())
		return Log::Info("NOTICE: Cheating camp quest stars must be called while in Camp.");
	// The chain is typed as the name of its enum value. A name that doesn't parse is reported, and
	// no goal is completed.
	if (std::optional<GoalChainID> chain = engine::ParseEnum<GoalChainID>(chainID))
		CompleteCampGoals(numStars, *chain);
	else
		Globals::ReportUnknownEnumValue(chainID, typeid(GoalChainID));
}

// The number is the place of a star slot, from 0.
void SkipQuestFromChain(int chainId) {
	if (!HasBoard())
		return Log::Info("CurrentLevel is null");
	const LevelData::Goals &goals = Game::Instance->CurrentLevel->Data->ActiveStarGoals;
	// With three slots the places are 0 to 2, so -1 and 3 do nothing. A slot within the range can
	// still be empty, and that is logged.
	if (chainId < 0 || chainId >= int(goals.size()))
		return;
	if (Def<Goal> goal = goals[size_t(chainId)])
		goal->Skip();
	else
		Log::Info(Format("goal is null for chain ID: {0}", chainId));
}

} // namespace

void AddLevelCommands(CommandTable &table) {
	// These use the board or the current level without a check of their own, apart from the home
	// area in Win, so HasBoard must hold before they run.
	table.OnlyWhen(HasBoard)
		.Add("HealAllLand", HealAllLand)
		.Add("HealTiles", HealTiles)
		.Add("KillTiles", KillTiles)
		.Add("UnfogAll", UnfogAll)
		.Add("Win", Win)
		.Add("SetTimesWonSinceLastReward", SetTimesWonSinceLastReward);
	// The first four look for what they need and log when it isn't there. The last two only stop
	// and restart goal progress.
	table.Always()
		.Add("WinNextLevel", WinNextLevel)
		.Add("AddCampStars", AddCampStars)
		.Add("AddCampStars_ForChain", AddCampStars_ForChain)
		.Add("SkipQuestFromChain", SkipQuestFromChain)
		.Add("DisableGoalProgress", GoalManager::DisableGoalProgression)
		.Add("EnableGoalProgress", GoalManager::EnableGoalProgression);
}

} // namespace ConsoleCommandsNew
