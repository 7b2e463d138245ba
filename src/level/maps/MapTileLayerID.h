#pragma once

#include "engine/text/EnumNames.h"

// The layers of a level map, by the names that they have in the editor.
enum class MapTileLayerID { Ground, Death, Entities, Fog, Keys };
ENUM_NAMES(MapTileLayerID, Ground, Death, Entities, Fog, Keys)
