#pragma once

#include "engine/graphics/Material.h"

#include <memory>

// One depth of death, from 1 up: how much life it takes to heal it, and how it looks.
class DeadLevel {
public:
	DeadLevel(int level, int hp, float saturation, float brightness, int revivalScore);

	// What things on such land are drawn with.
	engine::Ref<engine::Material> SharedDefaultMaterial() const { return m_material.get(); }

	// The deepest one.
	static inline int s_MaxDeadLevel = 0;

	int Level_;
	int HP;
	float DeadSaturation;
	float DeadBrightness;
	int RevivalScore;

private:
	std::unique_ptr<engine::Material> m_material;
};
