#pragma once

#include "save/records/SaveData_Enemies.h"

// Sends enemies into a level, by its scenario. No level has one yet.
namespace EnemyDirector {
inline bool Exists() {
	return false;
}
inline SaveData_EnemyDirector GetSaveDataObject() {
	return {};
}
// One now, whatever the scenario says.
inline void ForceAnEnemy() {}
inline void InitFromSaveData(const SaveData_EnemyDirector &) {}
} // namespace EnemyDirector
