#pragma once

#include "app/Game.h"
#include "engine/core/SceneObject.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "support/Journey.h"
#include "world/camera/CameraManager.h"
#include "world/cinematics/HwCinematicController.h"
#include "world/map/WorldMapLocation.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

// A player somewhere along the road, without having played it.
namespace OnTheMap {

inline WorldMapManager &Map() {
	return *WorldMapManager::Instance();
}
inline WorldMap_UIEventHandler &Hud() {
	return *WorldMap_UIEventHandler::Instance();
}
inline engine::Ref<WorldMapLocation> Place(const std::string &levelID) {
	return Map().GetLocationForLevelID(levelID);
}
// What the win of a level opens.
inline const std::string &After(const std::string &levelID) {
	return LevelDataManager::Get(levelID)->Children.at(0)->LevelID;
}

// Every level that the sheet has before this one is won, with all stars, and its tower is gone. A name that no level
// has wins them all.
inline void WinAllBefore(const std::string &levelID) {
	for (auto &[id, level] : LevelDataManager::LevelData) {
		if (id == levelID)
			break;
		if (level->IsAHomeArea || level->IsEventLevel() || level->EverCompleted())
			continue;
		level->TimesWon = level->IsChallenge ? 3 : 1;
		level->MaxStarsAchieved = int(level->ActiveStarGoals.size());
	}
	LevelDataManager::ReTallyNumStarsEarned();
	WorldMapManager::Init();
}

inline void LookAt(float x) {
	const engine::Bounds &bounds = CameraManager::Instance->bounds;
	CameraManager::Instance->CenterAt(std::clamp(x, bounds.min.x, bounds.max.x), 0);
	Journey::Run(0.1f);
}

// The map as it comes after that level's first win.
inline void ComeFromWinning(Journey &journey, const std::string &levelID) {
	WinAllBefore(levelID);
	LevelDataManager::Get(levelID)->TimesWon = 1;
	WorldMapManager::RefreshTowerActiveState();
	Game::Instance->m_levelIDJustCompletedForFirstTime = levelID;
	journey.LeaveForMap();
	Map().TeleportPawnTo(levelID);
	LookAt(Place(levelID)->m_originalPosition.x);
}

// How long the game runs until it is so; far too long when it never is.
inline float SecondsUntil(const std::function<bool()> &happened) {
	float seconds = 0;
	for (; seconds < 20 && !happened(); seconds += Journey::FRAME)
		Journey::Run(Journey::FRAME);
	return seconds;
}

} // namespace OnTheMap
