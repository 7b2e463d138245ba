/*
 * Copies a challenge's time, purchase count and free-boost flag into the controller; only the flag
 * is exchanged with the player record here.
 */
#include "level/HwChallengeLevelController.h"
#include "save/records/SaveData_PlayerData.h"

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
