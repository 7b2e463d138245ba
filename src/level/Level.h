#pragma once

#include "app/foundation/Ranges.h"
#include "engine/core/Ref.h"
#include "level/LevelStateID.h"

#include <optional>
#include <string>

class LevelData;

// The level that is being played.
class Level : public engine::Referable {
public:
	std::string ID;
	engine::Def<LevelData> Data;
	LevelStateID m_state = LevelStateID::NONE;
	void SetState(LevelStateID state) { m_state = state; }
	bool LoadComplete = false;
	int Points = 0;
	void UpdatePointsCount(int delta) { Points += delta; }

	// Tuning, from the sheet "_Data_Globals".
	static inline std::optional<RangeF> s_speedBonusPointsMutliplierRange;
	static inline float s_winDeadTileRestorePointsMult = 0;
};
