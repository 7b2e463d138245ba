#pragma once

#include "engine/core/EngineSettings.h"

namespace engine {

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
// Does what happens when the system sends the game to the background, or back. After a sleep of the machine the next
// frame does so by itself.
void Pause(bool paused);
// Destroys every object and closes all that Start opened.
void Stop();

} // namespace Engine

} // namespace engine
