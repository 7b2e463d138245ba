/*
 * Counts idle effects by type and removes them once a scene has had too many. Each component
 * registers its effect from Start with the counter for its removal type. The counters are shared
 * by all components and outlive a scene, so SceneChangeCleanup has to run between scenes.
 */
#include "board/looks/CriticalMassRemoval.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/motion/Tween.h"

#include <vector>

using engine::Ref;

namespace {

void Remove(Ref<engine::SceneObject> particles) {
	engine::Destroy(particles);
}

// A motion that has begun would go on without its component.
void Remove(Ref<Component_BaseAnimTween> motion) {
	// The owner is needed to ease the object back to its place, so a motion without one is only
	// destroyed.
	if (motion && motion->m_owner) {
		motion->DisableAnim();
		Tween::EaseBackToOriginalPosition(motion->m_owner);
	}
	engine::Destroy(motion);
}

// The effects of one type that this scene has seen. Those that are gone by now still count.
template <class Effect>
class EffectCount {
public:
	void Register(Ref<Effect> effect, bool limitRemovesAll) {
		if (m_limitHit) {
			Remove(effect);
			return;
		}
		m_effects.push_back(effect);
		// The limit itself is still allowed: 15 effects stay, and the 16th sets the flag. With
		// limitRemovesAll all 16 go, the new one included; otherwise those 16 stay and removal
		// begins with the 17th.
		m_limitHit = int(m_effects.size()) > CriticalMassRemoval::K_REMOVE_AT_COUNT;
		if (!m_limitHit || !limitRemovesAll)
			return;
		for (const Ref<Effect> &registered : m_effects)
			Remove(registered);
		m_effects.clear();
	}

private:
	std::vector<Ref<Effect>> m_effects;
	bool m_limitHit = false;
};

EffectCount<engine::SceneObject> MiscParticles;
EffectCount<engine::SceneObject> ChestParticles;
EffectCount<Component_BaseAnimTween> OrbFloatingAnims;

} // namespace

void CriticalMassRemoval::SceneChangeCleanup() {
	// A fresh counter also clears the limit flag. If it stayed set, the next scene would lose its
	// effects from the first one on.
	MiscParticles = {};
	ChestParticles = {};
	OrbFloatingAnims = {};
}

void CriticalMassRemoval::Register() {
	switch (m_removalType) {
	case MassRemovalTypeID::UNSET:
		Globals::ReportError("Found a CriticalMassRemoval component on " + Object()->Name() +
							 " without having a removal type set on it.");
		break;
	case MassRemovalTypeID::MiscParticles:
		if (Verify(m_objectToRemoveForOptimization.WasSet(), "m_objectToRemoveForOptimization"))
			MiscParticles.Register(m_objectToRemoveForOptimization, true);
		break;
	case MassRemovalTypeID::ChestParticles:
		if (Verify(m_objectToRemoveForOptimization.WasSet(), "m_objectToRemoveForOptimization"))
			ChestParticles.Register(m_objectToRemoveForOptimization, false);
		break;
	case MassRemovalTypeID::OrbFloatingAnim:
		if (Verify(m_componentToRemoveForOptimization.WasSet(), "m_componentToRemoveForOptimization"))
			OrbFloatingAnims.Register(m_componentToRemoveForOptimization, true);
		break;
	}
}

bool CriticalMassRemoval::Verify(bool isSet, const char *field) {
	if (isSet)
		return true;
	Globals::ReportError(std::string("Needed ") + field + " to be set for the CriticalMassRemoval component on " +
						 Object()->Name());
	// Only this component goes. The effect it should have named stays in the scene and is not
	// counted.
	engine::Destroy(this);
	return false;
}

void CriticalMassRemoval::Describe(engine::Description<CriticalMassRemoval> &d) {
	d.Field("m_componentToRemoveForOptimization", &CriticalMassRemoval::m_componentToRemoveForOptimization);
	d.Field("m_objectToRemoveForOptimization", &CriticalMassRemoval::m_objectToRemoveForOptimization);
	d.Field("m_removalType", &CriticalMassRemoval::m_removalType);
}
REGISTER_COMPONENT(CriticalMassRemoval)
