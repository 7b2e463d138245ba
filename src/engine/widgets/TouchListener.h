#pragma once

#include "engine/core/Vector.h"

namespace engine {

// What a component hears of the fingers and the mouse on its object. Components that are switched off hear nothing, but
// their object still takes the touch.
class TouchListener {
public:
	// A finger comes down on it or on something below it. Answers whether the finger stops something that moves; then
	// it presses nothing.
	virtual bool OnTouch() { return false; }
	// A finger presses it. It no longer does once it has gone up or slid off.
	virtual void OnPress(bool pressed) {}
	// Pressed and released on it, without a drag of anything in between.
	virtual void OnClick() {}
	// The second click within a third of a second; it was told as a click too.
	virtual void OnDoubleClick() {}
	// Held for half a second. Answers whether it did something; then no click follows.
	virtual bool OnLongPress() { return false; }
	// The mouse is over it. Fingers don't hover.
	virtual void OnHover(bool over) {}

	// A finger that came down on it, or on something below it, moves off that way. The nearest one that wants it gets
	// the drag, and what was pressed hears no click. Deltas are in the units of the object's parent.
	virtual bool WantsDrag(Vec2 way) const { return false; }
	virtual void OnDragStart() {}
	virtual void OnDrag(Vec2 delta) {}
	virtual void OnDragEnd() {}
	// The mouse's wheel over it or over something below it. Answers whether it took it.
	virtual bool OnWheel(float notches) { return false; }

protected:
	~TouchListener() = default;
};

} // namespace engine
