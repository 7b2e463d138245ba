#pragma once

#include "engine/core/Ref.h"
#include "level/GameActionTypeID.h"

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
inline Goals AllGoals;
// Goals count only while it is 0 or more.
inline int s_progressAllowedLock = 0;

void Init();
void LoadGoals();
// Of the current level: those in its star slots, and those that open its fog.
Goals StarGoals();
Goals FogGoals();

void DisableGoalProgression();
void EnableGoalProgression();
bool ProgressAllowed();
void RefreshActiveGoals();
void HomeLoaded_RefreshHaveObjectGoals();
void ScoreUpdated();
void GrubbetKilled();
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

// What it was told, by the name of the operation.
inline std::vector<std::string> Told;

inline void MatchOnDeadLand(engine::Ref<DrawnObject> obj) { Told.push_back("MatchOnDeadLand"); }
inline void AllLandHealed() { Told.push_back("AllLandHealed"); }
inline void HealLandCell() { Told.push_back("HealLandCell"); }
inline void HaveObjects(engine::Ref<DrawnObject> obj) { Told.push_back("HaveObjects"); }
inline void CheckForLevelCompletion(const std::vector<engine::Ref<DrawnObject>> &objects) {
	Told.push_back("CheckForLevelCompletion");
}
inline void DragonPowerChanged() { Told.push_back("DragonPowerChanged"); }

} // namespace GoalManager
