#pragma once

#include "engine/text/EnumNames.h"

// Keys and buttons that are held.
enum class KeyInputID { MainAction, Spacebar };

// What the device reports by name.
enum class InputID { MainAction, Spacebar, MouseX, MouseY, MouseScrollWheel };
ENUM_NAMES(InputID, MainAction, Spacebar, MouseX, MouseY, MouseScrollWheel)
