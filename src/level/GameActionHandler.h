#pragma once

#include "engine/core/Callback.h"
#include "level/GameActionTypeID.h"

class DrawnObject;

// Tells the goals and the live event what the player has done.
namespace GameActionHandler {

// The action, what it was done to, and how often.
inline engine::Event<GameActionTypeID, engine::Ref<DrawnObject>, int> OnAction;

inline void RegisterAction(GameActionTypeID id, engine::Ref<DrawnObject> target, int actionCount) {
	OnAction.Fire(id, target, actionCount);
}

} // namespace GameActionHandler
