#include "engine/graphics/Texture.h"

#include <SDL_image.h>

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
	// Loads the decoders, which two threads must not do at once.
	static std::once_flag started;
	std::call_once(started, [] { IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); });

	Surface loaded = Own(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1));
	if (loaded->format->format != SDL_PIXELFORMAT_RGBA32)
		loaded = Own(SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_RGBA32, 0));

	Picture picture;
	picture.width = loaded->w;
	picture.height = loaded->h;
	picture.pixels.resize(size_t(loaded->w) * loaded->h * 4);
	for (int y = 0; y < loaded->h; y++)
		std::memcpy(&picture.pixels[size_t(y) * loaded->w * 4],
					static_cast<const uint8_t *>(loaded->pixels) + size_t(y) * loaded->pitch, size_t(loaded->w) * 4);
	if (!multiplied)
		for (size_t i = 0; i < picture.pixels.size(); i += 4)
			for (size_t channel = i; channel < i + 3; channel++)
				picture.pixels[channel] = uint8_t((picture.pixels[channel] * picture.pixels[i + 3] + 127) / 255);
	return picture;
}

std::string Picture::ToPng() const {
	Surface surface = Own(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t *>(pixels.data()), width, height, 32,
															 width * 4, SDL_PIXELFORMAT_RGBA32));
	// PNG packs less than this, whatever is in the picture.
	std::string png(size_t(width) * height * 5 + 65536, '\0');
	SDL_RWops *stream = SDL_RWFromMem(png.data(), int(png.size()));
	if (IMG_SavePNG_RW(surface.get(), stream, 0) != 0) {
		SDL_RWclose(stream);
		throw PictureError(std::string("the picture can't be packed: ") + SDL_GetError());
	}
	png.resize(size_t(SDL_RWtell(stream)));
	SDL_RWclose(stream);
	return png;
}

std::array<uint8_t, 4> Picture::At(int x, int y) const {
	std::array<uint8_t, 4> pixel{};
	if (x >= 0 && y >= 0 && x < width && y < height)
		std::memcpy(pixel.data(), &pixels[(size_t(y) * width + x) * 4], 4);
	return pixel;
}

} // namespace engine
