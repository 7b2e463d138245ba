/*
 * Copies the world position that belongs to an interface element onto a follower in each
 * LateUpdate, and leaves the follower where it is while there is no target.
 */
#include "ui/motion/Component_FollowUITarget.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "ui/GuiManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

void Component_FollowUITarget::Init(Ref<SceneObject> follower, Ref<SceneObject> uiTarget) {
	m_follower = follower;
	m_uiTarget = uiTarget;
}

void Component_FollowUITarget::LateUpdate() {
	if (!m_uiTarget)
		return;
	Vec3 place = GuiManager::GetUIParticleWorldSpacePositionOfGUI(m_uiTarget);
	// The follower keeps its own z, so its depth doesn't change.
	m_follower->SetPosition({place.x, place.y, m_follower->Position().z});
}

// A template has nothing to set in it.
void Component_FollowUITarget::Describe(engine::Description<Component_FollowUITarget> &d) {}
REGISTER_COMPONENT(Component_FollowUITarget)
