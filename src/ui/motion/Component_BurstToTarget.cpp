/*
 * Steers a board object by adding up a velocity. Init places the root and draws a random starting
 * velocity; each unpaused Update then adds a pull of fixed strength toward the target, caps the
 * speed and moves the root. Because the pull bends the old velocity instead of replacing it, the
 * path curves. Nothing here ends the flight, so the caller polls ReachedTarget and acts on it.
 */
#include "ui/motion/Component_BurstToTarget.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/values/Chance.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;
using engine::Clock::Delta;

void Component_BurstToTarget::Init(Ref<SceneObject> burstTarget, Vec2 startPosition) {
	Init(burstTarget, startPosition, k_burstVelocityComponentRange.Min, k_burstVelocityComponentRange.Max, k_accel,
		 k_maxSpeed);
}

void Component_BurstToTarget::Init(Ref<SceneObject> burstTarget, Vec2 startPosition, float burstVelocityVariationMin,
								   float burstVelocityVariationMax, float acceleration, float maxSpeed) {
	// On null the error is reported but the rest is still set up, so a later SetNewTarget can
	// start the motion.
	if (burstTarget)
		m_burstTarget = burstTarget;
	else
		Globals::ReportError("BurstToTarget Component got a null cell as a target in Init()");
	m_owner = Get<DrawnObject>();
	m_owner->SetRootPosition(startPosition);
	m_burstVelocityComponentRange = {burstVelocityVariationMin, burstVelocityVariationMax};
	m_accel = acceleration;
	m_maxSpeed = maxSpeed;
	float x = m_burstVelocityComponentRange.Random();
	float y = m_burstVelocityComponentRange.Random();
	m_velocity = {x, y, 0};
	m_initialized = true;
}

void Component_BurstToTarget::SetNewTarget(Ref<SceneObject> target) {
	if (target)
		m_burstTarget = target;
	else
		Globals::ReportError("BurstToTarget Component got null as a target in SetNewTarget()");
}

bool Component_BurstToTarget::ReachedTarget() const {
	// The tolerance grows by one frame's travel, so a fast object can't step over the target
	// unnoticed: at speed 4 and a 0.02 s frame it is 0.05 + 0.08 = 0.13.
	return m_burstTarget && Globals::DistanceBetween(m_owner->m_root, m_burstTarget) <
								k_hitTargetTolerance + m_velocity.Length() * Delta();
}

void Component_BurstToTarget::Update() {
	if (Game::IsSimulationPaused())
		return;
	if (!m_initialized) {
		Globals::ReportError("Component_BurstToTarget was never initialized.");
		return;
	}
	if (!m_burstTarget)
		return;
	m_acceleration = (m_burstTarget->Position() - m_owner->m_root->Position()).Normalized() * m_accel;
	m_velocity += m_acceleration * Delta();
	// Capping rescales the whole vector, which keeps the direction.
	if (m_velocity.Length() > m_maxSpeed)
		m_velocity = m_velocity.Normalized() * m_maxSpeed;
	m_owner->MoveRootPosition(m_velocity.XY() * Delta());
}

// A template has nothing to set in it.
void Component_BurstToTarget::Describe(engine::Description<Component_BurstToTarget> &d) {}
REGISTER_COMPONENT(Component_BurstToTarget)
