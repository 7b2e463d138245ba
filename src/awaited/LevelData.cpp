/*
 * Gives level data and its manager neutral behaviour: loading, goal and sound calls return at
 * once, and queries hand back a value-initialised result. Numbers are therefore zero, flags false,
 * texts empty and pointers null, whatever the level or argument. No call here reads or changes a
 * member, so the order of calls makes no difference to the results.
 */
#include "level/LevelData.h"
#include "awaited/Awaited.h"
#include "engine/core/Template.h"
#include "level/Goal.h"
#include "level/LevelDataManager.h"
#include "save/SaveData_Level.h"

AWAITED void LevelData::LoadSaveFileData() {}
AWAITED void LevelData::InitWithSaveFileData(const SaveData_LevelStats &data) {}
AWAITED void LevelData::NoSaveFile_SetDefaults() {}
AWAITED std::shared_ptr<SaveData_LevelStats> LevelData::GetSaveDataObject() const {
	// This is an empty shared pointer, not an empty record, so a caller must test it before
	// reading a field.
	return {};
}
AWAITED void LevelData::TryLoadHomeStats() {}
AWAITED void LevelData::PostLoadProcess() {}
AWAITED void LevelData::TryVerifyUniqueLocalID_AndAddToGoalIDMap(engine::Def<Goal> goal) {}
AWAITED void LevelData::AddChainGoal(engine::Def<Goal> goal) {}
AWAITED LevelData::Goals LevelData::GoalChain(GoalChainID chain) const {
	return {};
}
AWAITED int LevelData::CountCompleteGoalsInList(const Goals &goals) {
	return {};
}
AWAITED bool LevelData::HasUncompletedGoals(GoalChainID chain) const {
	// Braces give false for a bool: each chain reports that it has no uncompleted goals, whatever
	// its ID.
	return {};
}
AWAITED void LevelData::PutNextChainGoalIntoStarSlot(const Goals &chain) {}
AWAITED void LevelData::TryUpdateActiveGoalSetIfChainsExist() {}
AWAITED LevelData::Goals LevelData::AllStarGoals() const {
	return {};
}
AWAITED int LevelData::MaxStars() const {
	// Zero is a possible maximum for callers, so a share such as earned stars divided by this
	// needs a guard.
	return {};
}
AWAITED int LevelData::GetNumStarGoalsComplete() const {
	return {};
}
AWAITED int LevelData::ChallengeStars() const {
	return {};
}
AWAITED int LevelData::CombinedStarTotal() const {
	return {};
}
AWAITED int LevelData::DisplayStars() const {
	return {};
}
AWAITED int LevelData::GetTotalWinsNeededForThisProgressReward() const {
	// Zero here goes with the zero progress returned below; neither is computed from the other.
	return {};
}
AWAITED float LevelData::GetProgressPercentToProgressReward() const {
	return {};
}
AWAITED std::string LevelData::GetProgressRewardPrefabName() const {
	return {};
}
AWAITED std::string LevelData::LevelBanner() const {
	return {};
}
AWAITED std::string LevelData::NameOnMapOverride() const {
	return {};
}
AWAITED std::string LevelData::NameOnMap() const {
	return {};
}
AWAITED std::string LevelData::DoLevelNameAndBannerSubstitutions(std::string_view text) const {
	// The result is empty and not a copy of the input, so a caller that wants to keep its text
	// must hold on to it.
	return {};
}
AWAITED LevelData::Kind LevelData::GetRandomEggRewardDef() const {
	return {};
}
AWAITED engine::Ref<engine::Template> LevelData::GetRandomEggReward() const {
	return {};
}
AWAITED int LevelData::GetMapLocationDeadLevel() const {
	return {};
}
AWAITED void LevelData::PlayLevelCompleteSound() const {}
AWAITED const ChallengeLevelData *LevelData::GetChallengeV2Data() const {
	// A null pointer, which agrees with IsValidChallengeIndex refusing each index, 0 included.
	return {};
}
AWAITED bool LevelData::IsValidChallengeIndex(int index) const {
	return {};
}
AWAITED float LevelData::GetChallengeTimeLimit(int index) const {
	// The index is not checked, and a limit of 0 comes back even for one that
	// IsValidChallengeIndex refuses.
	return {};
}
AWAITED LevelData::Kind LevelData::GetChallengeReward(int index) const {
	return {};
}
AWAITED int LevelData::GetChallengeRewardDupeCost(int index) const {
	return {};
}
AWAITED void LevelDataManager::LoadLevelData() {}
AWAITED void LevelDataManager::LoadSheet() {}
AWAITED void LevelDataManager::ReloadFromSave() {}
AWAITED void LevelDataManager::ReTallyNumStarsEarned() {}
AWAITED engine::Def<::LevelData> LevelDataManager::Get(const std::string &levelID) {
	// No lookup takes place: known and unknown IDs give the same default-constructed handle.
	return {};
}
AWAITED int LevelDataManager::GetNumLevelsWon() {
	return {};
}
AWAITED engine::Def<::LevelData>
LevelDataManager::GetLevelThatDestroysGrubbetTowerOfTypeAtIndex(std::string_view towerType, int indexOfTowerType) {
	return {};
}
AWAITED int LevelDataManager::GetTotalDragonPowerInAllCamps() {
	return {};
}
AWAITED bool LevelDataManager::UnlockedRewardsYet() {
	return {};
}
AWAITED int LevelDataManager::GetNumPickAndChooseRewardsAllowed() {
	return {};
}
AWAITED std::string LevelDataManager::GetIdOfBestHome() {
	// The text is empty when no home is named, so it must not be used as a level ID without a
	// test.
	return {};
}
AWAITED int LevelDataManager::GetBestHomeDiscount() {
	return {};
}
