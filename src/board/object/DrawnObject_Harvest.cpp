// What creatures do with an object: nothing as yet, for there are none.

#include "board/object/DrawnObject.h"

bool DrawnObject::HasActionsAvailable(AutonomyLevelID forAutonomyLevel) const {
	return false;
}

bool DrawnObject::AvailableForGeneralUse() const {
	return _matchState == MatchStateID::Idle && !Dead();
}

void DrawnObject::TweenRotateByOnCompleteCallback(const std::string &animationName) {}

void DrawnObject::DieFromNoHP() {
	DestroyDrawnObject();
}
