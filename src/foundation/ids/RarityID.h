#pragma once

#include "engine/text/EnumNames.h"

// How rare an object kind is, in rising order.
enum class RarityID { NONE, Common, Uncommon, Rare, Epic, Legendary, Mythical, Premium, Event };
ENUM_NAMES(RarityID, NONE, Common, Uncommon, Rare, Epic, Legendary, Mythical, Premium, Event)
