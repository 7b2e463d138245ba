#pragma once

namespace engine {

// How long the game sleeps between frames, so that as many come as are wanted, and the display misses none. A display
// that keeps the pace itself lets each frame wait until it is shown; others take it at once.
class FramePace {
public:
	// The rate at which the display shows each frame equally long, and as nearly as it can for the wanted time: 60
	// frames would stay on a display of 144 pictures a second for two and three of them in turn, and 72 stay for two.
	// The display's rate may be unknown, as 0.
	static double EvenRate(int wanted, int displayRate);

	// The sleep after a frame that has ended now, in seconds.
	double Rest(double now, double frameRate);

private:
	// When the next frame is due, and how long the last sleep was.
	double m_due = 0;
	double m_rest = 0;
};

} // namespace engine
