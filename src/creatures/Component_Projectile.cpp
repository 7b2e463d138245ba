/*
 * Carries a shot from the chamber to its end. Init has to come first, since the other methods use
 * the owner and definition that it stores; Chambered and then ShootAt follow. Update does nothing
 * until ShootAt has set a target. After that the shot either strikes through Hit or, when its
 * target or its time is gone, ends in Kill without doing damage.
 */
#include "creatures/Component_Projectile.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "creatures/ProjectileDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/SceneHelpers.h"
#include "ui/motion/Component_BurstToTarget.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;

namespace {

constexpr float SCATTER = 0.2f;
constexpr float ACCELERATION = 100;

// A bundle takes precedence over a single clip, and with neither the shot is silent.
void PlayAt(ProjectileDefinition::Bundle bundle, ProjectileDefinition::Clip clip, engine::Vec3 place) {
	if (bundle)
		AudioManager::Instance()->PlayAt(*bundle, BundlePlayTypeID::Random, place);
	else if (clip)
		AudioManager::Instance()->PlayAt(clip, place);
}

} // namespace

void Component_Projectile::Init(engine::Def<ProjectileDefinition> definition) {
	m_owner = Get<DrawnObject>();
	m_projectileDef = definition;
}

void Component_Projectile::Chambered() {
	PlayAt(m_projectileDef->SFX_Bundle_Chamber(), m_projectileDef->SFX_Chamber(), Object()->Position());
	if (ProjectileDefinition::Bundle bundle = m_projectileDef->SFX_Bundle_InChamberLoop())
		AudioManager::Instance()->LoopAt(*bundle, Object());
	else if (ProjectileDefinition::Clip clip = m_projectileDef->SFX_InChamberLoop())
		AudioManager::Instance()->LoopAt(clip, Object());
}

void Component_Projectile::ShootAt(Ref<DrawnObject> target) {
	m_target = target;
	m_burstComponent = Object()->GetOrAdd<Component_BurstToTarget>();
	m_burstComponent->Init(target->Object(), m_owner->Position2D(), -SCATTER, SCATTER, ACCELERATION,
						   m_projectileDef->MoveSpeed);
	// Set once the burst component is there, because Update asks that component whether the shot
	// has arrived.
	m_targetSet = true;
	m_owner->ForceUpdateZ = true;
	// The shot has fallen asleep in the chamber, and a sleeping object keeps its depth.
	m_owner->WakeUp(true);
	PlayAt(m_projectileDef->SFX_Bundle_Shoot(), m_projectileDef->SFX_Shoot(), target->DrawnObjectPosition());
}

void Component_Projectile::Update() {
	if (!m_targetSet || Game::IsSimulationPaused())
		return;
	// Neither the wait in the chamber nor a paused simulation uses up the lifetime.
	m_maxLifetime.Update(engine::Clock::Delta());
	if (!m_target || m_target->m_destroyedProperly || m_maxLifetime.Done())
		Kill();
	else if (m_burstComponent->ReachedTarget())
		Hit();
}

void Component_Projectile::Hit() {
	// The place is read before the damage is done, since that may be the end of the target, and
	// the sound still needs it.
	engine::Vec3 place = m_target->DrawnObjectPosition();
	Globals::CreateFromPrefabAt(m_projectileDef->HitParticleEffectPrefabName, place);
	ObjectAnim::PlayObjectHitByProjectile(m_target);
	m_target->DoDamage(m_projectileDef->DamagePerHit);
	PlayAt(m_projectileDef->SFX_Bundle_HitTarget(), m_projectileDef->SFX_HitTarget(), place);
	Kill();
}

void Component_Projectile::Kill() {
	// This destroys the whole board object and not just the component, also when the shot has
	// expired.
	m_owner->DestroyDrawnObject(DeathReasonID::ReachedTarget);
}

// A template has nothing to set in it.
void Component_Projectile::Describe(engine::Description<Component_Projectile> &) {}
REGISTER_COMPONENT(Component_Projectile)
