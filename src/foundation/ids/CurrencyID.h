#pragma once

#include "engine/text/EnumNames.h"

// What the player can hold and spend. Rewarded is only a label: paid by watching a video.
enum class CurrencyID {
	NONE,
	Emblems,
	Stone,
	Premium,
	Energy,
	Life,
	Booster_Shovel,
	Booster_Bomb,
	Booster_Swapper,
	Rewarded
};
ENUM_NAMES(CurrencyID, NONE, Emblems, Stone, Premium, Energy, Life, Booster_Shovel, Booster_Bomb, Booster_Swapper,
		   Rewarded)
