#pragma once

#include "engine/core/FieldTypes.h"
#include "engine/widgets/Widget.h"

#include <optional>

namespace engine {

// Where one edge of a widget stands: at a fraction of the target's width or height, and that many units beside it.
// Written `1, -20`.
struct EdgeAnchor {
	float relative = 0;
	float absolute = 0;

	friend bool operator==(const EdgeAnchor &, const EdgeAnchor &) = default;
};

template <>
struct FieldType<std::optional<EdgeAnchor>> : PlainFieldType<std::optional<EdgeAnchor>> {
	static std::optional<EdgeAnchor> Read(std::string_view text, FieldContext &);
	static std::string Print(const std::optional<EdgeAnchor> &value);
};

// Keeps an object at a side of the screen or of another widget, or stretches its widget between edges.
//
//	Anchor
//		side: TopRight
//		offset: -40, -40
//
//	Anchor
//		target: ../Panel
//		left: 0, 20
//		right: 1, -20
class Anchor : public Component {
public:
	// None is the screen.
	Ref<SceneObject> Target() const { return m_target; }
	void SetTarget(Ref<SceneObject> target);
	// Puts the object's place on that side of the target.
	void SetSide(Side side, Vec2 offset = {});
	// Edges that aren't set stay with the widget's own size.
	void SetEdges(std::optional<EdgeAnchor> left, std::optional<EdgeAnchor> right, std::optional<EdgeAnchor> top,
		std::optional<EdgeAnchor> bottom);
	// Follows the target now, not only with the next frame.
	void UpdateAnchors();

	static void Describe(Description<Anchor> &d);

protected:
	void OnEnable() override;
	void LateUpdate() override;

private:
	Ref<SceneObject> m_target;
	std::optional<Side> m_side;
	Vec2 m_offset;
	std::optional<EdgeAnchor> m_left;
	std::optional<EdgeAnchor> m_right;
	std::optional<EdgeAnchor> m_top;
	std::optional<EdgeAnchor> m_bottom;
};

} // namespace engine
