/*
 * Keeps one container per level ID and answers the list queries by filtering them. A level has to
 * be added before it can be marked for the world map. The getters hand a predicate to Select,
 * which builds a new vector on each call.
 */
#include "level/HwLevelDBService.h"

#include "level/LevelData.h"

using Levels = std::vector<engine::Def<LevelData>>;

bool HwLevelDBService::LevelDataContainer::IsEventLevel() const {
	return Level->IsEventLevel();
}

bool HwLevelDBService::LevelDataContainer::IsTestLevel() const {
	return Level->IsTest;
}

void HwLevelDBService::AddLevelData(const std::string &levelId, engine::Def<LevelData> level) {
	// For a known ID only the row is swapped, so an earlier world map mark survives.
	if (LevelDataContainer *known = levelData.TryGetValue(levelId))
		known->Level = level;
	else
		levelData.Add(levelId, {levelId, level});
}

void HwLevelDBService::SetLevelIsOnWorldMap(const std::string &levelId) {
	if (LevelDataContainer *known = levelData.TryGetValue(levelId)) {
		known->SetLevelIsOnWorldMap();
		isWorldMapLevelsInitialised = true;
	}
}

Levels HwLevelDBService::Select(const std::function<bool(const LevelDataContainer &)> &isWanted) const {
	Levels levels;
	for (const auto &[id, container] : levelData)
		if (isWanted(container))
			levels.push_back(container.Level);
	return levels;
}

Levels HwLevelDBService::GetAllLevels() {
	return Select([](const LevelDataContainer &) { return true; });
}

Levels HwLevelDBService::GetNonWorldMapLevels() {
	// OnWorldMap is a data member; std::not_fn calls the pointer to it like a function and negates
	// the value.
	return Select(std::not_fn(&LevelDataContainer::OnWorldMap));
}

Levels HwLevelDBService::GetWorldMapLevels() {
	return Select(&LevelDataContainer::OnWorldMap);
}

Levels HwLevelDBService::GetEventLevels() {
	return Select(&LevelDataContainer::IsEventLevel);
}

Levels HwLevelDBService::GetTestLevels() {
	return Select(&LevelDataContainer::IsTestLevel);
}
