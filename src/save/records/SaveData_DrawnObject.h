#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"
#include "save/records/SaveData_Enemies.h"
#include "save/records/SaveData_LootBundle.h"
#include "save/records/SaveData_Monster.h"
#include "save/records/SaveData_Timer.h"

#include <memory>
#include <string>
#include <vector>

class MatchObjectDefinition;

// The stored form of a building site.
struct SaveData_Constructible {
	static constexpr int Format = 1;

	std::string m_targetPrefabName;
	SaveData_Timer m_timeLeft;
	int m_speedUpCost = 0;

	RECORD_OPERATIONS
};

// The stored form of an object's label.
struct SaveData_ObjectLabelComponent {
	static constexpr int Format = 1;

	std::string m_labelText;

	RECORD_OPERATIONS
};

// The stored form of a board object. Most of it is there only for objects that need it; a flag says so.
struct SaveData_DrawnObject {
	static constexpr int Format = 6;

	// Looks the kind up by its name. It is none, after a line in the log, when there is no such kind any more.
	engine::Def<MatchObjectDefinition> Definition() const;
	void SetDefinition(engine::Def<MatchObjectDefinition> definition) { _definition = definition; }
	bool IsValid() const;
	engine::Def<MatchObjectDefinition> GetDefIfValid() const { return Definition(); }
	void SetDefFromLoadedPrefabNameIfValid();
	// Gives it as many spawns as its kind begins with. Without a limit there is nothing to count.
	void RefillSpawnCharges();
	static bool ValidateDrawnObjectGuid(const HwSyncObject &document);

	uint64_t m_guid = 0;
	std::string m_prefabName;
	bool m_exists_position = false;
	engine::Vec3 m_position;
	// Whether what was read as the position was no finite number. It isn't stored.
	bool m_wasPositionRepaired = false;

	bool m_exists_tapsLeft = false;
	int m_tapsLeft = 0;
	int m_startingTaps = 0;
	bool m_exists_tapRechargeTimer = false;
	SaveData_Timer m_tapRechargeTimer;
	bool m_onTapCostPaid = false;
	int m_lootLeftToDrop = 0;

	bool m_exists_harvestCharges = false;
	int m_harvestChargesLeft = 0;
	int m_startingHarvestCharges = 0;
	bool m_exists_deathTimer = false;
	SaveData_Timer m_deathTimerData;
	bool m_exists_constructible = false;
	SaveData_Constructible m_constructibleData;
	bool m_exists_customLootBundle = false;
	SaveData_LootBundle m_customLootData;
	bool m_exists_spawnChargesLeft = false;
	int m_spawnChargesLeft = 0;
	bool m_exists_objectLabelComponent = false;
	SaveData_ObjectLabelComponent m_objectLabelComponent;

	bool m_exists_monsterData = false;
	SaveData_Monster m_monsterData;
	bool m_exists_enemyNexus = false;
	SaveData_EnemyNexus m_enemyNexus;
	bool m_exists_monsterHome = false;
	SaveData_MonsterHome m_monsterHomeComponent;

	float m_hp = 0;
	bool m_exists_dynamicStrength = false;
	float m_dynamicStrength = 0;
	bool m_isBeingCarried = false;
	bool m_wasDeadWhenSaved = false;
	bool m_exists_alarmBonus = false;
	std::string m_alarmBonusId;
	int64_t m_alarmBonusStartingTime = 0;
	int m_widthInTiles = 0;
	int m_heightInTiles = 0;
	bool m_requiresCellPlacement = false;
	bool m_isOriginalObjectInitialized = false;

	RECORD_OPERATIONS

	mutable engine::Def<MatchObjectDefinition> _definition;
};
