#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"

class Component_BurstToTarget;
class DrawnObject;
class ProjectileDefinition;

// One shot, which is a small board object. It waits in its launcher, flies to its target, hurts it and is gone.
class Component_Projectile : public engine::Component {
public:
	void Init(engine::Def<ProjectileDefinition> definition);
	void Chambered();
	void ShootAt(engine::Ref<DrawnObject> target);

	static void Describe(engine::Description<Component_Projectile> &d);

private:
	void Update() override;
	void Hit();
	void Kill();

	engine::Ref<DrawnObject> m_owner;
	engine::Def<ProjectileDefinition> m_projectileDef;
	engine::Ref<DrawnObject> m_target;
	bool m_targetSet = false;
	Timer m_maxLifetime{60};
	engine::Ref<Component_BurstToTarget> m_burstComponent;
};
