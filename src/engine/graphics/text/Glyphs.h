#pragma once

#include "engine/core/Vector.h"

#include <string_view>

namespace engine {

class Texture;

// The pictures of letters, kept in a few sizes. A worker makes them, for 200 new Chinese characters take longer than a
// frame; who needs one that isn't there gets another size for the moment, or none.
namespace Glyphs {

// The one font holds Latin and Chinese, drawn to go together.
constexpr const char *FONT = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

// Measures of the font, for letters of size 1. A line's middle is also that of capital letters and of Chinese ones.
constexpr float LINE_HEIGHT = 1.2f;
constexpr float BASELINE = 0.957f;
float Advance(char32_t character);

struct Glyph {
	const Texture *texture = nullptr;
	Rect part;
	// The letter's place around the pen, for letters of size 1.
	Rect place;
};
// The outline is the width of the line around the letter, in pixels of that size; 0 gives the letter itself.
Glyph Find(char32_t character, int pixelSize, int outline);
// Has a text's letters made: at once, or when there is nothing else to do.
void Prepare(std::string_view text, int pixelSize, int outline, bool atOnce);
// The size nearest to the wanted one among those that are kept.
int KeptSize(float pixels);

// Takes over what the worker has made. Called before each frame.
void Collect();
// Whether something that was looked for since then was not there in its own size.
bool AreMissing();
// Waits for what was looked for, or until the time is over; says how long.
double Wait(double seconds);
// Forgets all pictures, and ends the worker.
void Close();

} // namespace Glyphs

} // namespace engine
