/*
 * Holds three small components that switch effects off or remove them. The first follows the death
 * events of a board object and sets its target active or inactive. The second acts once, in its
 * first Update, and then removes itself. The third counts down and destroys its whole object.
 */
#include "board/looks/EffectSwitches.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"

using engine::Ref;

// ---- Only while alive ----

void Component_VfxToggler::Awake() {
	if (!drawnObject)
		drawnObject = Get<DrawnObject>();
	if (drawnObject) {
		drawnObject->OnDeathComponentAdded.Add({this, &Component_VfxToggler::OnDeathAdded});
		drawnObject->OnDeathComponentRemoved.Add({this, &Component_VfxToggler::OnDeathRemoved});
	}
	// Called even without a drawn object, so that the quality setting still applies to the target.
	UpdateTarget();
}

void Component_VfxToggler::OnDeathAdded(Ref<DrawnObject> drawnObj, Ref<Component_FilledWithDeath> death) {
	isDead = true;
	UpdateTarget();
}

void Component_VfxToggler::OnDeathRemoved(Ref<DrawnObject> drawnObj) {
	isDead = false;
	UpdateTarget();
}

void Component_VfxToggler::UpdateTarget() {
	// Both conditions are worked out anew here, so the end of a death can't bring the effect back
	// on low quality. The setting is read only on Awake and when a death comes or goes.
	if (target)
		target->SetActive(!isDead && !Game::IsOnLowQuality);
}

void Component_VfxToggler::Describe(engine::Description<Component_VfxToggler> &d) {
	d.Field("drawnObject", &Component_VfxToggler::drawnObject);
	d.Field("target", &Component_VfxToggler::target);
}
REGISTER_COMPONENT(Component_VfxToggler)

// ---- Only when new ----

// An icon may have lost its particles already; that is no mistake of the template.
void RemoveParticlesOnLoadFromSave::Start() {
	if (!ParticlesToRemove.WasSet())
		Globals::ReportError(
			"RemoveParticlesOnLoadFromSave component did not have ParticlesToRemove reference set in editor.");
	else if (!Owner.WasSet())
		Globals::ReportError(
			"RemoveParticlesOnLoadFromSave component did not have DrawnObject Owner reference set in editor.");
}

void RemoveParticlesOnLoadFromSave::Update() {
	if (Owner && Owner->LoadedFromSave)
		engine::Destroy(ParticlesToRemove);
	// Removes only this component, whether or not the particles went, so the check is made once.
	engine::Destroy(this);
}

void RemoveParticlesOnLoadFromSave::Describe(engine::Description<RemoveParticlesOnLoadFromSave> &d) {
	d.Field("ParticlesToRemove", &RemoveParticlesOnLoadFromSave::ParticlesToRemove);
	d.Field("Owner", &RemoveParticlesOnLoadFromSave::Owner);
}
REGISTER_COMPONENT(RemoveParticlesOnLoadFromSave)

// ---- Only for a while ----

void Component_AutoKillTimer::Update() {
	// With 10 seconds and frames of 0.25 seconds, the object goes in the 40th update.
	SecondsLeftToLive -= engine::Clock::Delta();
	if (SecondsLeftToLive <= 0)
		engine::Destroy(Object());
}

void Component_AutoKillTimer::Describe(engine::Description<Component_AutoKillTimer> &d) {
	d.Field("SecondsLeftToLive", &Component_AutoKillTimer::SecondsLeftToLive);
}
REGISTER_COMPONENT(Component_AutoKillTimer)
