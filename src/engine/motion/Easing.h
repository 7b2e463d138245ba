#pragma once

#include "engine/text/EnumNames.h"

namespace engine {

// How a value gets from its start to its end. The numbers are stored in templates' sheets, so they stay.
enum class EaseType {
	InQuad,
	OutQuad,
	InOutQuad,
	InCubic,
	OutCubic,
	InOutCubic,
	InQuart,
	OutQuart,
	InOutQuart,
	InQuint,
	OutQuint,
	InOutQuint,
	InSine,
	OutSine,
	InOutSine,
	InExpo,
	OutExpo,
	InOutExpo,
	InCirc,
	OutCirc,
	InOutCirc,
	Linear,
	InBounce,
	OutBounce,
	InOutBounce,
	InBack,
	OutBack,
	InOutBack,
	InElastic,
	OutElastic,
	InOutElastic,
};
ENUM_NAMES(EaseType, InQuad, OutQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart, InQuint,
		   OutQuint, InOutQuint, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc,
		   Linear, InBounce, OutBounce, InOutBounce, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic)

// The share of the way that is done after a share of the time; exactly 0 at 0 and exactly 1 at 1.
float Eased(EaseType type, float time);

enum class LoopType {
	None,
	// The motion begins again from the start.
	Loop,
	// The motion goes forth and back.
	PingPong,
};
ENUM_NAMES(LoopType, None, Loop, PingPong)

} // namespace engine
