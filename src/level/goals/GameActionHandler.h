#pragma once

#include "engine/core/Callback.h"
#include "level/goals/GameActionTypeID.h"

class DrawnObject;

// Spreads what the player achieves on the board. Goals and the live event listen.
namespace GameActionHandler {

using ActionDelegate = engine::Callback<GameActionTypeID, engine::Ref<DrawnObject>, int>;
inline engine::Event<GameActionTypeID, engine::Ref<DrawnObject>, int> OnAction;

inline void RegisterAction(GameActionTypeID id, engine::Ref<DrawnObject> target, int actionCount) {
	OnAction.Fire(id, target, actionCount);
}

} // namespace GameActionHandler
