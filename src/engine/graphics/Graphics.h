#pragma once

#include "engine/graphics/Texture.h"

#include <string_view>

namespace engine {

struct EngineSettings;

// The window and what is drawn in it. Started, run and stopped by the engine.
namespace Graphics {

void Start(const EngineSettings &settings);
void Stop();
// False when the engine runs without a picture.
bool IsOpen();
// Hands what the system sent since the last frame on: touches and keys to the input, the wish to quit to the engine.
void TakeEvents();
// Whether the window is minimised, or the game in the background. That is its pause; losing the focus is none.
bool IsAway();
// How many pictures a second the display shows on which the window lies. 0 when that is unknown.
int DisplayRate();
// Draws all cameras and shows the result.
void Draw();
// Does one piece of what would hold up a later frame; every shown frame ends with it. False when all shaders are made.
bool PrepareNext();

// What is to be seen right now, drawn anew and with every letter in place.
Picture Capture();
// Saves that picture as a PNG file.
void SavePicture(std::string_view path);

// What the last frame has cost.
struct Counts {
	int drawCalls = 0;
	int quads = 0;
	// Processor time, without what the driver took.
	double seconds = 0;
};
Counts LastFrame();

} // namespace Graphics

} // namespace engine
