#pragma once

#include <string>

namespace engine {

// What the engine starts with.
struct EngineSettings {
	std::string title = "Wyrmhold";
	// The folder with the built game data.
	std::string dataFolder;
	// A sprite that is seen first: it is read while the window opens.
	std::string firstPicture;
	int width = 1280;
	int height = 720;
	// Without a picture nothing is drawn at all; the rest runs as usual.
	bool picture = true;
	// Without a window the picture is drawn all the same, for tests to look at.
	bool window = true;
	// Otherwise only what is captured is drawn: quicker, for a long road with few pictures.
	bool everyFrame = true;
	bool sound = true;
};

} // namespace engine
