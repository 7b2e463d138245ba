#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Routine.h"

class ZvConfig;

namespace Zv {

class SceneAdapter;
struct Event;

// Posts one record to the makers, who accept it by answering exactly "ok". One of the two callbacks runs in a later
// frame, unless the routine is stopped first, which also gives up the request.
namespace HTTPAdapter {

engine::RoutineHandle SendEvent(SceneAdapter &adapter, const ZvConfig &config, const Event &record,
								engine::Callback<> onSuccess, engine::Callback<> onFailure);
engine::RoutineHandle SendAttribution(SceneAdapter &adapter, const ZvConfig &config, const Event &record,
									  engine::Callback<> onSuccess, engine::Callback<> onFailure);

} // namespace HTTPAdapter

} // namespace Zv
