#pragma once

#include "creatures/dragons/MonsterStateID.h"
#include "engine/core/Ref.h"

class DrawnObject;
class MatchObjectDefinition;

// The last order that the player gave a dragon. In the camp the dragon prefers that kind of work afterwards.
struct DragonIntent {
	void Set(engine::Ref<DrawnObject> target, MonsterStateID actionType);
	bool ItemsAvailableForIntent(MonsterStateID type) const;

	engine::Ref<DrawnObject> Target;
	// The kind is remembered when the target is long gone.
	engine::Def<MatchObjectDefinition> TargetDef;
	MonsterStateID ActionType = MonsterStateID::Idle;
};
