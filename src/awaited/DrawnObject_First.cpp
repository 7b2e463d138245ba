/*
 * Gives drawn objects a neutral order and a description without fields.
 */
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"

// Every pair counts as equal, so a sort that relies on this gets no order from it.
int DrawnObject::CompareTo(const DrawnObject &other) const {
	return 0;
}

void DrawnObject::Describe(engine::Description<DrawnObject> &d) {}
REGISTER_COMPONENT(DrawnObject)
