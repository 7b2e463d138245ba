#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"
#include "save/records/SaveData_Enemies.h"

// A nest that enemies come from. No object is one yet.
class EnemySpawnNexus : public engine::Component {
public:
	void InitGrubbetType_NoPositionChange(const std::string &enemyPrefabToSpawn) { NotBuilt("dragons"); }

	SaveData_EnemyNexus GetSaveDataObject() const {
		NotBuilt("dragons");
		return {};
	}
	void InitFromSaveData(const SaveData_EnemyNexus &) { NotBuilt("dragons"); }
};
