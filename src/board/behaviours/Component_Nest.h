#pragma once

#include "engine/core/Component.h"

#include <vector>

// Shows one egg in a nest for each tap that is left.
class Component_Nest : public engine::Component {
public:
	void UpdateEggVisibility(int eggsLeft);
	void Tapped(int eggsLeft) { UpdateEggVisibility(eggsLeft); }

	static void Describe(engine::Description<Component_Nest> &d);

private:
	void Start() override;

	// The eggs of the picture. The last of them vanishes first.
	std::vector<engine::Ref<engine::SceneObject>> m_eggs;
};
