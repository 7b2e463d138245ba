#pragma once

#include "engine/core/Ref.h"

namespace engine {
class Material;
class Renderer;
} // namespace engine

// One depth of death, from 1 up: how much life it takes to heal it, and how it looks.
class DeadLevel {
public:
	DeadLevel(int level, int hp, float saturation, float brightness, int revivalScore);

	// The material of things on such land.
	engine::Ref<engine::Material> SharedDefaultMaterial() const;

	// One material for each look, shared by all that look so. It is made when it is first asked for.
	static engine::Ref<engine::Material> GetSharedMaterialForHSV(engine::Def<const DeadLevel> level, float hue);
	static engine::Ref<engine::Material> AddSharedMaterialForHSV(engine::Def<const DeadLevel> level, float hue);
	static engine::Ref<engine::Material>
	GetSharedMaterialForSpriteAtDeadLevel(engine::Ref<engine::Renderer> normalRenderer,
										  engine::Def<const DeadLevel> level);

	// The number of the deepest level.
	static inline int s_MaxDeadLevel = 0;

	int Level_;
	int HP;
	float DeadSaturation;
	float DeadBrightness;
	int RevivalScore;
};
