#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"

#include <optional>

namespace engine {
class Material;
class SceneObject;
} // namespace engine

// The three numbers of an HSV: hue, saturation and value.
enum class HSVChannelID { H, S, V };

// How a material shifts the colours of what is drawn with it: hue in degrees, and factors for saturation and value.
class HSV {
public:
	static constexpr const char *k_PROPERTYNAME_HSV_HUE = "_Hue";
	static constexpr const char *k_PROPERTYNAME_HSV_SATURATION = "_Saturation";
	static constexpr const char *k_PROPERTYNAME_HSV_VALUE = "_Value";
	static constexpr const char *k_HSV_MaterialName = "Resource_Material_HSV";
	// The values that draw everything white, and everything black.
	static constexpr float V_WHITE = 10;
	static constexpr float V_BLACKOUT = -1;
	static const HSV BrightWhite;
	static const HSV Blackout;

	constexpr HSV() = default;
	constexpr HSV(float hue, float saturation, float brightness) : H(hue), S(saturation), V(brightness) {}
	constexpr explicit HSV(engine::Vec3 v) : H(v.x), S(v.y), V(v.z) {}
	constexpr bool operator==(const HSV &) const = default;

	static engine::Ref<engine::Material> HSV_Material();

	static HSV GetLerpSnapshot(const HSV &start, const HSV &end, float percentComplete);
	static HSV GetLerpSnapshot(const HSV &start, const HSV &end, float lerpTimeElapsed, float totalLerpTime) {
		return GetLerpSnapshot(start, end, lerpTimeElapsed / totalLerpTime);
	}
	// The shift of the first sprite below the object. It is none when there is no sprite.
	static std::optional<HSV> ExtractFrom(engine::Ref<engine::SceneObject> object, bool errorIfNotHSVMaterial);
	static HSV ExtractFrom(engine::Ref<engine::Material> material, bool errorIfNotHSVMaterial);
	static float ExtractFrom(engine::Ref<engine::Material> material, HSVChannelID channel, bool errorIfNotHSVMaterial);
	static const char *GetMaterialPropertyName(HSVChannelID channel);
	static constexpr float DefaultValue(HSVChannelID channel) { return channel == HSVChannelID::H ? 0.0f : 1.0f; }
	void ApplyTo(engine::Ref<engine::Material> material) const;

	float H = 0;
	float S = 1;
	float V = 1;
};
inline constexpr HSV HSV::BrightWhite{0, 1, V_WHITE};
inline constexpr HSV HSV::Blackout{0, 0, V_BLACKOUT};
