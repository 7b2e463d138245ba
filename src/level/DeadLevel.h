#pragma once

#include "app/foundation/UberDictionary.h"
#include "engine/graphics/Material.h"

#include <memory>

namespace engine {
class Renderer;
}

// One depth of death, from 1 up: how much life it takes to heal it, and how it looks.
class DeadLevel {
public:
	DeadLevel(int level, int hp, float saturation, float brightness, int revivalScore);

	// What things on such land are drawn with.
	engine::Ref<engine::Material> SharedDefaultMaterial() const { return m_material.get(); }

	// One material for each look, shared by all that look so.
	static engine::Ref<engine::Material> GetSharedMaterialForHSV(engine::Def<const DeadLevel> level, float hue);
	static engine::Ref<engine::Material> GetSharedMaterialForSpriteAtDeadLevel(
		engine::Ref<engine::Renderer> normalRenderer, engine::Def<const DeadLevel> level);
	bool UsesMaterial(engine::Ref<engine::Material> material) const;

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
