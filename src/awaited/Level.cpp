<<<<<<< HEAD
#include "level/Level.h"
#include "app/Game.h"
=======
>>>>>>> aff6aa7 (A level is loaded from map and save, played, won, lost or begun again, and saved as it is)
#include "awaited/Awaited.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/Component_ObjectLabel.h"
#include "creatures/OwnedMonsterManager.h"
#include "framework/bundles/AssetMap.h"
#include "save/SaveData_DrawnObject.h"
#include "ui/hud/Component_Lumo_Button_ScrollLock.h"
#include "ui/hud/Component_ToWinPanel.h"
#include "ui/motion/Tween.h"
#include "ui/tips/Lumo_TomeTipDialog.h"
#include "ui/tips/TomeTip.h"

AWAITED SaveData_Constructible Component_Constructible::GetSaveDataObject() const {
	return {};
}
AWAITED void Component_Constructible::InitFromSaveData(const SaveData_Constructible &) {}
AWAITED SaveData_ObjectLabelComponent Component_ObjectLabel::GetSaveDataObject() const {
	return {};
}
AWAITED void Component_Lumo_Button_ScrollLock::Init_LevelLoaded() {}
AWAITED void Component_ToWinPanel::Hide() {}
AWAITED bool Lumo_TomeTipDialog::IsShowing() const {
	return false;
}
AWAITED bool TomeTip::ShowGameTip(GameTipTypeID tipID) {
	return false;
}
AWAITED void Tween::ShakeCamera(float) {}
AWAITED void Tween::ShakeCamera_Defeated() {}
AWAITED void Tween::FadeCameraOut(float) {}
AWAITED void OwnedMonsterManager::UnSummon(engine::Ref<Monster>) {}
AWAITED bool OwnedMonsterManager::ShouldSaveMonsterToNormalLevelFile(engine::Ref<Monster>) {
	return false;
}
<<<<<<< HEAD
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
=======
AWAITED std::shared_ptr<const AssetMapObject> AssetMap::GetAssetMapFromResources() {
	return nullptr;
>>>>>>> aff6aa7 (A level is loaded from map and save, played, won, lost or begun again, and saved as it is)
}
