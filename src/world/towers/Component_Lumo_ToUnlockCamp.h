#pragma once

#include "engine/core/Component.h"

namespace engine {
class Label;
}

// Says over the camp's island how many wins are still missing until it opens.
class Component_Lumo_ToUnlockCamp : public engine::Component {
public:
	static constexpr const char *k_levelIDThatUnlocksCamp = "Level_Grasslands_2";
	static constexpr int k_numLevelsToUnlockCamp = 6;
	static constexpr int k_numLevelsBeforeWhichDoNotShow = 2;

	static void Describe(engine::Description<Component_Lumo_ToUnlockCamp> &d);

private:
	void Start() override;
	void ShowMissingWins();

	engine::Ref<engine::SceneObject> m_container;
	engine::Ref<engine::Label> m_label;
};
