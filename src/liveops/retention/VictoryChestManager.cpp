/*
 * Holds the chest slots and their event; emptying the slots puts back default ones without firing
 * UpdatedChests.
 */
#include "liveops/retention/VictoryChestManager.h"

engine::Event<> VictoryChestManager::UpdatedChests;

VictoryChestVO::VictoryChestVO() : m_timeUnlockStarted(engine::DateTime::FromFileTime(0)) {}

namespace VictoryChestManager {

std::array<VictoryChestVO, chestCount> chestsInventory;

void DeleteChestsInventory() {
	chestsInventory = {};
}

} // namespace VictoryChestManager
