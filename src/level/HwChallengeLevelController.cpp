#include "level/HwChallengeLevelController.h"

#include "engine/core/Description.h"
#include "foundation/NotBuilt.h"
#include "save/records/SaveData_PlayerData.h"

void HwChallengeLevelController::Init(float totalTime) {
	NotBuilt("world map"); // The clock, the purchase of time and the tutorial.
	totalTimeInSeconds = totalTime;
	if (timeLeftInSeconds < 0)
		timeLeftInSeconds = totalTime;
	levelState = LevelState::Running;
}

void HwChallengeLevelController::SetPaused(bool isPaused) {
	if (levelState != LevelState::Finished && levelState != LevelState::Disabled)
		levelState = isPaused ? LevelState::Paused : LevelState::Running;
}

void HwChallengeLevelController::Deactivate() {
	levelState = LevelState::Disabled;
}

void HwChallengeLevelController::OnExtraTimePurchased() {
	NotBuilt("world map");
}

void HwChallengeLevelController::OnExtraTimeCancelled() {
	NotBuilt("world map");
}

void HwChallengeLevelController::SetSavedData(float timeLeft, int numPurchases) {
	timeLeftInSeconds = timeLeft;
	numPurchasesMade = numPurchases;
}

void HwChallengeLevelController::OnLoad(const SaveData_PlayerData &data) {
	hasReceivedFreeTimeBoost = data.HasReceivedFreeTimeBoost;
}

void HwChallengeLevelController::OnSave(SaveData_PlayerData &data) {
	data.HasReceivedFreeTimeBoost = hasReceivedFreeTimeBoost;
}

void HwChallengeLevelController::Describe(engine::Description<HwChallengeLevelController> &d) {}
REGISTER_COMPONENT(HwChallengeLevelController)
