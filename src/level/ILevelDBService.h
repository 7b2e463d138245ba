#pragma once

#include "engine/core/Ref.h"
#include "framework/IService.h"

#include <string>
#include <vector>

class LevelData;

// A register of all levels. In this edition it accepts what it is told, and keeps nothing.
class ILevelDBService : public virtual IService {
public:
	virtual void AddLevelData(const std::string &levelId, engine::Def<LevelData> level) = 0;
	virtual void SetLevelIsOnWorldMap(const std::string &levelId) = 0;
	virtual bool IsWorldMapLevelsInitialised() = 0;
	virtual std::vector<engine::Def<LevelData>> GetAllLevels() = 0;
	virtual std::vector<engine::Def<LevelData>> GetNonWorldMapLevels() = 0;
	virtual std::vector<engine::Def<LevelData>> GetWorldMapLevels() = 0;
	virtual std::vector<engine::Def<LevelData>> GetEventLevels() = 0;
	virtual std::vector<engine::Def<LevelData>> GetTestLevels() = 0;
};

// It keeps nothing: the game asks LevelDataManager for its levels.
class HwLevelDBService final : public ILevelDBService {
public:
	void AddLevelData(const std::string &, engine::Def<LevelData>) override {}
	void SetLevelIsOnWorldMap(const std::string &) override {}
	bool IsWorldMapLevelsInitialised() override { return false; }
	std::vector<engine::Def<LevelData>> GetAllLevels() override { return {}; }
	std::vector<engine::Def<LevelData>> GetNonWorldMapLevels() override { return {}; }
	std::vector<engine::Def<LevelData>> GetWorldMapLevels() override { return {}; }
	std::vector<engine::Def<LevelData>> GetEventLevels() override { return {}; }
	std::vector<engine::Def<LevelData>> GetTestLevels() override { return {}; }
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}
};
