#pragma once

#include "app/foundation/Ranges.h"

#include <optional>

// The level that is being played.
class Level {
public:
	// Tuning, from the sheet "_Data_Globals".
	static inline std::optional<RangeF> s_speedBonusPointsMutliplierRange;
	static inline float s_winDeadTileRestorePointsMult = 0;
};
