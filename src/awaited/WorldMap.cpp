/*
 * Gives the world map and its screen neutral behaviour: clicks, pawn moves, camera moves and
 * dialogs return at once, and queries give a value-initialised result. No energy is charged, no
 * level is entered and no location is remembered. Since no call changes a member, a move followed
 * by a query gives the same answer as the query alone.
 */
#include "awaited/Awaited.h"
#include "save/SaveData_World.h"
#include "world/WorldMapManager.h"
#include "world/WorldMap_UIEventHandler.h"

AWAITED void WorldMap_UIEventHandler::UpdateUI() {}
AWAITED void WorldMap_UIEventHandler::UpdateStarCount() {}
AWAITED void WorldMap_UIEventHandler::UpdateRateButtonState() {}
AWAITED void WorldMap_UIEventHandler::HideRateButton() {}
AWAITED void WorldMap_UIEventHandler::ShowRateAppModal() {}
AWAITED void WorldMap_UIEventHandler::UpdateRewardedVideoButton() {}
AWAITED void WorldMap_UIEventHandler::UpdateDebugState() {}
AWAITED void WorldMap_UIEventHandler::ShowLoadTransition(const std::string &loadingText) {}
AWAITED void WorldMap_UIEventHandler::HideLoadTransition() {}
AWAITED void WorldMap_UIEventHandler::ToggleCampLevelButtonArrow(bool on) {}
AWAITED void WorldMap_UIEventHandler::SettingsButtonClicked() {}
AWAITED void WorldMap_UIEventHandler::CloudButtonClicked() {}
AWAITED void WorldMap_UIEventHandler::CampButtonClicked() {}
AWAITED void WorldMap_UIEventHandler::Event_StarCountPressed() {}
AWAITED void WorldMap_UIEventHandler::EventButtonClicked() {}
AWAITED void WorldMap_UIEventHandler::RateButtonClicked() {}
AWAITED void WorldMap_UIEventHandler::UnlockAllLevelsButtonClicked() {}
AWAITED void WorldMap_UIEventHandler::SkipToLastLevelButtonClicked() {}
AWAITED void WorldMap_UIEventHandler::DeleteSavesButtonClicked() {}
AWAITED WorldMapManager::Location WorldMapManager::GetLocationForLevelID(const std::string &levelID) const {
	// The ID is not looked up: each one gives the same default-constructed location, so a caller
	// can't use the result to tell levels apart.
	return {};
}
AWAITED void WorldMapManager::LevelClicked(Location location) {}
AWAITED void WorldMapManager::LevelClicked(const std::string &levelID) {}
AWAITED void WorldMapManager::MovePawnTo(const std::string &levelID) {}
AWAITED void WorldMapManager::MovePawnTo(float x, float y) {}
AWAITED void WorldMapManager::TeleportPawnTo(const std::string &levelID) {}
AWAITED void WorldMapManager::MoveCameraTo(const std::string &levelID) {}
AWAITED WorldMapManager::Location WorldMapManager::GetHighestUnlockedLevel() const {
	// This does not depend on completed levels, and JumpToHighestUnlockedLevel doesn't use it.
	return {};
}
AWAITED void WorldMapManager::JumpToHighestUnlockedLevel() {}
AWAITED bool WorldMapManager::HasCompletedLevelPath() const {
	// False for a bool, so code that waits for the whole path to be completed doesn't go on.
	return {};
}
AWAITED bool WorldMapManager::IsPawnAtLocation(Location location) const {
	// False even right after MovePawnTo or TeleportPawnTo, as neither records where the pawn is.
	return {};
}
AWAITED void WorldMapManager::ForcePawnToMostRecentLevel() {}
AWAITED void WorldMapManager::PositionMarkerPawnAtMostRecentLevel() {}
AWAITED bool WorldMapManager::IsLevelCompleted(const std::string &levelID) {
	// False for each ID, which agrees with the path as a whole being reported as not completed.
	return {};
}
AWAITED bool
WorldMapManager::TryEnterLevelAndChargeProperEnergyCost(const std::string &levelID, bool addToBackStack,
														engine::Ref<Component_Lumo_UITransition> transitionToHide,
														Location location) {
	// False tells the caller that the level was not entered. The transition is not hidden and the
	// back stack is not touched, so the caller's screen stays as it is.
	return {};
}
AWAITED int WorldMapManager::GetEnergyCost(const std::string &levelID) {
	// The cost is 0 for each level. It is no sign that entry succeeds, since the call above
	// refuses it regardless of cost.
	return {};
}
AWAITED std::shared_ptr<SaveData_Map_World> WorldMapManager::GetSaveDataObject() {
	// An empty shared pointer, so a saver must test it before writing the map's record.
	return {};
}
AWAITED void WorldMapManager::InitFromSaveData(const SaveData_Map_World &data) {}
AWAITED void WorldMapManager::OnWorldFinishedLoading() {}
AWAITED void WorldMapManager::TryShowRewardsDialog() {}
AWAITED void WorldMapManager::TryShowRatingsDialog_AndClearLevelJustWonID() {}
AWAITED bool WorldMapManager::CheckForTomeTip(const std::string &levelID) {
	// False says that no tip is showing for this level, so a caller need not wait for one to
	// close.
	return {};
}
AWAITED void WorldMapManager::TriggerLocationChildrenAppearance(Location completedLocation, bool isTipShowing) {}
AWAITED void WorldMapManager::DEBUG_SHOW_ALL_LOCATIONS() {}
AWAITED bool WorldMapManager::VerifyChildLocation(Location child, Location parent) {
	// False for each pair, including a location compared with its own parent.
	return {};
}
AWAITED void WorldMapManager::ReturnEnergyOfEntry() {}
