#pragma once

#include "engine/core/Ref.h"
#include "level/goals/GameActionTypeID.h"

#include <string>
#include <string_view>
#include <vector>

class DrawnObject;
class Goal;

// Counts what the player does towards the goals of the level, and sees when the level is won.
namespace GoalManager {

using Goals = std::vector<engine::Def<Goal>>;

inline constexpr const char *k_DataResourceFileName = "_Data_Goals";
inline constexpr const char *k_GoalsDataTabName = "Goals";
inline constexpr int k_NONE = -1;

// In the order of the sheet.
extern Goals AllGoals;
// Goals count only while it is 0 or more.
inline int s_progressAllowedLock = 0;

void Init();
void LoadGoals();
// Of the current level: those in its star slots, and those that open its fog.
Goals StarGoals();
Goals FogGoals();

// Each stop needs its own start.
void DisableGoalProgression();
void EnableGoalProgression();
bool ProgressAllowed();

// What happens on the board, besides the game actions
void HealLandCell();
void AllLandHealed();
void MatchOnDeadLand(engine::Ref<DrawnObject> obj);
void GrubbetKilled();
void HaveObjects(engine::Ref<DrawnObject> newObj);
void DragonPowerChanged();
void ScoreUpdated();
// Of all objects of the kind that wins the level.
void CheckForLevelCompletion(const std::vector<engine::Ref<DrawnObject>> &objects);

void RefreshActiveGoals();
void HomeLoaded_RefreshHaveObjectGoals();
void HideTomeTip();
void ResetCurrentGoals();
// While that level isn't loaded.
void InitActiveGoalsWithSaveFileData(const std::string &levelID);
engine::Def<Goal> GetPremiumLandGoal();
engine::Def<Goal> GetPremiumLandGoal2();
engine::Def<Goal> GetPremiumLandGoal3();

// The goal buttons and the panel of one goal
bool VerifyGoalIndex(int index);
void SetLevelGoalsTextAndState(const Goals &goals, const std::string &levelID);
void SetGoalButtonState(int index, engine::Def<Goal> goal);
void SetGoalInfoPanelTextAndState(int index);

} // namespace GoalManager
