#pragma once

#include "engine/text/EnumNames.h"

// Whether the player has seen a kind of object.
enum class DiscoveryItemStateID { NONE, Undiscovered, JustDiscoveredAndUnlockable, Discovered };
ENUM_NAMES(DiscoveryItemStateID, NONE, Undiscovered, JustDiscoveredAndUnlockable, Discovered)
