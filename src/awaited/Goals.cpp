#include "awaited/Awaited.h"
#include "level/Component_FogArea.h"
#include "level/Goal.h"
#include "level/GoalManager.h"
#include "save/SaveData_Level.h"

AWAITED std::string Goal::Text() const {
	return {};
}
AWAITED std::string Goal::HelpText() const {
	return {};
}
AWAITED std::string Goal::DoSubstitutions(std::string_view text) const {
	return {};
}
AWAITED engine::Ref<Component_FogArea> Goal::FogArea() const {
	return {};
}
AWAITED int Goal::UIIndex() const {
	return {};
}
AWAITED std::string Goal::ToString() const {
	return {};
}
AWAITED void Goal::UpdateCountText() {}
AWAITED void Goal::SatisfyOnce() {}
AWAITED void Goal::SetSatisfactionCount(int count) {}
AWAITED void Goal::TryComplete() {}
AWAITED void Goal::ForceComplete() {}
AWAITED void Goal::Skip() {}
AWAITED void Goal::Reset() {}
AWAITED void Goal::CompleteGoalInUI(float delay) {}
AWAITED void Goal::DropReward() {}
AWAITED std::string Goal::GetNormalRewardPrefab() const {
	return {};
}
AWAITED SaveData_Goal Goal::GetSaveDataObject() const {
	return {};
}
AWAITED void Goal::InitFromSaveData(const SaveData_Goal &data) {}
AWAITED void Goal::Debug_TryCompleteGoalInUI() {}
AWAITED void GoalManager::Init() {}
AWAITED void GoalManager::LoadGoals() {}
AWAITED GoalManager::Goals GoalManager::StarGoals() {
	return {};
}
AWAITED GoalManager::Goals GoalManager::FogGoals() {
	return {};
}
AWAITED void GoalManager::DisableGoalProgression() {}
AWAITED void GoalManager::EnableGoalProgression() {}
AWAITED bool GoalManager::ProgressAllowed() {
	return {};
}
AWAITED void GoalManager::RefreshActiveGoals() {}
AWAITED void GoalManager::HomeLoaded_RefreshHaveObjectGoals() {}
AWAITED void GoalManager::ScoreUpdated() {}
AWAITED void GoalManager::GrubbetKilled() {}
AWAITED void GoalManager::HideTomeTip() {}
AWAITED void GoalManager::ResetCurrentGoals() {}
AWAITED void GoalManager::InitActiveGoalsWithSaveFileData(const std::string &levelID) {}
AWAITED engine::Def<Goal> GoalManager::GetPremiumLandGoal() {
	return {};
}
AWAITED engine::Def<Goal> GoalManager::GetPremiumLandGoal2() {
	return {};
}
AWAITED engine::Def<Goal> GoalManager::GetPremiumLandGoal3() {
	return {};
}
AWAITED bool GoalManager::VerifyGoalIndex(int index) {
	return {};
}
AWAITED void GoalManager::SetLevelGoalsTextAndState(const Goals &goals, const std::string &levelID) {}
AWAITED void GoalManager::SetGoalButtonState(int index, engine::Def<Goal> goal) {}
AWAITED void GoalManager::SetGoalInfoPanelTextAndState(int index) {}
