/*
 * Weak and empty: an object without hit points is not removed by DieFromNoHP.
 */
#include "awaited/Awaited.h"
#include "board/object/DrawnObject.h"

using engine::Ref;

// Harvests and hit points
AWAITED void DrawnObject::DieFromNoHP() {}
AWAITED void DrawnObject::TweenRotateByOnCompleteCallback(const std::string &animationName) {}
