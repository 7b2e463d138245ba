#pragma once

#include "foundation/NotBuilt.h"
#include "save/records/SaveData_Enemies.h"

// Sends enemies into a level, by its scenario. No level has one yet.
namespace EnemyDirector {
inline bool Exists() {
	NotBuilt("dragons");
	return false;
}
inline SaveData_EnemyDirector GetSaveDataObject() {
	NotBuilt("dragons");
	return {};
}
// One now, whatever the scenario says.
inline void ForceAnEnemy() {
	NotBuilt("dragons");
}
inline void InitFromSaveData(const SaveData_EnemyDirector &) {
	NotBuilt("dragons");
}
} // namespace EnemyDirector
