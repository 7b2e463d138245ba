#pragma once

#include "engine/core/Component.h"

#include <string>

class Component_Lumo_UITransition;
namespace engine {
class Label;
}

// Shows for a moment, above its goal's button, how far the goal has come.
class Component_Lumo_GoalProgressPopup : public engine::Component {
public:
	void Show(const std::string &countText, bool isComplete);

	static void Describe(engine::Description<Component_Lumo_GoalProgressPopup> &d);

	engine::Ref<engine::SceneObject> m_progressText;
	engine::Ref<engine::SceneObject> m_completeText;
	engine::Ref<engine::Label> m_labelCount;

private:
	void Start() override;

	engine::Ref<Component_Lumo_UITransition> m_transitioner;
};
