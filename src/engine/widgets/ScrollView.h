#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/UITouch.h"

#include <optional>

namespace engine {

class Slider;

enum class ScrollDirection { Vertical, Horizontal, Both };
ENUM_NAMES(ScrollDirection, Vertical, Horizontal, Both)

// Lets the player drag what lies below a clipping panel, on the panel's object. It glides on after the finger has left,
// and springs back at the ends.
//
// It moves the panel's object and the panel's clip offset the other way, so children keep their places in it.
class ScrollView : public Component, public TouchListener {
public:
	Event<> DragStarted;
	Event<> DragEnded;

	// 0 is the start (left, top), 1 the end.
	void SetDragAmount(float x, float y, bool updateScrollBars = true);
	Vec2 DragAmount() const;
	// Back to the start, at rest.
	void ResetPosition();
	// By layout units, at once and without a limit.
	void MoveBy(Vec2 offset);
	// Glides there; the place is that of the panel's object among its siblings.
	void SpringTo(Vec2 localPosition, Callback<> finished = nullptr);
	// Brings what is seen back between the ends, after the content has changed.
	void RestrictWithinBounds(bool instant);

	Ref<Panel> Panel_() const;
	// What lies below, as seen from the panel's object.
	Rect ContentBounds() const;
	bool IsDragging() const { return m_dragging; }
	// Whether the content is larger than what is seen.
	bool ShouldMove() const;

	static void Describe(Description<ScrollView> &d);

	void OnPress(bool pressed) override;
	void OnDragStart() override;
	void OnDrag(Vec2 delta) override;
	void OnDragEnd() override;
	// By the mouse's wheel.
	void Scroll(float steps);

protected:
	void Start() override;
	void LateUpdate() override;

private:
	ScrollDirection m_direction = ScrollDirection::Vertical;
	Ref<Slider> m_verticalBar;
	Ref<Slider> m_horizontalBar;
	Vec2 m_speed;
	std::optional<Vec2> m_springTarget;
	Callback<> m_springFinished;
	bool m_dragging = false;
};

// Brings one child of a scroll view to its middle, and settles on the nearest one after each drag.
//
// It stands on the object that holds the children. Switched off, it leaves drags alone.
class CenterOnChild : public Component {
public:
	// When the scroll view has come to rest there.
	Event<Ref<SceneObject>> Centered;

	void CenterOn(Ref<SceneObject> child);
	// On the child that is nearest to the middle.
	void Recenter();
	Ref<SceneObject> CenteredObject() const { return m_centered; }

	static void Describe(Description<CenterOnChild> &d);

protected:
	void OnEnable() override;
	void OnDisable() override;

private:
	Ref<SceneObject> m_centered;
};

} // namespace engine
