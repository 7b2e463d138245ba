/*
 * Lists the states of a board object and hands the same names to ENUM_NAMES, so a state that is
 * added or renamed must be changed in both lists.
 */
#pragma once

#include "engine/text/EnumNames.h"

// What a board object is doing.
enum class MatchStateID {
	Idle,
	BeingCarried,
	SwoopingToCell,
	SwoopingToOffGridLocation,
	PostSwoopStillSelected,
	ReservedForMatch,
	ReservedForMatchRecheck,
	ReservedByEnemy,
	Matching,
	FlyingToUI,
	Dying,
	Death,
	Icon,
	Keyhole,
	DrawOnly
};
ENUM_NAMES(MatchStateID, Idle, BeingCarried, SwoopingToCell, SwoopingToOffGridLocation, PostSwoopStillSelected,
		   ReservedForMatch, ReservedForMatchRecheck, ReservedByEnemy, Matching, FlyingToUI, Dying, Death, Icon,
		   Keyhole, DrawOnly)
