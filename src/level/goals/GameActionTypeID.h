/*
 * Names the kinds of action that the board reports and that a goal can have as its type, and gives
 * each a printable name.
 */
#pragma once

#include "engine/text/EnumNames.h"

// What the player can achieve. Goals count these, and so does the live event.
enum class GameActionTypeID {
	None,
	Create,
	Match,
	Match5Plus,
	Activate,
	DieFromTimeout,
	HealLandCell,
	HarvestFrom,
	DropDragonOn,
	HealDeadLandWithMatch,
	MatchOnDeadLand,
	KillGrubbets,
	DestroyFromNoHP,
	HaveHealedLand,
	HealAllLand,
	Have,
	Score,
	DragonPower,
	PremiumLand,
	CloudDungeon,
	PremiumLand2,
	PremiumLand3,
	Match5Groups,
	MatchCombo
};
// The list repeats the enumerators in their order, so a new value goes into both.
ENUM_NAMES(GameActionTypeID, None, Create, Match, Match5Plus, Activate, DieFromTimeout, HealLandCell, HarvestFrom,
		   DropDragonOn, HealDeadLandWithMatch, MatchOnDeadLand, KillGrubbets, DestroyFromNoHP, HaveHealedLand,
		   HealAllLand, Have, Score, DragonPower, PremiumLand, CloudDungeon, PremiumLand2, PremiumLand3, Match5Groups,
		   MatchCombo)
