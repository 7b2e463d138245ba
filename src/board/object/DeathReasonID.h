/*
 * The removal reasons stand here twice, as enum values and in the list for ENUM_NAMES, so a new
 * one has to go into both. An object starts with None.
 */
#pragma once

#include "engine/text/EnumNames.h"

// Why a board object is removed.
enum class DeathReasonID {
	None,
	LifeTimedOut,
	HarvestedAway,
	MasterMatched,
	SlaveMatched,
	ReachedTarget,
	Tapped,
	Replaced,
	SoldOrTrashed,
	PurposeFulfilled,
	UnSummoned,
	CheatUsed,
	Sold,
	NoHPLeft,
	Error
};
ENUM_NAMES(DeathReasonID, None, LifeTimedOut, HarvestedAway, MasterMatched, SlaveMatched, ReachedTarget, Tapped,
		   Replaced, SoldOrTrashed, PurposeFulfilled, UnSummoned, CheatUsed, Sold, NoHPLeft, Error)
