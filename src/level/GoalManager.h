#pragma once

#include "engine/core/Ref.h"

#include <string>
#include <string_view>
#include <vector>

class DrawnObject;

// Counts what the player does towards the goals of the level.
namespace GoalManager {

// What it was told, by the name of the operation.
inline std::vector<std::string> Told;

inline void MatchOnDeadLand(engine::Ref<DrawnObject> obj) { Told.push_back("MatchOnDeadLand"); }
inline void AllLandHealed() { Told.push_back("AllLandHealed"); }
inline void HealLandCell() { Told.push_back("HealLandCell"); }
inline void HaveObjects(engine::Ref<DrawnObject> obj) { Told.push_back("HaveObjects"); }
inline void CheckForLevelCompletion(const std::vector<engine::Ref<DrawnObject>> &objects) {
	Told.push_back("CheckForLevelCompletion");
}
inline void DragonPowerChanged() { Told.push_back("DragonPowerChanged"); }

} // namespace GoalManager
