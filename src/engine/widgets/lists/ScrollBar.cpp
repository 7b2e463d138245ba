/*
 * Turns a place and a seen share into the thumb's rectangle, and drags of the thumb back into a
 * place. Both go through Show, but only OnDrag fires Moved, so an owner that calls Show hears no
 * echo.
 */
#include "engine/widgets/lists/ScrollBar.h"

#include "engine/core/Description.h"

namespace engine {

void ScrollBar::Show(float place, float seen) {
	m_place = std::clamp(place, 0.0f, 1.0f);
	m_seen = std::clamp(seen, 0.0f, 1.0f);
	Widget *track = Get<Widget>().Get();
	if (!track || !m_thumb)
		return;
	track->SetAlpha(m_seen < 1 ? 1 : 0);
	Rect rect = track->LocalRect();
	// The thumb is as wide as the track, and never too short to be seen.
	if (IsVertical(*track)) {
		// On a track of 20 by 200, a quarter seen gives a thumb of 50, a tenth gives the least
		// size, 40.
		float size = std::max(m_seen * rect.height, std::min(2 * rect.width, rect.height));
		float top = rect.y + rect.height - m_place * (rect.height - size);
		m_thumb->SetRect(rect.x, top - size, rect.width, size);
	} else {
		float size = std::max(m_seen * rect.width, std::min(2 * rect.height, rect.width));
		m_thumb->SetRect(rect.x + m_place * (rect.width - size), rect.y, size, rect.height);
	}
}

void ScrollBar::OnDrag(Vec2 delta) {
	Widget *track = Get<Widget>().Get();
	if (!track || !m_thumb || m_seen >= 1)
		return;
	// Divided by the thumb's free way: 75 down where 150 are free adds 0.5. The 1 prevents a
	// division by zero.
	float way = IsVertical(*track) ? -delta.y / std::max(1.0f, track->Height() - m_thumb->Height())
								   : delta.x / std::max(1.0f, track->Width() - m_thumb->Width());
	Show(m_place + way, m_seen);
	Moved.Fire(m_place);
}

bool ScrollBar::OnWheel(float notches) {
	Turned.Fire(notches);
	return m_seen < 1;
}

void ScrollBar::Describe(Description<ScrollBar> &d) {
	d.Field("thumb", &ScrollBar::m_thumb);
}

REGISTER_COMPONENT(ScrollBar)

} // namespace engine
