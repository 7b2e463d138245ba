/*
 * Reads atlas pages and blends their sprites onto a block of pixels that ends up as a PNG. Colours
 * are packed with red in the lowest byte and alpha in the highest; Split takes them apart into
 * floats for arithmetic and Join packs them again. DrawSprite averages the texels under a canvas
 * pixel and passes the result to Canvas::Put, which lays it over what is there. A Sprite points
 * into a surface that Sprites frees, so it must not outlive the Sprites it came from.
 */
#include "Canvas.h"

#include "Png.h"

#include <SDL_image.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <iomanip>
#include <sstream>
#include <stdexcept>

namespace fs = std::filesystem;

namespace {

std::array<float, 4> Split(uint32_t color) {
	return {float(color & 255), float(color >> 8 & 255), float(color >> 16 & 255), float(color >> 24)};
}

// Rounding and clamping keep a channel from spilling into its neighbour: 255.4 and 300 both become
// 255.
uint32_t Join(const std::array<float, 4> &parts) {
	uint32_t color = 0;
	for (int i = 0; i < 4; ++i)
		color |= uint32_t(std::clamp(std::lround(parts[i]), 0l, 255l)) << 8 * i;
	return color;
}

} // namespace

void Canvas::Put(int x, int y, uint32_t color) {
	if (x < 0 || y < 0 || x >= width || y >= height)
		return;
	uint32_t &pixel = pixels[size_t(y) * width + x];
	std::array<float, 4> below = Split(pixel), above = Split(color);
	// Alpha comes last in the loop, so the three colours are still blended with the old alpha.
	// Alpha 128 over an opaque pixel gives 128 + 255 * (1 - 128 / 255) = 255.
	for (int i = 0; i < 4; ++i)
		above[i] += below[i] * (1 - above[3] / 255);
	pixel = Join(above);
}

// Divides the colours by alpha in place, as PNG wants them. Afterwards the pixels no longer suit
// Put or a second Save; whoever needs both saves a copy first.
void Canvas::Save(const fs::path &file) {
	for (uint32_t &pixel : pixels) {
		if (pixel >> 24 == 0 || pixel >> 24 == 255)
			continue;
		std::array<float, 4> parts = Split(pixel);
		for (int i = 0; i < 3 && parts[3] > 0; ++i)
			parts[i] *= 255 / parts[3];
		pixel = Join(parts);
	}
	WritePng(file, width, height, pixels);
}

Sprites::~Sprites() {
	for (SDL_Surface *page : m_pages)
		SDL_FreeSurface(page);
}

void Sprites::Read(const fs::path &table) {
	std::ifstream in(table);
	if (!in)
		throw std::runtime_error("cannot read " + table.string());
	SDL_Surface *page = nullptr;
	for (std::string line; std::getline(in, line);) {
		std::istringstream words(line);
		std::string what, name;
		words >> what >> std::quoted(name);
		if (what == "page") {
			// The page is stored before it is checked, so the destructor frees it even when the
			// check throws. Rows must have no padding, because DrawSprite steps through them by
			// page width alone.
			page = IMG_Load((table.parent_path() / name).c_str());
			m_pages.push_back(page);
			if (!page || page->format->format != SDL_PIXELFORMAT_RGBA32 || page->pitch != page->w * 4)
				throw std::runtime_error("cannot read " + name);
		} else if (what == "sprite") {
			Sprite sprite;
			sprite.page = static_cast<const uint32_t *>(page->pixels);
			sprite.pageWidth = page->w;
			words >> sprite.x >> sprite.y >> sprite.width >> sprite.height >> sprite.pivotX >> sprite.pivotY >>
				sprite.pixelsPerUnit;
			m_sprites[name] = sprite;
		}
	}
}

const Sprites::Sprite *Sprites::Find(const std::string &name) const {
	auto found = m_sprites.find(name);
	return found == m_sprites.end() ? nullptr : &found->second;
}

void DrawSprite(Canvas &canvas, const Sprites::Sprite &sprite, float left, float bottom, float scale, Look look) {
	float top = bottom - sprite.height * scale;
	for (int y = int(std::floor(top)); y < bottom; ++y) {
		for (int x = int(std::floor(left)); x < left + sprite.width * scale; ++x) {
			// The mean of all that falls onto this pixel.
			int fromX = int((x - left) / scale), toX = std::max(fromX + 1, int((x + 1 - left) / scale));
			// At scale 0.5 a canvas pixel takes two texels each way, and when a sprite is enlarged
			// the max still leaves it one.
			int fromY = int((y - top) / scale), toY = std::max(fromY + 1, int((y + 1 - top) / scale));
			std::array<float, 4> sum{};
			for (int v = std::max(0, fromY); v < std::min(toY, sprite.height); ++v) {
				for (int u = std::max(0, fromX); u < std::min(toX, sprite.width); ++u) {
					std::array<float, 4> parts =
						Split(sprite.page[size_t(sprite.y + v) * sprite.pageWidth + sprite.x + u]);
					for (int i = 0; i < 4; ++i)
						sum[i] += parts[i];
				}
			}
			// The divisor is the whole box, including texels beyond the sprite, which count as
			// transparent. So the rim fades out.
			for (float &part : sum)
				part /= float((toX - fromX) * (toY - fromY));
			float gray = 0.3f * sum[0] + 0.59f * sum[1] + 0.11f * sum[2];
			for (int i = 0; i < 3; ++i)
				sum[i] = (gray + (sum[i] - gray) * look.saturation) * look.brightness;
			canvas.Put(x, y, Join(sum));
		}
	}
}
