#include "analytics/InnerMetrics.h"
#include "app/AndroidBackPathItem.h"
#include "app/Game.h"
#include "awaited/Awaited.h"
#include "creatures/OwnedMonsterManager.h"
#include "liveops/retention/DailyQuestManager.h"
#include "save/SaveData_PlayerData.h"
#include "save/SaveData_Settings.h"
#include "ui/dialogs/Modal_Battery.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Shouts.h"
#include "ui/tips/TomeTip.h"

AWAITED void TomeTip::LoadTips(DataLoadStateID &loadState, float &scriptLoadPercent) {
	loadState = DataLoadStateID::AllDataLoaded;
	scriptLoadPercent = 1;
}
AWAITED void TomeTip::CleanUpAfterLoad() {}
AWAITED void TomeTip::InitFromSaveData(const SaveData_Tutorial &) {}
AWAITED void Shouts::LoadShouts() {}
AWAITED void InnerMetrics::Init(std::shared_ptr<SaveData_InnerMetrics>) {}
AWAITED void OwnedMonsterManager::Init(std::shared_ptr<SaveData_OwnedMonsters>) {}
AWAITED void OwnedMonsterManager::UpdateAllOwnedMonsterDataFromCurrentLevel() {}
AWAITED DailyQuestManager::DailyQuestManager(const SaveData_DailyQuest &) {}
AWAITED void SaveData_PlayerData::InitGameWithLoadedPlayerData() const {}
AWAITED void SaveData_Settings::InitSettingsFromSaveData() const {}
AWAITED void SaveData_ObjectDefState::InitObjectDefStateFromSaveData() const {}
AWAITED void Modal_Battery::SetApplicationFrameRate() {}
AWAITED void MusicManager::MusicToggled(bool isOn) {
	IsMusicOn = isOn;
}
AWAITED void AndroidBackPathItem::ResetAndInitStack() {
	BackButtonStack.clear();
}
AWAITED void Game::Update_AndroidBackButtonPress() {}
