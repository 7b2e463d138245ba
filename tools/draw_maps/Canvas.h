#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

struct SDL_Surface;

// Pixels that sprites are drawn onto; their colours are already multiplied by alpha.
struct Canvas {
	Canvas(int width, int height, uint32_t color = 0)
		: width(width), height(height), pixels(size_t(width) * height, color) {}

	int width, height;
	std::vector<uint32_t> pixels;

	void Put(int x, int y, uint32_t color);
	void Save(const std::filesystem::path &file);
};

// How dead land takes colour and light away.
struct Look {
	float saturation = 1, brightness = 1;
};

// The sprites of some atlases, by name.
class Sprites {
public:
	struct Sprite {
		const uint32_t *page;
		int pageWidth;
		int x, y, width, height;
		float pivotX, pivotY; // from the lower left corner
		float pixelsPerUnit;
	};

	Sprites() = default;
	Sprites(const Sprites &) = delete;
	~Sprites();

	void Read(const std::filesystem::path &table);
	const Sprite *Find(const std::string &name) const;

private:
	std::vector<SDL_Surface *> m_pages;
	std::map<std::string, Sprite> m_sprites;
};

// Draws a sprite so large and with its lower left corner there.
void DrawSprite(Canvas &canvas, const Sprites::Sprite &sprite, float left, float bottom, float scale, Look look = {});
