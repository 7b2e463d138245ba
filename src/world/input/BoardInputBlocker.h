#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

class DrawnObject;

// While its object is shown, the finger reaches nothing on the board but one thing. The interface and the view stay
// free, so the player can always find that thing, or leave.
class BoardInputBlocker : public engine::Component {
public:
	// The one that blocks now, or none.
	static engine::Ref<BoardInputBlocker> Active() { return s_active; }

	// The excepted thing if it lies at this point of the world, also behind a neighbour.
	engine::Ref<DrawnObject> ObjectAt(engine::Vec2 point) const;

	static void Describe(engine::Description<BoardInputBlocker> &d);

private:
	void OnEnable() override { s_active = this; }
	void OnDisable() override;

	static inline engine::Ref<BoardInputBlocker> s_active;

	engine::Ref<DrawnObject> m_except;
};
