#include "level/Level.h"
#include "app/Game.h"
#include "awaited/Awaited.h"
#include "save/SaveData_DrawnObject.h"
#include "save/SaveData_Level.h"
#include "save/SaveData_World.h"

AWAITED engine::Ref<Level> Level::Load(const std::string &levelID) {
	return {};
}
AWAITED bool Level::Exists(const std::string &levelID) {
	return {};
}
AWAITED bool Level::IsHomeLevel(std::string_view levelID) {
	return {};
}
AWAITED std::string Level::GetLevelResourceName(std::string_view levelID) {
	return {};
}
AWAITED std::vector<std::string> Level::GetAdditiveMapResourceNames(std::string_view levelID) {
	return {};
}
AWAITED bool Level::NeedsMigrationForPremiumLand(const std::string &levelID) {
	return {};
}
AWAITED bool Level::DoesSaveFileHasPremiumLand(const std::string &levelID) {
	return {};
}
AWAITED bool Level::LevelSaveFileExists(const std::string &levelID) {
	return {};
}
AWAITED std::shared_ptr<SaveData_Level> Level::LoadSaveFileWithID(const std::string &levelID) {
	return {};
}
AWAITED int Level::GetSaveFileMapVersion_IfSaveExists(const std::string &levelID) {
	return {};
}
AWAITED int Level::GetMostCurrentMapVersionNumber(const std::string &levelID) {
	return {};
}
AWAITED bool Level::IsSaveFileMapVersionCurrent(const std::string &levelID) {
	return {};
}
AWAITED void Level::DeleteSaveFileAndBackup(const std::string &levelID) {}
AWAITED engine::Ref<DrawnObject>
Level::CreateLevelLootOrb(const std::vector<std::shared_ptr<SaveData_DrawnObject>> &objects) {
	return {};
}
AWAITED void Level::DropLevelLootOrb(engine::Ref<DrawnObject> orb) {}
AWAITED void Level::LoadAllRequiredAssetBundlesForLevel(const std::string &levelID,
														AssetBundleProgressEvent preProgress,
														AssetBundleProgressEvent progress,
														AssetBundlesLoadedEvent result) {}
AWAITED void Level::LoadPrerequisiteAssetBundlesForLevel(const std::string &levelID, AssetBundleProgressEvent progress,
														 AssetBundlesLoadedEvent result) {}
AWAITED std::set<std::string> Level::GetPrerequisiteAssetBundlesForLevel(const std::string &levelID) {
	return {};
}
AWAITED std::set<std::string> Level::GetRequiredAssetBundlesForLevel(const std::string &levelID) {
	return {};
}
AWAITED std::set<std::string> Level::GetRequiredAssetsForLevel(const std::string &levelID) {
	return {};
}
AWAITED void Level::LoadComplete_StartPlaying() {}
AWAITED bool Level::ShowLevelStartTipAndStartMusic() {
	return {};
}
AWAITED void Level::TomeTipFinishedShowing() {}
AWAITED void Level::StartMusic() {}
AWAITED void Level::Update() {}
AWAITED bool Level::ShouldSimulateLevel() const {
	return !Game::IsChangingScenes;
}
AWAITED void Level::SetState(LevelStateID state) {}
AWAITED void Level::JustLoaded_ButRewardsComplete_ExitToWorld() {}
AWAITED bool Level::AllowGoalProgress() const {
	return true;
}
AWAITED void Level::UpdatePointsCount(int delta, bool bonus) {}
AWAITED void Level::BringHomeMenuDone() {}
AWAITED void Level::PuzzleChallengeLevelComplete_LockInLevelStats(bool won) {}
AWAITED std::shared_ptr<SaveData_Level> Level::GetSaveDataObject() const {
	return {};
}
AWAITED std::shared_ptr<SaveData_HomeStats> Level::GetHomeStatsSaveDataObject() {
	return {};
}
