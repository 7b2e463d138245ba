#pragma once

#include "engine/text/EnumNames.h"

// Families of tweens, by what their kind begins with.
enum class TweenTypeID { Punch, PunchScale, Move, MoveBy, Scale, ScaleBy, Rotate, RotateBy };
ENUM_NAMES(TweenTypeID, Punch, PunchScale, Move, MoveBy, Scale, ScaleBy, Rotate, RotateBy)
