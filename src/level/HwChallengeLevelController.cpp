/*
 * Holds the rules for pausing, pricing and extending a challenge's clock, and carries the free
 * boost's flag to and from the player's data. That flag is static, while the time and the
 * purchases belong to one controller.
 */
#include "level/HwChallengeLevelController.h"

#include "engine/core/Description.h"
#include "save/records/SaveData_PlayerData.h"

#include <algorithm>

void HwChallengeLevelController::SetPaused(bool isPaused) {
	// A finished or disabled clock can't be woken by the end of a pause.
	if (levelState != LevelState::Finished && levelState != LevelState::Disabled)
		levelState = isPaused ? LevelState::Paused : LevelState::Running;
}

void HwChallengeLevelController::SetSavedData(float timeLeft, int numPurchases) {
	// Init fills in the full time only while this is negative, so a saved time set beforehand
	// survives it.
	timeLeftInSeconds = timeLeft;
	numPurchasesMade = numPurchases;
}

int HwChallengeLevelController::GetTimeBoostCost() const {
	// The price doubles with each paid purchase: 50, 100, then 200, where the clamp holds it.
	return hasReceivedFreeTimeBoost ? FIRST_PRICE << std::clamp(numPurchasesMade, 0, 2) : 0;
}

void HwChallengeLevelController::AwardMoreTime(float additionalTimeInSeconds) {
	// This also restarts a finished clock, which SetPaused wouldn't do.
	levelState = LevelState::Running;
	timeLeftInSeconds += additionalTimeInSeconds;
}

void HwChallengeLevelController::OnLoad(const SaveData_PlayerData &data) {
	hasReceivedFreeTimeBoost = data.HasReceivedFreeTimeBoost;
}

void HwChallengeLevelController::OnSave(SaveData_PlayerData &data) {
	data.HasReceivedFreeTimeBoost = hasReceivedFreeTimeBoost;
}

// A scene has nothing to set in it.
void HwChallengeLevelController::Describe(engine::Description<HwChallengeLevelController> &d) {}
REGISTER_COMPONENT(HwChallengeLevelController)
