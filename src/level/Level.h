#pragma once

#include "app/foundation/Ranges.h"
#include "engine/core/Ref.h"

#include <optional>
#include <string>

class LevelData;

// The level that is being played.
class Level : public engine::Referable {
public:
	std::string ID;
	engine::Def<LevelData> Data;

	// Tuning, from the sheet "_Data_Globals".
	static inline std::optional<RangeF> s_speedBonusPointsMutliplierRange;
	static inline float s_winDeadTileRestorePointsMult = 0;
};
