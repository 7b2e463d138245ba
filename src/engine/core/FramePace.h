#pragma once

namespace engine {

// How long the game sleeps between frames, so that as many come as are wanted, and the display misses none. A display
// that keeps the pace itself lets each frame wait until it is shown; others take it at once.
class FramePace {
public:
	// The sleep after a frame that has ended now, in seconds.
	double Rest(double now, int frameRate);

private:
	double m_due = 0;
	double m_rest = 0;
};

} // namespace engine
