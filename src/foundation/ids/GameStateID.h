#pragma once

#include "engine/text/EnumNames.h"

// What the app as a whole is doing.
enum class GameStateID {
	GameLoad,
	LoadingLevel,
	LoadingWorldMap,
	LoadingFriendCamp,
	WorldMap,
	InLevel,
	InFriendCamp,
	Error
};

// The scenes; the last four bear the names of their scenes.
enum class SceneID { APP_LOADER, GAME_LOADER, SCENE_SWITCH, Scene_Level, Scene_WorldMap, Scene_Camp, Scene__Error };
ENUM_NAMES(SceneID, APP_LOADER, GAME_LOADER, SCENE_SWITCH, Scene_Level, Scene_WorldMap, Scene_Camp, Scene__Error)
