#pragma once

#include "engine/core/Ref.h"
#include "framework/IService.h"

#include <string>
#include <vector>

class LevelData;

// A register of all levels that also knows which of them the world map shows. It is meant for tools that test levels;
// the game itself asks LevelDataManager.
class ILevelDBService : public virtual IService {
public:
	virtual void AddLevelData(const std::string &levelId, engine::Def<LevelData> level) = 0;
	virtual void SetLevelIsOnWorldMap(const std::string &levelId) = 0;
	// False until the world map has been shown. Before that, no level counts as one of the map.
	virtual bool IsWorldMapLevelsInitialised() = 0;
	virtual std::vector<engine::Def<LevelData>> GetAllLevels() = 0;
	virtual std::vector<engine::Def<LevelData>> GetNonWorldMapLevels() = 0;
	virtual std::vector<engine::Def<LevelData>> GetWorldMapLevels() = 0;
	virtual std::vector<engine::Def<LevelData>> GetEventLevels() = 0;
	virtual std::vector<engine::Def<LevelData>> GetTestLevels() = 0;
};
