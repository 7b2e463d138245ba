/*
 * Lists the targets of help arrows and gives them names as text; a new value must be added to both
 * lists.
 */
#pragma once

#include "engine/text/EnumNames.h"

// What a help arrow points at.
enum class HelpArrowTypeID {
	NONE,
	ExitLevel,
	LevelWinGoal,
	InWorld_Generic,
	TomeTipPointer,
	MapButton,
	QuestStar,
	ScrollLock,
	ShopButton,
	DragonBook,
	Friends
};
ENUM_NAMES(HelpArrowTypeID, NONE, ExitLevel, LevelWinGoal, InWorld_Generic, TomeTipPointer, MapButton, QuestStar,
		   ScrollLock, ShopButton, DragonBook, Friends)
