#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"
#include "save/records/SaveData_Enemies.h"

class DrawnObject;

// A swirl of earth, out of which one enemy comes after a few seconds. The hook of its kind says which; the swirl itself
// goes when its lifetime is over.
class EnemySpawnNexus : public engine::Component {
public:
	void InitGrubbetType_NoPositionChange(const std::string &enemyPrefabToSpawn);
	void UniversalInit();

	SaveData_EnemyNexus GetSaveDataObject() const { return {m_enemyPrefabName, m_spawned}; }
	// The delay is not saved, and so begins anew.
	void InitFromSaveData(const SaveData_EnemyNexus &data);

	static void Describe(engine::Description<EnemySpawnNexus> &d);

private:
	void Awake() override;
	void Update() override;
	void Emit();

	std::string m_enemyPrefabName;
	engine::Ref<DrawnObject> m_owner;
	Timer m_spawnDelay;
	bool m_spawned = false;
};
