#pragma once

#include "engine/core/Component.h"

// Keeps an effect of the world over an element of the interface.
class Component_FollowUITarget : public engine::Component {
public:
	void Init(engine::Ref<engine::SceneObject> follower, engine::Ref<engine::SceneObject> uiTarget);

	static void Describe(engine::Description<Component_FollowUITarget> &d);

private:
	void LateUpdate() override;

	engine::Ref<engine::SceneObject> m_follower;
	engine::Ref<engine::SceneObject> m_uiTarget;
};
