// Draws maps for people: the tiles that the Tiled editor shows, and the boards as they will stand in the game.
//
//   draw_maps tiles DATA FONT MAPS        the pictures of the three tilesets, for the maps in DATA and those in MAPS
//   draw_maps boards DATA OUT             a picture of each map
//
// DATA is the folder that the game reads.

#include "Canvas.h"

#include <SDL_ttf.h>
#include <pugixml.hpp>

#include <algorithm>
#include <cmath>
#include <iostream>

namespace fs = std::filesystem;

namespace {

// What edges the grounds whose names begin alike. The last row takes all others.
struct Edges {
	// The ground is a prefix to match, the tufts are a name that still lacks its side, such as
	// "_Up", and the wall is a whole name.
	std::string ground, tufts, wall;
};

// The first matching row wins. The empty prefix matches any name, so the search finds a row and
// its result can be dereferenced; that row has to stay last.
const Edges &EdgesOf(const std::string &ground) {
	static const Edges EDGES[] = {
		{"Cell_Sand", "Tuft_Sand", "CellSide_BrownRock"},         {"Cell_Rock", "Tuft_Rock", "CellSide_GreyRock"},
		{"Cell_Moonsand", "Tuft_Moonsand", "CellSide_NightRock"}, {"Cell_Moonpath", "Tuft_Moss", "CellSide_NightRock"},
		{"Cell_Moss", "Tuft_Moss", "CellSide_NightRock"},         {"", "Tuft_Grass", "CellSide_BrownRock"},
	};
	return *std::ranges::find_if(EDGES, [&](const Edges &edges) { return ground.starts_with(edges.ground); });
}

constexpr int TileSize = 64;
// Where the numbers of the Fog and Objects tilesets begin in a map. Subtracting them gives the
// tile's id within its set, as subtracting 1 does for Land. They must agree with the maps, since
// the start of a tileset is not read from there.
constexpr int Fog = 257, Objects = 385;

// A kind's picture is named like the kind, without what only the code needs.
const Sprites::Sprite *PictureOf(const Sprites &sprites, std::string name) {
	if (name == "LEVEL_EGG")
		name = "Dragon_Crimson_0";
	// The ending goes before the beginning is swapped, so a name can have both: "Cell_Sand_Root"
	// becomes "Ground_Sand". A name without a picture gives null, which the callers test for.
	if (name.ends_with("_Root"))
		name.resize(name.size() - 5);
	if (name.starts_with("Cell_"))
		name = "Ground_" + name.substr(5);
	return sprites.Find(name);
}

struct Tiles {
	int columns, rows;
	std::map<int, std::string> prefabs, others; // what a tile stands for
};

// Sorts the tiles of a set by the first property of each; further properties are ignored. The ids
// count from 0 within the set, unlike the numbers in a map.
Tiles ReadTileset(const fs::path &file) {
	pugi::xml_document document;
	if (!document.load_file(file.c_str()))
		throw std::runtime_error("cannot read " + file.string());
	pugi::xml_node tileset = document.child("tileset");
	Tiles tiles{tileset.attribute("columns").as_int(), 0, {}, {}};
	tiles.rows = tileset.attribute("tilecount").as_int() / tiles.columns;
	for (pugi::xml_node tile : tileset.children("tile")) {
		pugi::xml_node property = tile.child("properties").child("property");
		// For these three properties the value says what the tile is. For others, such as
		// IsFiller, the name of the property says it.
		std::string name = property.attribute("name").value(), value = property.attribute("value").value();
		(name == "prefab" ? tiles.prefabs : tiles.others)[tile.attribute("id").as_int()] =
			name == "prefab" || name == "Fog" || name == "KeyObject" ? value : name;
	}
	return tiles;
}

// Paints the picture of a whole tileset, with each tile where its id puts it. It keeps a reference
// to the sprites, so they must live longer than the painter.
class TilePainter {
public:
	TilePainter(const Sprites &sprites, const char *font) : m_sprites(sprites) {
		TTF_Init();
		m_font = TTF_OpenFont(font, 30);
		if (!m_font)
			throw std::runtime_error(std::string("cannot read ") + font);
	}
	~TilePainter() {
		// The font has to be closed while the font library is still running.
		TTF_CloseFont(m_font);
		TTF_Quit();
	}

	Canvas Paint(const Tiles &tiles, bool land) {
		Canvas canvas(tiles.columns * TileSize, tiles.rows * TileSize);
		// The upper left corner of a tile: with 16 columns, id 18 is in column 2 of row 1, at
		// (128, 64).
		auto at = [&](int id) { return std::pair{id % tiles.columns * TileSize, id / tiles.columns * TileSize}; };
		for (const auto &[id, name] : tiles.prefabs) {
			auto [x, y] = at(id);
			const Sprites::Sprite *picture = PictureOf(m_sprites, name);
			if (!picture) {
				// Without a picture the tile still shows the first four letters of its name, so
				// that it can be told apart in the editor.
				Write(canvas, x, y, name.substr(0, 4), 0xff6060a0);
			} else if (land) {
				// Squares of the editor are straight, so only the middle of the ground is taken.
				Sprites::Sprite middle = *picture;
				// This changes a copy of the sprite's rectangle, not the atlas. A picture 96 wide
				// loses 16 on either side.
				middle.width = middle.height = 64;
				middle.x += (picture->width - 64) / 2;
				middle.y += (picture->height - 64) / 2;
				DrawSprite(canvas, middle, float(x), float(y + TileSize), 1);
			} else {
				// The longer side is fitted to 60 pixels, which leaves a rim of 2. A picture of
				// 120 by 60 gets scale 0.5 and is drawn 60 by 30, its bottom edge 47 pixels below
				// the top of the tile.
				float scale = float(TileSize - 4) / std::max(picture->width, picture->height);
				DrawSprite(canvas, *picture, x + (TileSize - picture->width * scale) / 2,
						   y + (TileSize + picture->height * scale) / 2, scale);
			}
		}
		for (const auto &[id, name] : tiles.others) {
			auto [x, y] = at(id);
			// What is neither a filler nor the start of the camera is painted as fog, so a new
			// sort of tile without a prefab needs a case here.
			bool fog = name != "IsFiller" && name != "cameraStart";
			if (fog)
				Fill(canvas, x, y, 0x90905068);
			// The label is what follows the first underscore. Without one, find gives npos, adding
			// 1 wraps it to 0, and the whole name is written.
			Write(canvas, x, y, fog ? name.substr(name.find('_') + 1) : name == "IsFiller" ? "↙" : "◎", 0xffffffff);
		}
		if (land) {
			// The ten levels of dead land, darker and darker.
			for (int level = 1; level <= 10; ++level) {
				// The levels are the ids 16 to 25. A map counts Land from 1, so there they are 17
				// to 26, which is why PaintBoard subtracts 16 to get the level.
				auto [x, y] = at(15 + level);
				// Alpha grows from 82 at level 1 to 190 at level 10. The colour parts stay below
				// it, as they must in a colour already multiplied by alpha.
				Fill(canvas, x, y, uint32_t(70 + level * 12) << 24 | 0x201818);
				Write(canvas, x, y, std::to_string(level), 0xffffffff);
			}
		}
		return canvas;
	}

private:
	void Fill(Canvas &canvas, int left, int top, uint32_t color) {
		for (int y = 0; y < TileSize; ++y) {
			for (int x = 0; x < TileSize; ++x)
				canvas.Put(left + x, top + y, color);
		}
	}
	// Writes text centred on a tile, in the colour given but without regard to that colour's
	// alpha. Text that cannot be rendered leaves the tile as it is.
	void Write(Canvas &canvas, int left, int top, const std::string &text, uint32_t color) {
		SDL_Surface *drawn = TTF_RenderUTF8_Blended(m_font, text.c_str(), {255, 255, 255, 255});
		if (!drawn)
			return;
		for (int y = 0; y < drawn->h; ++y) {
			for (int x = 0; x < drawn->w; ++x) {
				// The pitch is in bytes, so the row is found through a char pointer before pixels
				// are counted. Just the alpha of the white text is used, as the coverage of the
				// pixel.
				uint32_t alpha = ((const uint32_t *)((const char *)drawn->pixels + size_t(y) * drawn->pitch))[x] >> 24;
				uint32_t shade = alpha << 24;
				// The colour is multiplied by the coverage, as Put expects: a part of 96 at alpha
				// 128 becomes 48.
				for (int i = 0; i < 3; ++i)
					shade |= (color >> 8 * i & 255) * alpha / 255 << 8 * i;
				int atX = left + (TileSize - drawn->w) / 2 + x, atY = top + (TileSize - drawn->h) / 2 + y;
				// The shadow falls two pixels to the right and down, on a pixel that the loops
				// reach later. So the letters are painted over their shadow and not the other way
				// round.
				canvas.Put(atX + 2, atY + 2, alpha / 2 << 24);
				canvas.Put(atX, atY, shade);
			}
		}
		SDL_FreeSurface(drawn);
	}

	const Sprites &m_sprites;
	TTF_Font *m_font;
};

// The maps that people paint take their kinds from a picture for each.
void SaveEachTile(const Canvas &all, const Tiles &tiles, const fs::path &folder) {
	// The folder is emptied first, so that no picture stays behind for a kind that is gone.
	// Nothing else should be kept in it.
	fs::remove_all(folder);
	fs::create_directories(folder);
	for (const auto *names : {&tiles.prefabs, &tiles.others}) {
		for (const auto &[id, name] : *names) {
			Canvas one(TileSize, TileSize);
			// The index of the tile's first pixel. With 16 columns the picture is 1024 wide, and
			// id 18 begins at (1 * 1024 + 2) * 64 = 65664, which is row 64, column 128.
			size_t corner = (size_t(id / tiles.columns) * all.width + id % tiles.columns) * TileSize;
			for (int y = 0; y < TileSize; ++y)
				std::copy_n(&all.pixels[corner + size_t(y) * all.width], TileSize, &one.pixels[size_t(y) * TileSize]);
			one.Save(folder / (name + ".png"));
		}
	}
}

struct Square {
	// Tile numbers as the map has them, counted across all its tilesets; 0 means that the layer
	// has nothing here.
	int ground, death, entity, fog;
};

// The board is skewed: a step to the right goes up a little, a step up goes to the left.
std::pair<float, float> ToWorld(float x, float y) {
	// World y grows upwards. One step to the right is (1.20, 0.26) and one step up is (-0.50,
	// 0.61).
	return {1.20210695f * x - 0.499749988f * y, 0.261094004f * x + 0.607450008f * y};
}

// Reads the layers of a map into squares, measures the land to size the canvas, then draws in
// three passes. The tilesets turn the numbers of the tiles into names of pictures.
Canvas PaintBoard(const fs::path &file, const Sprites &sprites, const Tiles &land, const Tiles &kinds) {
	constexpr float PixelsPerUnit = 60;
	constexpr float Margin = 1.3f;
	pugi::xml_document document;
	if (!document.load_file(file.c_str()))
		throw std::runtime_error("cannot read " + file.string());
	pugi::xml_node map = document.child("map");
	int width = map.attribute("width").as_int(), height = map.attribute("height").as_int();
	std::vector<Square> squares(size_t(width) * height);
	for (pugi::xml_node layer : map.children("layer")) {
		std::string name = layer.attribute("name").value();
		// Picks the field that this layer fills. Layers of other names give null and are passed
		// over.
		int Square::*part = name == "Ground"     ? &Square::ground
							: name == "Death"    ? &Square::death
							: name == "Entities" ? &Square::entity
							: name == "Fog"      ? &Square::fog
												 : nullptr;
		size_t i = 0;
		for (pugi::xml_node tile : layer.child("data").children("tile")) {
			if (part)
				squares[i++].*part = tile.attribute("gid").as_int();
		}
	}
	// The file lists rows from the top, while y counts from the bottom: in a map 10 high, y 0 is
	// the last row, 9. Off the map it gives null, so neighbours can be asked for without checking
	// first.
	auto at = [&](int x, int y) -> const Square * {
		return x < 0 || y < 0 || x >= width || y >= height ? nullptr : &squares[size_t(height - 1 - y) * width + x];
	};
	// Squares under fog or off the map do not count as built, so the land gets its edges along
	// them too.
	auto built = [&](int x, int y) { return at(x, y) && at(x, y)->ground && !at(x, y)->fog; };

	// The bounds take in ground under fog as well, since the fog is drawn there. The margin leaves
	// room for pictures that reach beyond their square.
	float left = 1e9f, right = -1e9f, low = 1e9f, high = -1e9f;
	for (int y = 0; y < height; ++y) {
		for (int x = 0; x < width; ++x) {
			if (!at(x, y)->ground)
				continue;
			auto [worldX, worldY] = ToWorld(x + 0.5f, y + 0.5f);
			left = std::min(left, worldX - Margin), right = std::max(right, worldX + Margin);
			low = std::min(low, worldY - Margin), high = std::max(high, worldY + Margin);
		}
	}
	Canvas canvas(int((right - left) * PixelsPerUnit), int((high - low) * PixelsPerUnit), 0xffe6c07a);
	// Places a picture so that its pivot falls on the given point of the board. World y grows
	// upwards and canvas y downwards, hence the subtraction from the upper bound. The pivot is
	// measured from the lower left corner, so the bottom edge lies pivotY * scale below the point.
	auto draw = [&](const std::string &name, float x, float y, Look look = {}) {
		const Sprites::Sprite *sprite = PictureOf(sprites, name);
		if (!sprite)
			return;
		auto [worldX, worldY] = ToWorld(x, y);
		float scale = PixelsPerUnit / sprite->pixelsPerUnit;
		DrawSprite(canvas, *sprite, (worldX - left) * PixelsPerUnit - sprite->pivotX * scale,
				   (high - worldY) * PixelsPerUnit + sprite->pivotY * scale, scale, look);
	};
	// Level 1 gives saturation 0.555 and brightness 0.951, level 10 gives 0.15 and 0.6. Any other
	// number, an empty 0 included, leaves the colours alone.
	auto lookAt = [&](int x, int y) {
		int level = at(x, y)->death - 16;
		return level < 1 || level > 10 ? Look{} : Look{0.6f - 0.045f * level, 0.99f - 0.039f * level};
	};
	// From the back to the front: the ground with its edges first, then what stands on it.
	for (int pass = 0; pass < 3; ++pass) {
		// Larger x and larger y both lie higher in the world and so further back. Counting down
		// lets nearer pictures cover those behind them.
		for (int y = height - 1; y >= 0; --y) {
			for (int x = width - 1; x >= 0; --x) {
				const Square &square = *at(x, y);
				float middleX = x + 0.5f, middleY = y + 0.5f;
				// The wall shows on the left and lower sides, so a square with both of those
				// neighbours built needs none. A ground number that the Land tileset has no prefab
				// for makes at() throw.
				if (pass == 0 && built(x, y) && (!built(x - 1, y) || !built(x, y - 1)))
					draw(EdgesOf(land.prefabs.at(square.ground - 1)).wall, middleX, middleY, lookAt(x, y));
				if (pass == 1 && built(x, y)) {
					std::string ground = land.prefabs.at(square.ground - 1);
					draw(ground, middleX, middleY, lookAt(x, y));
					const std::tuple<int, int, const char *> sides[] = {
						{0, 1, "_Up"}, {1, 0, "_Right"}, {0, -1, "_Down"}, {-1, 0, "_Left"}};
					for (auto [stepX, stepY, side] : sides) {
						if (!built(x + stepX, y + stepY))
							draw(EdgesOf(ground).tufts + side, middleX, middleY, lookAt(x, y));
					}
				}
				// Fog tiles 24 to 26 are gold and the others purple. Fog needs no ground beneath
				// it and takes no look from dead land.
				if (pass == 2 && square.fog)
					draw(square.fog - Fog >= 24 && square.fog - Fog <= 26 ? "Fog_Gold" : "Fog_Purple", middleX,
						 middleY);
				// Things under fog stay hidden. The count also skips tiles that are no prefab,
				// such as fillers, for which at() would throw.
				if (pass == 2 && built(x, y) && square.entity && kinds.prefabs.count(square.entity - Objects)) {
					// A larger thing stands in the middle of its squares.
					auto filler = [&](int dx, int dy) {
						// The filler is the first tile of the Objects set, so its number in the
						// map is Objects itself.
						return at(x + dx, y + dy) && at(x + dx, y + dy)->entity == Objects;
					};
					// A thing on square (3, 5) with fillers to its right and above moves from
					// (3.5, 5.5) to (4, 6).
					draw(kinds.prefabs.at(square.entity - Objects), middleX + 0.5f * filler(1, 0),
						 middleY + 0.5f * filler(0, 1), lookAt(x, y));
				}
			}
		}
	}
	return canvas;
}

int Run(const std::vector<std::string> &words) {
	// The empty case is tested before words[0] is looked at. "tiles" needs four words, anything
	// else three, and more than that are ignored.
	if (words.size() < (words.empty() || words[0] != "tiles" ? 3 : 4) ||
		(words[0] != "tiles" && words[0] != "boards")) {
		std::cerr << "draw_maps tiles DATA FONT MAPS, or: draw_maps boards DATA OUT\n";
		return 2;
	}
	fs::path data = words[1];
	Sprites sprites;
	// The atlases share one table of names, so a sprite in a later atlas replaces one of the same
	// name from an earlier.
	for (const char *atlas : {"ground", "kinds", "creatures"})
		sprites.Read(data / "atlases" / (std::string(atlas) + ".atlas"));
	if (words[0] == "tiles") {
		TilePainter painter(sprites, words[2].c_str());
		fs::path maps = words[3];
		for (std::string set : {"Land", "Fog", "Objects"}) {
			Tiles tiles = ReadTileset(data / "levels" / (set + ".tsx"));
			Canvas canvas = painter.Paint(tiles, set == "Land");
			if (set == "Objects")
				SaveEachTile(canvas, tiles, maps / set);
			else
				Canvas(canvas).Save(maps / (set + ".png"));
			// This save has to come last, because it divides the colours by alpha in place. The
			// tiles were cut from the canvas, or a copy of it saved, while it was still as
			// painted.
			canvas.Save(data / "levels" / (set + ".png"));
		}
		return 0;
	}
	Tiles land = ReadTileset(data / "levels" / "Land.tsx"), kinds = ReadTileset(data / "levels" / "Objects.tsx");
	// Takes the maps directly in this folder, not in folders below it, and names each picture
	// after its map.
	for (const fs::directory_entry &entry : fs::directory_iterator(data / "levels")) {
		if (entry.path().extension() == ".tmx")
			PaintBoard(entry.path(), sprites, land, kinds)
				.Save(fs::path(words[2]) / (entry.path().stem().string() + ".png"));
	}
	return 0;
}

} // namespace

// The program's own name is left out of the words. Exceptions from reading or drawing end here as
// a message and exit code 1, while wrong usage gives 2.
int main(int count, char **arguments) {
	try {
		return Run({arguments + 1, arguments + count});
	} catch (const std::exception &error) {
		std::cerr << "draw_maps: " << error.what() << '\n';
		return 1;
	}
}
