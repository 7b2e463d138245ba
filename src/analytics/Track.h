#pragma once

#include "engine/core/Ref.h"

#include <string>
#include <string_view>

class DrawnObject;
class LevelData;

// Tells the makers' metrics about play. In this edition nothing is sent.
namespace Track {
inline void LevelWin_FirstTime(engine::Def<LevelData>) {}
inline void LevelWin_Time(engine::Def<LevelData>, int /*minutes*/) {}
inline void LevelWin_Points(engine::Def<LevelData>, int /*points*/) {}
inline void LevelLose(engine::Def<LevelData>, int /*minutes*/) {}
inline void LevelReset(engine::Def<LevelData>, int /*minutes*/) {}
inline void LevelLoadSuccessful(const std::string & /*levelId*/) {}
inline void ErrorLoadingLevel(const std::string & /*levelId*/) {}
inline void ObjectCreated(const std::string & /*homeLevelId*/, engine::Ref<DrawnObject>, int /*count*/) {}
inline void DragonPowerIncreased(const std::string & /*homeLevelId*/, engine::Ref<DrawnObject>, int /*total*/) {}
inline void SpendGems(std::string_view /*where*/, int /*amount*/, const std::string & /*what*/) {}
inline void SpendGems_UnlockChest(int /*amount*/) {}
inline void SpendGems_RefillChalices(int /*amount*/) {}
} // namespace Track
