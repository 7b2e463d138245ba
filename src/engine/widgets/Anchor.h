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
struct FieldType<std::optional<Side>> : PlainFieldType<std::optional<Side>> {
	static std::optional<Side> Read(std::string_view text, FieldContext &context) {
		return FieldType<Side>::Read(text, context);
	}
	static std::string Print(const std::optional<Side> &value) { return value ? ToText(*value) : "none"; }
};

template <>
struct FieldType<std::optional<EdgeAnchor>> : PlainFieldType<std::optional<EdgeAnchor>> {
	static std::optional<EdgeAnchor> Read(std::string_view text, FieldContext &);
	static std::string Print(const std::optional<EdgeAnchor> &value);
};

// Keeps an object at a side of another widget or of the screen, or stretches its widget between edges.
//
// Without a target the nearest widget above counts, and where there is none, the screen.
//
//	Anchor
//		side: TopRight
//		offset: -40, -40
//
//	Anchor
//		target: ../Picture
//		left: 0, 20
//		right: 1, -20
class Anchor : public Component {
public:
	// A widget, or a panel: its window if it clips, else the screen. Once the target is gone the object stays where it
	// was.
	Ref<SceneObject> Target() const { return m_target; }
	void SetTarget(Ref<SceneObject> target);
	// Puts the object's place on that side of the target.
	void SetSide(Side side, Vec2 offset = {});
	// Edges that aren't set stay with the widget's own size.
	void SetEdges(std::optional<EdgeAnchor> left, std::optional<EdgeAnchor> right, std::optional<EdgeAnchor> top,
				  std::optional<EdgeAnchor> bottom);
	// How far beside its hold the lower edge stands; for an anchor that has one.
	void SetBottomOffset(float absolute);
	// Sets how far beside its hold the upper edge stands.
	void SetTopOffset(float absolute);
	// Follows the target now, not only with the next frame.
	void UpdateAnchors();

	static void Describe(Description<Anchor> &d);

protected:
	void OnEnable() override;
	void LateUpdate() override;

private:
	// A rectangle as seen from an object; none without one.
	struct Hold {
		const SceneObject *object = nullptr;
		Rect rect;
	};
	Hold FindHold() const;
	static Hold HoldOf(const SceneObject &target);
	static Hold HoldOfScreen();
	void ClingToSide(const Hold &hold);
	void ClingToEdges(const Hold &hold);

	Ref<SceneObject> m_target;
	bool m_toScreen = false;
	std::optional<Side> m_side;
	Vec2 m_offset;
	std::optional<EdgeAnchor> m_left;
	std::optional<EdgeAnchor> m_right;
	std::optional<EdgeAnchor> m_top;
	std::optional<EdgeAnchor> m_bottom;
};

} // namespace engine
