#pragma once

#include "foundation/Singleton.h"
#include "foundation/values/Timer.h"
#include "save/records/SaveData_Enemies.h"

#include <optional>

class EnemyScenarioDefinition;

// Sends enemies into a level as its scenario says: a trickle in small batches, and waves that grow. It only places
// the nexuses that they come out of. The fewer burrows still stand, the more of its attempts fail. In a level without
// a scenario it removes itself.
class EnemyDirector : public Singleton<EnemyDirector> {
public:
	static constexpr const char *k_NexusBaseName = "Nexus_Grubbet";
	static constexpr float k_intervalVariationDuringOnslaughtWave = 3;

	bool SetupComplete() const { return bool(Scenario); }
	// Counts a frame, and tells whether everything on the board has had time to enter the lists.
	bool FirstFramesPassed();

	// Sends one enemy at the chance that the burrows give.
	bool TrySpawnAnEnemy();
	// Sends an enemy now, which isn't counted.
	void ForceAnEnemy() { SpawnAnEnemy(); }
	// These two end the wait for the next batch and for the next wave.
	void Cheat_SpawnNextEnemy();
	void ForceNextOnslaught();

	SaveData_EnemyDirector GetSaveDataObject() const;
	void InitFromSaveData(const SaveData_EnemyDirector &data);

	static void Describe(engine::Description<EnemyDirector> &d);

	// The scenario of this level. It is none until the director is set up.
	engine::Def<EnemyScenarioDefinition> Scenario;

private:
	void Update() override;
	void TrySetUp();
	void SetUpNormalSpawns(float goodSeconds);
	void UpdateNormalSpawns();
	void UpdateBatch();
	void SetUpNextSpawnInterval();
	void UpdateOnslaughts();
	void UpdateWave();
	void SetUpNextOnslaught();
	void SpawnAnEnemy();

	// The time between two enemies of a batch.
	Timer m_rapidSpawnTimer{0.3f};
	bool m_loadedFromSave = false;
	EnemyDirectorSpawnStateID m_spawnState = EnemyDirectorSpawnStateID::LeadInToSpawnZone;
	OnslaughtStateID m_onslaughtState = OnslaughtStateID::NoOnslaughts;
	// The strength of the burrows when the level began.
	int m_initialSpawnPointItemLevelTotal = 0;
	float m_normalSpawnIntervalSeconds = 0;
	int m_numToSpawnThisInterval = 0;
	// Only this one counts enemies; the next two count attempts.
	int m_totalSpawned_Normal = 0;
	int m_numSpawned_thisOnslaught = 0;
	int m_numSpawnedThisInterval = 0;
	std::optional<Timer> m_spawnTimer;
	int m_onslaughtWave = 0;
	int m_numToSpawnThisOnslaught = 0;
	// The pause before the next wave, the seconds that it is drawn from, and the pace within a wave.
	std::optional<Timer> m_onslaughtTimer;
	std::optional<RangeF> m_onslaughtTimeRange;
	std::optional<Timer> m_onslaughtRapidSpawnTimer;
	int m_firstFrameCount = 0;
};
