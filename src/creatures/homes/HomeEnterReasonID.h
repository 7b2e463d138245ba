#pragma once

#include "engine/text/EnumNames.h"

// Why a dragon goes indoors: sleep gives it its actions back, relaxing only takes it off a crowded board.
enum class HomeEnterReasonID { Sleep, Relax };
ENUM_NAMES(HomeEnterReasonID, Sleep, Relax)
