/*
 * Reads and writes the hue, saturation and value properties of materials, and blends between two
 * such sets. Reading goes from an object to its first sprite, to that sprite's shared material,
 * and then channel by channel; ApplyTo writes the three back under the same property names.
 */
#include "ui/motion/HSV.h"

#include "engine/core/SceneObject.h"
#include "engine/graphics/SpriteRenderer.h"
#include "foundation/Reports.h"

using engine::Material;
using engine::Ref;

Ref<Material> HSV::HSV_Material() {
	static Ref<Material> s_HSV_Material;
	// Only a successful lookup is kept; while it yields nothing, each call tries again.
	if (!s_HSV_Material)
		s_HSV_Material = engine::Resources::Get<Material>(k_HSV_MaterialName);
	return s_HSV_Material;
}

HSV HSV::GetLerpSnapshot(const HSV &start, const HSV &end, float percentComplete) {
	// The share is not clamped, so callers keep it between 0 and 1. From V 10 to 1 at 0.5 gives 10
	// - 9 * 0.5 = 5.5.
	return {start.H + (end.H - start.H) * percentComplete, start.S + (end.S - start.S) * percentComplete,
			start.V + (end.V - start.V) * percentComplete};
}

std::optional<HSV> HSV::ExtractFrom(Ref<engine::SceneObject> object, bool errorIfNotHSVMaterial) {
	Ref<engine::SpriteRenderer> first = object->GetBelow<engine::SpriteRenderer>(true);
	if (!first)
		return std::nullopt;
	// Without a material there is nothing to read, so the caller gets none, as with a missing
	// sprite.
	if (!first->SharedMaterial()) {
		Globals::ReportError("HSV::ExtractFrom() spriteRenderers[0].sharedMaterial is null on obj " + object->Name() +
							 ".");
		return std::nullopt;
	}
	return ExtractFrom(first->SharedMaterial(), false);
}

HSV HSV::ExtractFrom(Ref<Material> material, bool errorIfNotHSVMaterial) {
	return {ExtractFrom(material, HSVChannelID::H, errorIfNotHSVMaterial),
			ExtractFrom(material, HSVChannelID::S, errorIfNotHSVMaterial),
			ExtractFrom(material, HSVChannelID::V, errorIfNotHSVMaterial)};
}

float HSV::ExtractFrom(Ref<Material> material, HSVChannelID channel, bool errorIfNotHSVMaterial) {
	const char *property = GetMaterialPropertyName(channel);
	if (material->Has(property))
		return material->Get(property);
	if (errorIfNotHSVMaterial)
		Globals::ReportError(
			"Trying to extract HSV values from an HSV material, but it's not actually an HSV material. Material: " +
			material->Name() + ". Property: " + property + ".");
	// A material lacking the property counts as unshifted: hue 0, saturation 1, value 1. Each
	// channel falls back on its own.
	return DefaultValue(channel);
}

const char *HSV::GetMaterialPropertyName(HSVChannelID channel) {
	switch (channel) {
	case HSVChannelID::H:
		return k_PROPERTYNAME_HSV_HUE;
	case HSVChannelID::S:
		return k_PROPERTYNAME_HSV_SATURATION;
	default:
		return k_PROPERTYNAME_HSV_VALUE;
	}
}

void HSV::ApplyTo(Ref<Material> material) const {
	material->Set(k_PROPERTYNAME_HSV_HUE, H);
	material->Set(k_PROPERTYNAME_HSV_SATURATION, S);
	material->Set(k_PROPERTYNAME_HSV_VALUE, V);
}
