// What creatures do with an object: nothing as yet, for there are none.

#include "board/object/DrawnObject.h"

#include "foundation/NotBuilt.h"

bool DrawnObject::HasActionsAvailable(AutonomyLevelID forAutonomyLevel) const {
	NotBuilt("board life");
	return false;
}

bool DrawnObject::AvailableForGeneralUse() const {
	return _matchState == MatchStateID::Idle && !Dead();
}

void DrawnObject::TweenRotateByOnCompleteCallback(const std::string &animationName) {
	NotBuilt("board life");
}

void DrawnObject::DieFromNoHP() {
	NotBuilt("board life");
	DestroyDrawnObject();
}
