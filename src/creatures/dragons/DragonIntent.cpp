/*
 * Remembers what the player ordered, and tells whether the camp still lists things of that kind
 * for the same work.
 */
#include "creatures/dragons/DragonIntent.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"

void DragonIntent::Set(engine::Ref<DrawnObject> target, MonsterStateID actionType) {
	Target = target;
	// The target must not be null here, since its kind is read at once.
	TargetDef = target->Definition;
	ActionType = actionType;
}

bool DragonIntent::ItemsAvailableForIntent(MonsterStateID type) const {
	return Game::InAHomeArea() && type == ActionType && TargetDef &&
		   DrawnObject::DrawnObjectLists.ContainsKey(TargetDef);
}
