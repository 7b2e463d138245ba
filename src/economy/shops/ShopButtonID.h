#pragma once

#include "engine/text/EnumNames.h"

// The two views of the shop.
enum class ShopButtonID { NONE, ChestShop, EggShop };
ENUM_NAMES(ShopButtonID, NONE, ChestShop, EggShop)
