// Goals come out of their sheet, and each goes to its level.

#include "board/kinds/RowReader.h"
#include "engine/log/Log.h"
#include "foundation/DEBUG.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/Goal.h"
#include "level/goals/GoalManager.h"

#include <cmath>

using engine::Def;

// An odd cell is reported but does not stop the goal from being built, so the caller gets a goal
// for each row it passes in.
Goal::Goal(const ExcelRow &cells) {
	RowReader row(cells);
	row.Read("Level ID", LevelID);
	row.Read("Goal ID", LocalID);
	row.Read("Key - Text", m_locKey_text);
	row.Read("Key - Help", m_locKey_helpText);
	row.Read("Object Target Prefab Name", PrefabName);
	row.Read("Icon Prefab", IconPrefabName);
	row.Read("Objective Type", GoalType);
	row.ReadFilled("Chain", ChainID);
	row.ReadFilled("Fog Group", FogGroup);
	row.ReadFilled("Object Target Category", TargetCategory);
	// The sheet counts stars from 1 and FallenStars from 0: a cell of 1 becomes index 0. The index
	// moves only when a value was read, or the mark for "no override" would shift too.
	if (row.ReadFilled("Override Star Index", OverrideStarRewardIndex))
		OverrideStarRewardIndex--;

	// Starts at 0, so a row that sets no cost gives a product of 0. With a cost, a product of 2.5
	// becomes 2 and one of 3.5 becomes 4.
	int baseSkipCost = 0;
	row.ReadFilled("Skip Cost", baseSkipCost);
	// Halves go to the even neighbour.
	SkipCostGems =
		int(std::nearbyint(float(baseSkipCost) * BrightmarrowAppConfig::LOW_COST_SKIP_CAMP_QUEST_MULTIPLIER()));

	if (!PrefabName.empty() && TargetCategory != CategoryID::NONE)
		Globals::ReportError("A goal has both a Target Prefab Name AND and a Target Category ID. It can only have one "
							 "or the other." +
							 Text());
	// A count of 0 or less leaves TimesToComplete as it was and does not touch the count text.
	int count = 0;
	row.ReadFilled("Count", count);
	if (count > 0) {
		TimesToComplete = count;
		UpdateCountText();
	}
}

namespace {

// The fog test comes first, so a fog goal in a home area needs no chain and adds to neither star
// total. The other goals need a chain in home areas and event levels, and must have none
// elsewhere. A goal that breaks this is reported and not attached, though LoadGoals still keeps it
// in AllGoals.
void AttachToLevel(Def<Goal> goal, Def<LevelData> level) {
	bool hasChain = goal->ChainID != GoalChainID::NONE;
	if (goal->IsFogGoal()) {
		level->FogGoals.Add(goal->FogGroup, goal);
	} else if (level->IsAHomeArea || level->IsEventLevel()) {
		if (!hasChain) {
			Globals::ReportError("Home Levels require that the normal goals have a Chain ID set.");
			return;
		}
		level->AddChainGoal(goal);
		// Counted after the check above, so a rejected goal does not raise the number of stars
		// that can be won.
		LevelDataManager::TotalHomeStarsPossible++;
	} else {
		if (hasChain) {
			Globals::ReportError("Normal Levels aren't supposed to have goals with Chain IDs set! They are only "
								 "supposed to have a max of 3 goals!");
			return;
		}
		level->ActiveStarGoals.push_back(goal);
		LevelDataManager::TotalLevelStarsPossible++;
	}
}

#ifndef NDEBUG
// A brace that is left in a finished text marks a placeholder that nothing has filled in.
void CheckTexts(const Goal &goal) {
	std::string text = goal.ToString();
	std::string help = goal.HelpText();
	if (text.find_first_of("{}") != text.npos)
		Globals::ReportError("Found a goal with { or } still in the text: " + text);
	if (help.find_first_of("{}") != help.npos)
		Globals::ReportError("Found a goal with { or } still in the help text: " + help);
	if (DEBUG::PrintGoalsOnLoad)
		engine::Log::Info(text);
}
#endif

} // namespace

// Goals of an earlier load stay in memory: the scene may still point at them.
void GoalManager::LoadGoals() {
	AllGoals.clear();
	for (const ExcelRow &row : ExcelTextDatabase({k_DataResourceFileName}).Rows) {
		std::string levelID = row["Level ID"].String();
		// Rows without a level are passed over silently, before the lookup below would report them
		// as an error.
		if (levelID.empty())
			continue;
		Def<LevelData> *level = LevelDataManager::LevelData.TryGetValue(levelID);
		if (!level) {
			Globals::ReportError("Trying to load goal for level that doesn't exist: " + levelID);
			continue;
		}
		// The goal must be built first, since the ID map and the attachment both rely on fields
		// that its constructor reads from the row.
		Def<Goal> goal = MakeDef<Goal>(row);
		(*level)->TryVerifyUniqueLocalID_AndAddToGoalIDMap(goal);
		AttachToLevel(goal, *level);
		AllGoals.push_back(goal);
#ifndef NDEBUG
		CheckTexts(*goal);
#endif
	}
}
