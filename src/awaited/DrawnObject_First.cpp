#include "board/object/DrawnObject.h"

int DrawnObject::CompareTo(const DrawnObject &other) const {
	return 0;
}
