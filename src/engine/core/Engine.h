#pragma once

#include <string>

namespace engine {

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

// Starts, runs and ends everything below the game.
namespace Engine {

void Start(const EngineSettings &settings);
// Runs frames in real time until somebody quits or the window is closed.
void Run();
// One frame that lasts that long, for tests.
void Step(float seconds);
void Steps(int frames, float seconds = 1 / 60.0f);
// Ends Run after this frame; the quit callbacks come first.
void Quit();
bool IsQuitting();
// As if the system had sent the game to the background, or back.
void Pause(bool paused);
// Destroys every object and closes all that Start opened.
void Stop();

} // namespace Engine

} // namespace engine
