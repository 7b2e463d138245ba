/*
 * Turns a file's bytes into pixels, halves them for smaller levels, packs them as PNG and reads
 * single ones. All of it shares one layout: rows without gaps, four bytes a pixel, so that pixel
 * (x, y) begins at byte (y * width + x) * 4. SDL's surfaces live only within a call, and their
 * owner frees them even when something throws.
 */
#include "engine/graphics/Texture.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstring>
#include <mutex>

namespace engine {

namespace {

using Surface = std::unique_ptr<SDL_Surface, void (*)(SDL_Surface *)>;

Surface Own(SDL_Surface *surface) {
	if (!surface)
		throw PictureError(std::string("no picture: ") + SDL_GetError());
	return {surface, SDL_FreeSurface};
}

} // namespace

Picture Picture::Decode(std::string_view bytes, bool multiplied) {
	// Loads the decoders, which two threads must not do at once. The usual format stays, so that no thread makes it
	// anew.
	static std::once_flag started;
	std::call_once(started, [] {
		IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
		SDL_AllocFormat(SDL_PIXELFORMAT_RGBA32);
	});

	Surface loaded = Own(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1));
	// Files may also hold palettes or no alpha, while the steps below count on four bytes in this
	// order.
	if (loaded->format->format != SDL_PIXELFORMAT_RGBA32)
		loaded = Own(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));

	Picture picture;
	picture.width = loaded->w;
	picture.height = loaded->h;
	picture.pixels.resize(size_t(loaded->w) * loaded->h * 4);
	// Goes row by row, because a surface may pad its rows, which makes its pitch larger than width
	// * 4.
	for (int y = 0; y < loaded->h; y++)
		std::memcpy(&picture.pixels[size_t(y) * loaded->w * 4],
					static_cast<const uint8_t *>(loaded->pixels) + size_t(y) * loaded->pitch, size_t(loaded->w) * 4);
	// Adding 127 rounds to the nearest: 200 at alpha 128 gives (25600 + 127) / 255 = 100.
	if (!multiplied)
		for (size_t i = 0; i < picture.pixels.size(); i += 4)
			for (size_t channel = i; channel < i + 3; channel++)
				picture.pixels[channel] = uint8_t((picture.pixels[channel] * picture.pixels[i + 3] + 127) / 255);
	return picture;
}

// Averages blocks of 2 x 2 pixels. An odd size above 1 loses its last row or column, so 5 x 3
// becomes 2 x 1.
Picture Picture::Halved() const {
	Picture half;
	half.width = std::max(width / 2, 1);
	half.height = std::max(height / 2, 1);
	half.pixels.resize(size_t(half.width) * half.height * 4);
	// A single row or column counts twice.
	size_t right = width > 1 ? 4 : 0, down = height > 1 ? size_t(width) * 4 : 0;
	for (int y = 0; y < half.height; y++) {
		const uint8_t *from = &pixels[size_t(y) * 2 * width * 4];
		uint8_t *to = &half.pixels[size_t(y) * half.width * 4];
		for (int x = 0; x < half.width; x++, from += 4, to += 4) {
			for (int channel = 0; channel < 4; channel++)
				to[channel] = uint8_t(
					(from[channel] + from[right + channel] + from[down + channel] + from[down + right + channel] + 2) /
					4);
			// Together with the loop's own step, this passes both pixels of the block.
			from += right;
		}
	}
	return half;
}

std::string Picture::ToPng() const {
	Surface surface = Own(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t *>(pixels.data()), width, height, 32,
															 width * 4, SDL_PIXELFORMAT_RGBA32));
	// PNG packs less than this, whatever is in the picture.
	std::string png(size_t(width) * height * 5 + 65536, '\0');
	SDL_RWops *stream = SDL_RWFromMem(png.data(), int(png.size()));
	// The 0 leaves the stream open, since its position then tells how many bytes were written.
	if (IMG_SavePNG_RW(surface.get(), stream, 0) != 0) {
		SDL_RWclose(stream);
		throw PictureError(std::string("the picture can't be packed: ") + SDL_GetError());
	}
	png.resize(size_t(SDL_RWtell(stream)));
	SDL_RWclose(stream);
	return png;
}

// Outside the picture this gives four zeros, a transparent pixel.
std::array<uint8_t, 4> Picture::At(int x, int y) const {
	std::array<uint8_t, 4> pixel{};
	if (x >= 0 && y >= 0 && x < width && y < height)
		std::memcpy(pixel.data(), &pixels[(size_t(y) * width + x) * 4], 4);
	return pixel;
}

} // namespace engine
