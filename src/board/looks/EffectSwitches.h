#pragma once

#include "engine/core/Component.h"

class Component_FilledWithDeath;
class DrawnObject;

// Shows an effect of a board object only while the object is alive, and never on low quality.
class Component_VfxToggler : public engine::Component {
public:
	static void Describe(engine::Description<Component_VfxToggler> &d);

private:
	void Awake() override;
	void OnDeathAdded(engine::Ref<DrawnObject> drawnObj, engine::Ref<Component_FilledWithDeath> death);
	void OnDeathRemoved(engine::Ref<DrawnObject> drawnObj);
	void UpdateTarget();

	// Unless the template names one, it is the one on the same object.
	engine::Ref<DrawnObject> drawnObject;
	engine::Ref<engine::SceneObject> target;
	bool isDead = false;
};

// Takes away the particles that greet a new object when the object only comes back from a save.
class RemoveParticlesOnLoadFromSave : public engine::Component {
public:
	static void Describe(engine::Description<RemoveParticlesOnLoadFromSave> &d);

private:
	void Start() override;
	void Update() override;

	engine::Ref<engine::SceneObject> ParticlesToRemove;
	engine::Ref<DrawnObject> Owner;
};

// Destroys its object after some seconds.
class Component_AutoKillTimer : public engine::Component {
public:
	void Init(float secondsToLive) { SecondsLeftToLive = secondsToLive; }

	static void Describe(engine::Description<Component_AutoKillTimer> &d);

	float SecondsLeftToLive = 10;

private:
	void Update() override;
};
