#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "foundation/values/Timer.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class SpriteRenderer;
}

class DrawnObject;
class LootBundle;
class LootTable;
struct SaveData_DrawnObject;

// A bubble on the board that holds loot until it is tapped, and shows in turn what is inside. It catches whatever finds
// no room.
class LootOrb : public engine::Component {
public:
	using SavedObject = std::shared_ptr<SaveData_DrawnObject>;

	// The greatest sums of item levels of the six looks.
	static constexpr std::array<int, 6> k_itemLevelMaxesForLootOrbSprites = {2, 4, 7, 12, 16, 20};
	static constexpr float k_lootCycleScalePunch = 0.1f;
	static constexpr int MaxUpdatedOrbCount = 10;
	static constexpr float IconUpdateDelay = 6;
	static inline int _updatedOrbCount = 0;

	// New orbs, as the objects that they are on the board.
	static engine::Ref<DrawnObject> Create(LootTable &lootTable, int numItems);
	// Takes all loot out of the bundle.
	static engine::Ref<DrawnObject> Create(LootBundle &lootBundle);
	static engine::Ref<DrawnObject> Create(const std::vector<SavedObject> &drawnObjsSaveData);
	static engine::Ref<DrawnObject> Create(const std::string &soloDropPrefab);
	// Makes an orb in the place of an object, with the object's record inside. The caller removes the object.
	static engine::Ref<DrawnObject> CreateFromInstance(engine::Ref<DrawnObject> existingObjectToCopy);

	void AddTreasure(const std::string &treasureInsidePrefab);
	void AddTreasure(SavedObject drawnObjsSaveData);
	void AddAllTreasures(const LootBundle &lootBundle);
	void AddTreasures(const std::vector<SavedObject> &drawnObjsSaveData);

	void SetTreasureSprite(engine::Ref<engine::SpriteRenderer> lootRenderer);
	void RefreshLootSprite();
	void RefreshOrbSprite();
	std::string GetDesiredOrbSpritePrefabNameAndSetTapAudioOverrideIfNeeded();
	void RefreshDynamicSellValue();
	engine::Routine RotateContentVisuals();
	void SetDefaultLootIfNeeded();

	static void Describe(engine::Description<LootOrb> &d);

	// Shows one of the things inside.
	engine::Ref<engine::SpriteRenderer> treasureRenderer;
	engine::Ref<DrawnObject> m_drawnObject;

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	void OnDestroy() override;
	void ShowItem();

	engine::Vec3 m_originalPositionOfInnerSprite;
	int m_lootSpriteIndex = 0;
	Timer m_lootSpriteTimer{IconUpdateDelay};
	bool m_orbSpriteRefreshed = false;
	engine::RoutineHandle m_rotateContentVisuals;
	bool m_countsAsUpdated = false;
};
