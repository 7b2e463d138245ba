/*
 * Lists the states that MasterObjectMover::HandleState switches on, and hands their names to
 * ENUM_NAMES for its error text. A new state needs an entry in both lists and a case there, or it
 * is only reported.
 */
#pragma once

#include "engine/text/EnumNames.h"

// What the finger means to the selected object.
enum class ObjectMovementStateID {
	None,
	ObjectSelected_MouseDown,
	ObjectSelected_NoMouseDown,
	ObjectSelected_ReclickMouseDownOnSameObject,
	ObjectSelected_ReclickMouseDownOnNothingSelectable,
	ObjectSelected_ReclickMouseDownOnNewSelectableObject,
	MonsterSelected_ReclickMouseDownOnNonMonster,
	ObjectSwapTriggered_MouseStillDown,
	ObjectDragging
};
ENUM_NAMES(ObjectMovementStateID, None, ObjectSelected_MouseDown, ObjectSelected_NoMouseDown,
		   ObjectSelected_ReclickMouseDownOnSameObject, ObjectSelected_ReclickMouseDownOnNothingSelectable,
		   ObjectSelected_ReclickMouseDownOnNewSelectableObject, MonsterSelected_ReclickMouseDownOnNonMonster,
		   ObjectSwapTriggered_MouseStillDown, ObjectDragging)
