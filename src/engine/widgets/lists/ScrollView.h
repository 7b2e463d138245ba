#pragma once

#include "engine/core/Callback.h"
#include "engine/text/EnumNames.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchListener.h"

#include <optional>

namespace engine {

class ScrollBar;

enum class ScrollDirection { Vertical, Horizontal, Both };
ENUM_NAMES(ScrollDirection, Vertical, Horizontal, Both)

// Lets the player drag what lies below a clipping panel, on the panel's object. It glides on when the finger has left,
// and springs back at the ends.
//
// It moves the panel's object, and the panel's window the other way: children keep their places in it.
class ScrollView : public Component, public TouchListener {
public:
	Event<> DragStarted;
	Event<> DragEnded;

	// 0 is the start (left, top), 1 the end.
	void SetDragAmount(float x, float y, bool updateScrollBars = true);
	Vec2 DragAmount() const;
	// Goes back to the start, at rest.
	void ResetPosition() { SetDragAmount(0, 0); }
	// The part of a way after which the content still fills its window, if it can.
	Vec2 WithoutGaps(Vec2 way) const;
	// Moves the content at once and without a limit.
	void MoveBy(Vec2 way);
	// Glides until the panel's object is there, in its parent.
	void SpringTo(Vec2 place, Callback<> arrived = nullptr);
	// Ends all motion.
	void Halt();
	// Brings the content back between the ends, as after some of it has gone.
	void RestrictWithinBounds(bool instant);

	Ref<Panel> Panel_() const { return Get<Panel>(); }
	// The box around all widgets below, as seen from the panel's object.
	Rect ContentBounds() const;
	// Whether the content is larger than what is seen of it.
	bool ShouldMove() const;
	bool IsDragging() const { return m_dragging; }

	static void Describe(Description<ScrollView> &d);

protected:
	void Start() override;
	void LateUpdate() override;
	bool OnTouch() override;
	bool WantsDrag(Vec2 way) const override;
	void OnDragStart() override;
	void OnDrag(Vec2 delta) override;
	void OnDragEnd() override;
	bool OnWheel(float notches) override;

private:
	bool Moves(ScrollDirection direction) const {
		return m_direction == direction || m_direction == ScrollDirection::Both;
	}
	// The way to the nearest place at which no end of the content lies inside the window.
	Vec2 WayBack() const;
	void FollowWindow();
	void ShowBars();

	ScrollDirection m_direction = ScrollDirection::Vertical;
	Ref<ScrollBar> m_verticalBar;
	Ref<ScrollBar> m_horizontalBar;
	bool m_dragging = false;
	bool m_restricting = false;
	bool m_resetting = false;
	// How far the finger has dragged in this frame.
	Vec2 m_dragged;
	// The speed in units a second.
	Vec2 m_speed;
	// Until then a press reaches nothing in it.
	double m_pressableFrom = 0;
	std::optional<Vec2> m_target;
	Callback<> m_arrived;
	uint32_t m_shownVersion = 0;
	Vec2 m_shownAmount;
	Vec2 m_windowSize;
};

} // namespace engine
