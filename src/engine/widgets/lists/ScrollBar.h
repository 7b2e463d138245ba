#pragma once

#include "engine/core/Callback.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Shows which part of a long content is seen: a thumb on its object's widget, as large as that part. It can be dragged,
// and goes away where there is nothing to scroll.
class ScrollBar : public Component, public TouchListener {
public:
	// The player moved it, to a place from 0 to 1.
	Event<float> Moved;
	// The wheel was turned over it, by that many notches.
	Event<float> Turned;

	// Where the content stands, and how much of it is seen, both from 0 to 1.
	void Show(float place, float seen);

	static void Describe(Description<ScrollBar> &d);

protected:
	bool WantsDrag(Vec2 way) const override { return true; }
	void OnDrag(Vec2 delta) override;
	bool OnWheel(float notches) override;

private:
	bool IsVertical(const Widget &track) const { return track.Height() >= track.Width(); }

	Ref<Widget> m_thumb;
	float m_place = 0;
	float m_seen = 1;
};

} // namespace engine
