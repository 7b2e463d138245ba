/*
 * Declares a homing motion driven from outside: Init must come before the first unpaused Update,
 * SetNewTarget may redirect the flight, and ReachedTarget only answers, changing nothing.
 */
#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "foundation/values/Ranges.h"

class DrawnObject;

// Flies its board object to a target along a curve: it bursts out somewhere and is pulled in.
class Component_BurstToTarget : public engine::Component {
public:
	// Drawn separately for x and y, so the burst starts at a speed of at most about 2.83, under
	// k_maxSpeed.
	static inline const RangeF k_burstVelocityComponentRange{-2, 2};
	static constexpr float k_hitTargetTolerance = 0.05f;
	static constexpr float k_accel = 10;
	static constexpr float k_maxSpeed = 4;

	void Init(engine::Ref<engine::SceneObject> burstTarget, engine::Vec2 startPosition);
	void Init(engine::Ref<engine::SceneObject> burstTarget, engine::Vec2 startPosition, float burstVelocityVariationMin,
			  float burstVelocityVariationMax, float acceleration, float maxSpeed);
	void SetNewTarget(engine::Ref<engine::SceneObject> target);
	bool ReachedTarget() const;

	static void Describe(engine::Description<Component_BurstToTarget> &d);

private:
	void Update() override;

	engine::Ref<engine::SceneObject> m_burstTarget;
	engine::Ref<DrawnObject> m_owner;
	engine::Vec3 m_velocity;
	engine::Vec3 m_acceleration;
	RangeF m_burstVelocityComponentRange = k_burstVelocityComponentRange;
	float m_accel = k_accel;
	float m_maxSpeed = k_maxSpeed;
	// Set at the end of the long Init, which the short one calls too; until then Update reports an
	// error and moves nothing.
	bool m_initialized = false;
};
