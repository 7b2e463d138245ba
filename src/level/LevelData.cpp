#include "level/LevelData.h"

#include "app/foundation/Chance.h"

engine::Def<MatchObjectDefinition> LevelData::GetRandomEggRewardDef() const {
	if (FreeRewardEgg && RareRewardEgg)
		return Globals::CoinFlip() ? FreeRewardEgg : RareRewardEgg;
	return FreeRewardEgg ? FreeRewardEgg : RareRewardEgg;
}
