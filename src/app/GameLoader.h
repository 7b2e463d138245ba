#pragma once

// The loading screen.
class GameLoader {
public:
	// Which of the two layouts fits the screen.
	static bool UseAspect16x9();
	static bool UseAspect4x3() { return !UseAspect16x9(); }
};
