#pragma once

#include "engine/text/EnumNames.h"

// What a dragon is good at. RANDOM stands for any of them in a search.
enum class MonsterTypeID {
	NONE,
	RANDOM,
	Normal,
	Harvester,
	Builder,
	Zoomer,
	Defender,
	Worker,
	Trophy,
	Miner,
	Attacker,
	Matcher,
	Bomber,
	Alchemist,
	Healer,
	TreasureHunter
};
ENUM_NAMES(MonsterTypeID, NONE, RANDOM, Normal, Harvester, Builder, Zoomer, Defender, Worker, Trophy, Miner, Attacker,
		   Matcher, Bomber, Alchemist, Healer, TreasureHunter)
