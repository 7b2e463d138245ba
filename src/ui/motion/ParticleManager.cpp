/*
 * Starts, tracks and ends looping effects through one static table from key to effect, and defines
 * three components that act on an effect by themselves. The AddLoopedParticlesTo overloads narrow
 * down to the one that takes a position, which builds the key, looks in the table, creates the
 * effect and files it. Removal builds the same key again to find the effect, so both sides must
 * use the same template name and ID. The components gather what they need in Start; two of them
 * then check every frame, one to destroy its object and one to stop its particle system.
 */
#include "ui/motion/ParticleManager.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/widgets/UIRoot.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"

UberDictionary<std::string, ParticleManager::Object> ParticleManager::AttachedParticles{"AttachedParticles",
																						"ParticleManager"};

using engine::ParticleSystem;
using engine::Ref;
using engine::SceneObject;
using Object = ParticleManager::Object;

namespace {

// What runs under the key; one that went away by itself may begin again.
Object FindRunning(const std::string &key) {
	// A missing entry and an entry with an empty handle both come back as an empty handle, so
	// callers need one test.
	const Object *effect = ParticleManager::AttachedParticles.TryGetValue(key);
	return effect ? *effect : nullptr;
}

bool TryRemove(const std::string &key) {
	const Object *effect = ParticleManager::AttachedParticles.TryGetValue(key);
	if (!effect)
		return false;
	// Destroy has to come before Remove: the pointer leads into the table, and its entry is gone
	// afterwards.
	engine::Destroy(*effect);
	ParticleManager::AttachedParticles.Remove(key);
	// True says that an entry was there, even if its handle was already empty.
	return true;
}

} // namespace

// ---- ParticleManager ----

Object ParticleManager::AddLoopedParticlesTo(const std::string &templateName, Ref<DrawnObject> target) {
	// The effect goes beside the part that animates the object's place, but starts at the position
	// the board object reports.
	return AddLoopedParticlesTo(templateName, target->m_localPositionAnimTarget, target->DrawnObjectPosition(),
								target->GUID_String());
}

Object ParticleManager::AddLoopedParticlesTo(const std::string &templateName, Object target,
											 const std::string &uniqueObjectID) {
	return AddLoopedParticlesTo(templateName, target, target->Position(), uniqueObjectID);
}

Object ParticleManager::AddLoopedParticlesTo(const std::string &templateName, Object target, engine::Vec3 position,
											 const std::string &uniqueObjectID) {
	std::string key = GetKey(templateName, uniqueObjectID);
	// A second request for the same key is reported and gets the effect that is already running,
	// so the caller has a usable handle either way.
	if (Object running = FindRunning(key)) {
		Globals::ReportError("Trying to add duplicate particle system " + templateName + " to " + target->Name());
		return running;
	}
	Object effect = Globals::CreateFromPrefabAt(templateName, position);
	// The effect becomes a sibling of the target, not its child, so it hangs from the same parent.
	if (effect)
		effect->SetParent(target->Parent());
	// An effect that couldn't be created is filed as an empty handle. FindRunning treats that as
	// nothing running, so the next call tries again.
	return AttachedParticles.Set(key, effect);
}

Object ParticleManager::AddLoopedParticlesAt(const std::string &templateName, engine::Vec3 position,
											 const std::string &key) {
	if (Object running = FindRunning(key)) {
		Globals::ReportError("Trying to add duplicate particle system " + templateName + " with key " + key);
		return running;
	}
	// No parent is set here, and the key is used as given, without GetKey.
	return AttachedParticles.Set(key, Globals::CreateFromPrefabAt(templateName, position));
}

void ParticleManager::RemoveLoopedParticlesFrom(const std::string &templateName, const std::string &key,
												bool showErrorsIfParticlesNotThere) {
	// TryRemove stands first in the condition, so the removal happens whether or not errors are
	// wanted.
	if (!TryRemove(key) && showErrorsIfParticlesNotThere)
		Globals::ReportError("Trying to remove particle system " + templateName + " with key: " + key +
							 ", but none was found.");
}

void ParticleManager::RemoveLoopedParticlesFrom(const std::string &templateName, Ref<DrawnObject> fromTarget,
												bool showErrorsIfParticlesNotThere) {
	RemoveLoopedParticlesFrom(templateName, fromTarget->m_localPositionAnimTarget, fromTarget->GUID_String(),
							  showErrorsIfParticlesNotThere);
}

void ParticleManager::RemoveLoopedParticlesFrom(const std::string &templateName, Object fromTarget,
												const std::string &uniqueObjectID, bool showErrorsIfParticlesNotThere) {
	// The target isn't needed to find the effect. It only lends its name to the report, which says
	// "none" when it is null.
	if (!TryRemove(GetKey(templateName, uniqueObjectID)) && showErrorsIfParticlesNotThere)
		Globals::ReportError("Trying to remove particle system " + templateName + " from " +
							 (fromTarget ? fromTarget->Name() : "none") + ", but none was found.");
}

void ParticleManager::SceneChangeCleanup() {
	// Only the entries go; nothing is destroyed here. An effect that is still there afterwards can
	// no longer be ended by its key.
	AttachedParticles.Clear();
}

// A template has nothing to set in it.
void ParticleManager::Describe(engine::Description<ParticleManager> &d) {}
REGISTER_COMPONENT(ParticleManager)

// ---- Component_ParticleAutoKill ----

void Component_ParticleAutoKill::Start() {
	// The list is made once, so a system added below later doesn't keep the object alive.
	m_particleSystems = Object()->GetAllBelow<ParticleSystem>(true);
}

void Component_ParticleAutoKill::Update() {
	if (m_RemoveImmediatelyInUI && !m_checkedForInUIYet) {
		// Set before the look upwards, so that the search for a UIRoot runs in one frame only.
		m_checkedForInUIYet = true;
		if (Object()->Topmost()->Get<engine::UIRoot>()) {
			engine::Destroy(Object());
			return;
		}
	}
	// One living system is enough to keep the object. With no systems at all it stays false, and
	// the object goes on its first Update.
	bool isAlive = false;
	for (const Ref<ParticleSystem> &system : m_particleSystems)
		isAlive = isAlive || (system && system->IsAlive());
	if (isAlive && m_useTimeout && m_timeToLive >= 0)
		m_timeToLive -= engine::Clock::Delta();
	// The timeout is an upper limit: systems that end sooner take the object with them. The time
	// must fall below zero, so with 10 left and steps of 0.5 it reaches 0 after 20 frames and the
	// object goes on the 21st.
	if (!isAlive || (m_useTimeout && m_timeToLive < 0))
		engine::Destroy(Object());
}

void Component_ParticleAutoKill::Describe(engine::Description<Component_ParticleAutoKill> &d) {
	d.Field("m_useTimeout", &Component_ParticleAutoKill::m_useTimeout);
	d.Field("m_timeToLive", &Component_ParticleAutoKill::m_timeToLive);
	d.Field("m_RemoveImmediatelyInUI", &Component_ParticleAutoKill::m_RemoveImmediatelyInUI);
}
REGISTER_COMPONENT(Component_ParticleAutoKill)

// ---- Component_ParticleSortingLayer ----

void Component_ParticleSortingLayer::Start() {
	std::vector<Ref<ParticleSystem>> systems = Object()->GetAllBelow<ParticleSystem>(true);
	// With nothing found this only reports, and the loop below has nothing to do.
	if (systems.empty())
		Globals::ReportError("There is a Component_ParticleSortingLayer on " + Name() +
							 " but no particle systems were found as children.");
	for (const Ref<ParticleSystem> &system : systems) {
		system->SetSortingLayerName(m_sortingLayerName);
		system->SetSortingOrder(m_orderInLayer);
	}
}

void Component_ParticleSortingLayer::Describe(engine::Description<Component_ParticleSortingLayer> &d) {
	d.Field("m_sortingLayerName", &Component_ParticleSortingLayer::m_sortingLayerName);
	d.Field("m_orderInLayer", &Component_ParticleSortingLayer::m_orderInLayer);
}
REGISTER_COMPONENT(Component_ParticleSortingLayer)

// ---- Component_ParticleStopDeath ----

void Component_ParticleStopDeath::Start() {
	// Searches from the topmost object downwards, so the board object may lie on another branch
	// than the effect.
	owner = Object()->Topmost()->GetBelow<DrawnObject>();
}

void Component_ParticleStopDeath::Update() {
	// Only an owner that is there and not dying holds the stop back; an empty owner lets it
	// through.
	if (m_stopped || (owner && !owner->IsDying()))
		return;
	m_stopped = true;
	// Only the system on this same object is stopped, not those below it.
	if (Ref<ParticleSystem> system = Get<ParticleSystem>())
		system->Stop();
}

// A template has nothing to set in it.
void Component_ParticleStopDeath::Describe(engine::Description<Component_ParticleStopDeath> &d) {}
REGISTER_COMPONENT(Component_ParticleStopDeath)
