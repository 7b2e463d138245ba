#include "engine/core/FramePace.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

double FramePace::EvenRate(int wanted, int displayRate) {
	// A slower display keeps the pace alone.
	if (displayRate <= wanted)
		return wanted;
	// Of two times that are equally near, the shorter one.
	double picturesOfFrame = std::ceil(double(displayRate) / wanted - 0.5);
	return displayRate / picturesOfFrame;
}

double FramePace::Rest(double now, double frameRate) {
	double step = 1 / std::max(1.0, frameRate);
	double little = step / 10;
	// Each sleep lasts a little too long, which must not add up. What a long frame or a pause has missed is gone.
	m_due = std::max(m_due + step, now - step);
	// A display may be a little faster than the game. Then it keeps the pace alone.
	if (m_due < now + little) {
		m_due = std::min(m_due, now);
		m_rest = 0;
		return 0;
	}
	double rest = m_due - now;
	// A frame that ends just as the display takes its next picture is in time for it only now and then. The next ones
	// come earlier.
	if (std::abs(rest - std::exchange(m_rest, rest)) > little * 2)
		m_due -= little;
	return m_due - now;
}

} // namespace engine
