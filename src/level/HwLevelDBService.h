#pragma once

#include "foundation/collections/UberDictionary.h"
#include "level/ILevelDBService.h"

#include <functional>

// The game's register of levels. The level table enters its rows, and each place of the world map marks its own.
class HwLevelDBService final : public ILevelDBService {
public:
	// One level of the register.
	struct LevelDataContainer {
		bool IsEventLevel() const;
		bool IsTestLevel() const;
		void SetLevelIsOnWorldMap() { OnWorldMap = true; }

		std::string LevelId;
		engine::Def<LevelData> Level;
		bool OnWorldMap = false;
	};

	// A table that is read again hands in new rows, which take the places of the old ones.
	void AddLevelData(const std::string &levelId, engine::Def<LevelData> level) override;
	// An unknown level is ignored.
	void SetLevelIsOnWorldMap(const std::string &levelId) override;
	bool IsWorldMapLevelsInitialised() override { return isWorldMapLevelsInitialised; }
	std::vector<engine::Def<LevelData>> GetAllLevels() override;
	std::vector<engine::Def<LevelData>> GetNonWorldMapLevels() override;
	std::vector<engine::Def<LevelData>> GetWorldMapLevels() override;
	std::vector<engine::Def<LevelData>> GetEventLevels() override;
	std::vector<engine::Def<LevelData>> GetTestLevels() override;

	// The service holds nothing to set up or to free.
	void Awake() override {}
	void Start() override {}
	void Destroy() override {}

private:
	std::vector<engine::Def<LevelData>> Select(const std::function<bool(const LevelDataContainer &)> &isWanted) const;

	UberDictionary<std::string, LevelDataContainer> levelData{"levelData", "HwLevelDBService"};
	bool isWorldMapLevelsInitialised = false;
};
