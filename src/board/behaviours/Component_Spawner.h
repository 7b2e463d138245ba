#pragma once

#include "engine/core/Component.h"

class Component_ProgressMeter;
class DrawnObject;
class SpawnBehaviorDefinition;

// Makes loot beside its object every few seconds.
class Component_Spawner : public engine::Component {
public:
	void Init(engine::Ref<DrawnObject> drawnObject);
	void ResetSpawnTimer();
	void TryAddProgressMeter();
	void TrySpawn();
	// Makes one thing beside the object. False when nothing came of it.
	bool SpawnSomething();
	void UpdateSpawnProgressMeter();

	static void Describe(engine::Description<Component_Spawner> &d);

	engine::Def<SpawnBehaviorDefinition> m_spawnDef;
	engine::Ref<DrawnObject> m_drawnObject;
	float m_timeToNextSpawn = 0;
	float m_initialTimeToNextSpawn = 0;
	engine::Ref<Component_ProgressMeter> m_progressMeter;

private:
	void Start() override;
	void Update() override;
};
