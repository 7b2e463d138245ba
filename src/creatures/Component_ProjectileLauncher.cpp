/*
 * Turns a list of targets into a run of shots. Init must come before the first target, as it
 * supplies the definition and the timers. With a target listed, Update goes from Off to
 * RoundChambered, holds the shot, fires it, and then reloads or chambers the next bullet of a
 * multishot. When the list is empty, CheckForNoTargets switches the launcher off and destroys the
 * shot in waiting.
 */
#include "creatures/Component_ProjectileLauncher.h"

#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/Component_Projectile.h"
#include "creatures/ProjectileDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "ui/motion/ObjectAnim.h"

#include <algorithm>

using engine::Ref;

void Component_ProjectileLauncher::Init(Ref<DrawnObject> owner) {
	m_owner = owner;
	m_projectileDef = owner->Definition->ProjectileDef_BasicAttack();
	m_shotTimer = Timer(m_projectileDef->SecondsToFireRange);
	m_reloadTimer = Timer(m_projectileDef->SecondsToReload);
	m_multiBulletTimer = Timer(m_projectileDef->MultishotDelay);
	m_rapidFireBulletsLeft = m_projectileDef->BulletsPerShot;
}

// ---- Targets ----

void Component_ProjectileLauncher::StartShootingAt(Ref<DrawnObject> target) {
	// Targets are drawn at random from the list, so one that stood there twice would be shot at
	// more often.
	if (std::ranges::count(m_targets, target))
		Globals::ReportError("Trying to target something that's already a target: " + target->ToString());
	else
		m_targets.push_back(target);
}

void Component_ProjectileLauncher::StopShootingAt(Ref<DrawnObject> target) {
	// A target that isn't in the list does no harm here; the check for an empty list runs all the
	// same.
	std::erase(m_targets, target);
	CheckForNoTargets();
}

void Component_ProjectileLauncher::StopShooting() {
	m_targets.clear();
	CheckForNoTargets();
}

void Component_ProjectileLauncher::CheckForNoTargets() {
	if (HasTargets())
		return;
	m_state = ProjectileLauncherStateID::Off;
	if (Ref<DrawnObject> shot = std::exchange(m_chamberedShot, nullptr))
		shot->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

// ---- Each frame ----

void Component_ProjectileLauncher::Update() {
	// Off alone is no reason to return: Off with a target listed is the moment in which the first
	// round is made.
	if ((m_state == ProjectileLauncherStateID::Off && !HasTargets()) || Game::IsSimulationPaused())
		return;
	switch (m_state) {
	case ProjectileLauncherStateID::Off:
		return TryChamberARound();
	case ProjectileLauncherStateID::Reloading:
		return Update_Reloading();
	case ProjectileLauncherStateID::RoundChambered:
		return Update_RoundChambered();
	}
	Globals::ReportError("Unhandled state in ProjectileLauncher: " + engine::ToText(m_state));
}

void Component_ProjectileLauncher::Update_Reloading() {
	m_reloadTimer.Update(engine::Clock::Delta());
	if (m_reloadTimer.Going())
		return;
	TryChamberARound();
	m_inMiddleOfMultiShot = false;
	m_rapidFireBulletsLeft = m_projectileDef->BulletsPerShot;
}

void Component_ProjectileLauncher::Update_RoundChambered() {
	if (m_chamberedShot)
		m_chamberedShot->SetLocalRootPosition(0, 0, 0);
	// The first shot of a volley waits for the firing time, and the further ones for the shorter
	// or longer multishot delay.
	Timer &hold = m_inMiddleOfMultiShot ? m_multiBulletTimer : m_shotTimer;
	hold.Update(engine::Clock::Delta());
	if (hold.Going())
		return;
	FireChamberedShot();
	// With three bullets per shot the count goes 3, 2, 1: the first two shots chamber another
	// round at once, and the third leads to reloading, after which the count is 3 again. A count
	// of 1 gives single shots.
	if (m_rapidFireBulletsLeft > 1) {
		m_inMiddleOfMultiShot = true;
		m_rapidFireBulletsLeft--;
		TryChamberARound();
		m_multiBulletTimer.Reset();
	} else {
		m_state = ProjectileLauncherStateID::Reloading;
		m_reloadTimer.Reset();
		m_shotTimer.Reset();
	}
}

void Component_ProjectileLauncher::TryChamberARound() {
	m_state = ProjectileLauncherStateID::RoundChambered;
	if (m_chamberedShot)
		return Globals::ReportError(
			"Trying to chamber a round in ProjectileLauncher when there was already one chambered.");
	m_chamberedShot = DrawnObject::Create(m_projectileDef->PrefabName);
	Ref<Component_Projectile> projectile = m_chamberedShot ? m_chamberedShot->Get<Component_Projectile>() : nullptr;
	if (!projectile) {
		Globals::ReportError("Projectile prefab needs a Component_Projectile component added to it: " +
							 m_projectileDef->PrefabName);
		// Clearing the targets keeps the launcher from trying again, and reporting again, in the
		// next frame. It also destroys an object that was made but is no projectile.
		return StopShooting();
	}
	projectile->Init(m_projectileDef);
	// The shot turns and grows with its owner until it is fired.
	m_chamberedShot->Root()->SetParent(Object());
	// Rotation, scale and position are relative to the parent, so they are set after the shot has
	// been attached.
	m_chamberedShot->Root()->SetLocalRotation({});
	m_chamberedShot->Root()->SetLocalScale({1, 1, 1});
	m_chamberedShot->SetLocalRootPosition(0, 0, 0);
	// This comes last because it needs the definition from Init and plays its sound at the shot's
	// position.
	projectile->Chambered();
}

void Component_ProjectileLauncher::FireChamberedShot() {
	Ref<DrawnObject> target = Globals::RandomElement(m_targets);
	// A dead target leaves the list here, when it is drawn, unless StopShootingAt was called for
	// it earlier. Nothing is fired in that case.
	if (!target || target->m_destroyedProperly)
		return StopShootingAt(target);
	// The chamber is emptied before the shot flies, so that CheckForNoTargets can't destroy a shot
	// that is already on its way.
	Ref<DrawnObject> shot = std::exchange(m_chamberedShot, nullptr);
	if (!shot)
		return;
	// Once detached, the shot no longer moves, turns or grows with its owner.
	shot->Root()->SetParent(nullptr);
	shot->Root()->SetLocalRotation({});
	shot->Root()->SetLocalScale({1, 1, 1});
	shot->Get<Component_Projectile>()->ShootAt(target);
	ObjectAnim::PlayBeingFiredProjectile(m_owner, target);
}

// A template has nothing to set in it.
void Component_ProjectileLauncher::Describe(engine::Description<Component_ProjectileLauncher> &) {}
REGISTER_COMPONENT(Component_ProjectileLauncher)
