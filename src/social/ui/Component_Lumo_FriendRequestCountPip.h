#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
}

// A badge with the number of requests in the inbox. It is hidden while there are none.
class Component_Lumo_FriendRequestCountPip : public engine::Component {
public:
	void UpdateUI();

	static void Describe(engine::Description<Component_Lumo_FriendRequestCountPip> &d);

private:
	void OnEnable() override;
	void OnDisable() override { StopAllRoutines(); }
	engine::Routine KeepCount();

	engine::Ref<engine::SceneObject> FriendMessagePipContainer;
	engine::Ref<engine::Label> FriendMessagePipValueLabel;
};
