// What goes with the cameras: effects stay over their element, and marks keep their size.
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "ui/GuiManager.h"
#include "ui/motion/ScreenFit.h"
#include "world/camera/CameraManager.h"

using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

// ---- Component_FollowUITarget ----

void Component_FollowUITarget::Init(Ref<SceneObject> follower, Ref<SceneObject> uiTarget) {
	m_follower = follower;
	m_uiTarget = uiTarget;
}

void Component_FollowUITarget::LateUpdate() {
	if (!m_uiTarget)
		return;
	Vec3 place = GuiManager::GetUIParticleWorldSpacePositionOfGUI(m_uiTarget);
	m_follower->SetPosition({place.x, place.y, m_follower->Position().z});
}

// A template has nothing to set in it.
void Component_FollowUITarget::Describe(engine::Description<Component_FollowUITarget> &d) {}
REGISTER_COMPONENT(Component_FollowUITarget)

// ---- Component_MaintainScale ----

void Component_MaintainScale::Awake() {
	m_originalScale = Object()->LocalScale();
}

void Component_MaintainScale::LateUpdate() {
	if (CameraManager::Instance)
		Object()->SetLocalScale(m_originalScale * CameraManager::Instance->ZoomCounteractionScale());
}

// A template has nothing to set in it.
void Component_MaintainScale::Describe(engine::Description<Component_MaintainScale> &d) {}
REGISTER_COMPONENT(Component_MaintainScale)
