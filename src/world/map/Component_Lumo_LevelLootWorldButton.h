#pragma once

#include "engine/core/Component.h"

class Component_Lumo_UITransition;
namespace engine {
class Label;
} // namespace engine

// The chest in the map's HUD that counts the rewards that wait for the camp. It shows only while there are some.
class Component_Lumo_LevelLootWorldButton : public engine::Component {
public:
	// The live button; none away from the map.
	static inline engine::Ref<Component_Lumo_LevelLootWorldButton> Instance;
	// The size of the take-home store, or -1 until it has been counted.
	static inline int CurrentLevelRewardCount = -1;

	// Shows the button after a reward was stored while the player is on the map.
	static void ShowIfHidden();
	static void ClearLevelLootCount() { CurrentLevelRewardCount = 0; }

	void Event_Pressed();

	static void Describe(engine::Description<Component_Lumo_LevelLootWorldButton> &d);

private:
	void Awake() override;
	void Start() override;
	void ShowCount();

	engine::Ref<engine::Label> m_labelCount;
	engine::Ref<Component_Lumo_UITransition> m_transitionerForModal;
};

// Tells where the rewards in that chest can be had. It is no dialog of the queue; the map's interface holds it.
class Component_Lumo_Modal_LevelLootInfo : public engine::Component {
public:
	void Event_Close();

	static void Describe(engine::Description<Component_Lumo_Modal_LevelLootInfo> &d);

private:
	void OnEnable() override;

	engine::Ref<engine::Label> m_labelCount;
	engine::Ref<engine::Label> m_labelBody;
	engine::Ref<Component_Lumo_UITransition> m_transitioner;
};
