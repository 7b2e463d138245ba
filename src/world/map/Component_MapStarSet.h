#pragma once

#include "engine/core/Component.h"

#include <vector>

class LevelData;
class WorldMapLocation;

// One star of a place on the map, filled or not.
class Component_MapStarPair : public engine::Component {
public:
	void SetStarFill(bool isFilled);

	static void Describe(engine::Description<Component_MapStarPair> &d);

	engine::Ref<engine::SceneObject> Star_Unfilled;
	engine::Ref<engine::SceneObject> Star_Filled;
};

// The row of stars of a place on the map.
class Component_MapStarSet : public engine::Component {
public:
	int NumDisplayStars() const;
	void TryInitialize();
	void LockInParentMapLocation();
	void InitStarPairs();
	void UpdateFillOfStarPairs();
	void UpdateVisibility();
	void ResetPosition();
	void WorldMapV2_ResetScaleAndPosition();

	static void Describe(engine::Description<Component_MapStarSet> &d);

	engine::Ref<WorldMapLocation> m_worldMapLocation;
	engine::Def<LevelData> m_levelData;
	std::vector<engine::Ref<Component_MapStarPair>> m_starPairs;
	bool m_initialized = false;

private:
	void Start() override;
};

// Writes at the camp's place how many stars the player has earned there.
class CampMapStarTally : public engine::Component {
public:
	static void Describe(engine::Description<CampMapStarTally> &d);

private:
	void Start() override;
};
