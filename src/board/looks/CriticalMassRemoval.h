#pragma once

#include "engine/core/Component.h"
#include "engine/text/EnumNames.h"

class Component_BaseAnimTween;

// What kind of idle effect an object has. Each type is counted by itself.
enum class MassRemovalTypeID { UNSET, MiscParticles, ChestParticles, OrbFloatingAnim };
ENUM_NAMES(MassRemovalTypeID, UNSET, MiscParticles, ChestParticles, OrbFloatingAnim)

// Keeps a scene from drowning in idle effects. Once a scene has seen more than 15 of one type, each further one is
// removed as it appears. Loose particles and the floating of orbs then end altogether; chests keep what they have.
class CriticalMassRemoval : public engine::Component {
public:
	static constexpr int K_REMOVE_AT_COUNT = 15;

	// Forgets the counts, so that the next scene begins anew.
	static void SceneChangeCleanup();

	static void Describe(engine::Description<CriticalMassRemoval> &d);

private:
	void Start() override { Register(); }
	void Register();
	// Reports a field that the template has left empty, and ends this component then.
	bool Verify(bool isSet, const char *field);

	// The floating of an orb is a component; the particles of both types are objects.
	engine::Ref<Component_BaseAnimTween> m_componentToRemoveForOptimization;
	engine::Ref<engine::SceneObject> m_objectToRemoveForOptimization;
	MassRemovalTypeID m_removalType = MassRemovalTypeID::UNSET;
};
