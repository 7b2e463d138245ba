/*
 * Gives dead land and the sprites on it their tinted materials, cached so that equal looks share
 * one. Requests for a default or a sprite's material end in GetSharedMaterialForHSV, which
 * searches SharedDeadMaterials and turns to AddSharedMaterialForHSV for a look that isn't there.
 * The map owns the materials, and callers only get a Ref.
 */
#include "level/land/DeadLevel.h"

#include "engine/graphics/Renderer.h"
#include "engine/text/Numbers.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "ui/motion/HSV.h"

#include <algorithm>
#include <map>

namespace {

// The materials by hue, saturation and brightness, for the whole run.
std::map<std::array<float, 3>, std::unique_ptr<engine::Material>> SharedDeadMaterials;

} // namespace

DeadLevel::DeadLevel(int level, int hp, float saturation, float brightness, int revivalScore)
	: Level_(level), HP(hp), DeadSaturation(saturation), DeadBrightness(brightness), RevivalScore(revivalScore) {
	// This can only raise the value, so the order of construction doesn't matter: levels 1, 3 and
	// 2 leave 3.
	s_MaxDeadLevel = std::max(s_MaxDeadLevel, level);
}

engine::Ref<engine::Material> DeadLevel::SharedDefaultMaterial() const {
	return GetSharedMaterialForHSV(this, 0);
}

engine::Ref<engine::Material> DeadLevel::GetSharedMaterialForHSV(engine::Def<const DeadLevel> level, float hue) {
	auto known = SharedDeadMaterials.find({hue, level->DeadSaturation, level->DeadBrightness});
	return known == SharedDeadMaterials.end() ? AddSharedMaterialForHSV(level, hue) : known->second.get();
}

engine::Ref<engine::Material> DeadLevel::AddSharedMaterialForHSV(engine::Def<const DeadLevel> level, float hue) {
	engine::Ref<engine::Material> base = HSV::HSV_Material();
	// The tint goes on a copy, since ApplyTo would otherwise change the base for its other users.
	std::unique_ptr<engine::Material> material = (base ? base : engine::Material::Default())->Copy();
	HSV look(hue, level->DeadSaturation, level->DeadBrightness);
	look.ApplyTo(material.get());
	// Taken before the move below, which leaves the unique_ptr empty.
	engine::Ref<engine::Material> added = material.get();
	// Storing under a key that is already there destroys the earlier material, so look it up
	// first.
	SharedDeadMaterials[{look.H, look.S, look.V}] = std::move(material);
	if (DEBUG::PrintSharedDeadMaterialCounts)
		Globals::LogCorvaMessage("Total Shared Dead Materials: " + engine::ToText(SharedDeadMaterials.size()));
	return added;
}

engine::Ref<engine::Material>
DeadLevel::GetSharedMaterialForSpriteAtDeadLevel(engine::Ref<engine::Renderer> normalRenderer,
												 engine::Def<const DeadLevel> level) {
	engine::Ref<engine::Material> normal = normalRenderer->SharedMaterial();
	// Only a material with the HSV property has a hue to keep. Otherwise, or with no material, the
	// hue is 0.
	bool shifts = normal && normal->Has(HSV::k_PROPERTYNAME_HSV_VALUE);
	return GetSharedMaterialForHSV(level, shifts ? normal->Get(HSV::k_PROPERTYNAME_HSV_HUE) : 0);
}
