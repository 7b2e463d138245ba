#pragma once

#include "engine/core/Vector.h"
#include "engine/resources/Resources.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Where in a camera's picture something is drawn; what has a greater queue lies over the rest.
//
// World sprites have the default queue. Each widget has one of its own above it, in the order of panels and depths, and
// between two widgets there is room: whatever takes a widget's queue + 1 lies just over it, with - 1 just under it.
namespace RenderQueue {
constexpr int DEFAULT = 3000;
// How far the next widget's queue lies above a widget's own.
constexpr int WIDGET_STEP = 4;
constexpr int LAST = 65535;
} // namespace RenderQueue

// How a renderer's picture is changed on its way to the screen. Renderers share materials, so one change shows on all
// of them; one that must look different takes a copy.
//
// The colours know three properties. `_Hue` turns by degrees, `_Saturation` and `_Value` multiply. A value above 1 also
// bleaches, until everything is white at 10; at 0 and below all is black.
class Material final : public Resource {
public:
	static constexpr const char *KIND = "material";

	explicit Material(std::string_view name) : Resource(name) {}
	// A copy that belongs to the caller. Renderers that use it fall back to the default material when it goes.
	std::unique_ptr<Material> Copy() const;
	// What renderers have that were given none: no properties, the default queue.
	static Ref<Material> Default();

	bool Has(std::string_view property) const;
	// The property's value, or 0 when there is no such property.
	float Get(std::string_view property) const;
	void Set(std::string_view property, float value);

	int Queue() const { return m_queue; }
	void SetQueue(int queue) { m_queue = queue; }

	// The window through which a repeated texture is seen, in its own measure from 0 to 1.
	Vec2 textureOffset;
	Vec2 textureScale{1, 1};
	// Adds its light to what lies below.
	bool additive = false;

	float Hue() const { return m_hue; }
	float Saturation() const { return m_saturation; }
	float Value() const { return m_value; }

private:
	struct Property {
		std::string name;
		float value;
	};
	std::vector<Property> m_properties;
	int m_queue = RenderQueue::DEFAULT;
	float m_hue = 0;
	float m_saturation = 1;
	float m_value = 1;
};

} // namespace engine
