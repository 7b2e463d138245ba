#pragma once

#include "engine/core/Ref.h"

#include <string>
#include <string_view>
#include <vector>

class DrawnObject;
class Goal;

// Counts what the player does towards the goals of the level, and sees when the level is won.
namespace GoalManager {

using Goals = std::vector<engine::Def<Goal>>;

inline constexpr const char *k_DataResourceFileName = "_Data_Goals";

// The goals of all levels, in the order of the sheet.
extern Goals AllGoals;
// Goals count only while this is 0 or more.
inline int s_progressAllowedLock = 0;

void Init();
void LoadGoals();
// The goals that have a star in the current level, and those that open its fog.
Goals StarGoals();
Goals FogGoals();

// While goals are disabled, nothing counts. Each call of the one needs a call of the other.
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
// Wins the level when enough of these live. They are all objects of the kind that it asks for.
void CheckForLevelCompletion(const std::vector<engine::Ref<DrawnObject>> &objects);
// Does so for all of the thing's kind, if the level is won with that.
void CheckForLevelCompletion(const DrawnObject &thing);

void RefreshActiveGoals();
void HomeLoaded_RefreshHaveObjectGoals();
void HideTomeTip();
void ResetCurrentGoals();
// Fills the stars of a level that isn't loaded, as its save has them.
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
