#pragma once

#include "engine/core/Ref.h"

#include <string>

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
} // namespace Track
