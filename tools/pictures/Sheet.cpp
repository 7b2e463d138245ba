/*
 * Lays pictures out on one large PNG for people to look at. WriteSheet groups the pictures of
 * whole folders into chains and shows each picture in several sizes and colours; ShowDrawings puts
 * the pictures of single files into a plain grid. Both paint on a Canvas, which stays opaque and
 * takes premultiplied colours, and save it at the end.
 */
#include "Sheet.h"

#include "Png.h"
#include "Together.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <map>
#include <stdexcept>

namespace {

// Turns the colour round into the order of a picture's pixels, with red lowest: 0xa6d66b becomes
// 0xff6bd6a6.
constexpr uint32_t Colour(uint32_t rrggbb) {
	return 0xff000000 | (rrggbb & 0xff) << 16 | (rrggbb & 0xff00) | rrggbb >> 16;
}

constexpr uint32_t kPaper = Colour(0xf6f3ea);
constexpr uint32_t kGrass[2] = {Colour(0xa6d66b), Colour(0x9acb62)};

// What dead land does to all that stands on it.
uint32_t Dead(uint32_t pixel) {
	float r = float(pixel & 255), g = float(pixel >> 8 & 255), b = float(pixel >> 16 & 255);
	float grey = 0.3f * r + 0.59f * g + 0.11f * b;
	// Keeps 35 percent of the distance from grey, then darkens to 80 percent. Pure red has a grey
	// of 76.5 and becomes 111, 39, 39. Every step is a plain factor or sum, so it works on
	// premultiplied colours as well.
	auto mix = [&](float c) { return uint32_t((grey + (c - grey) * 0.35f) * 0.8f); };
	return (pixel & 0xff000000) | mix(b) << 16 | mix(g) << 8 | mix(r);
}

// Blend takes no lock, so calls that run at the same time must keep to different pixels.
class Canvas {
public:
	Canvas(int width, int height) : m_width(width), m_height(height), m_pixels(size_t(width) * height, kPaper) {}

	void Blend(int x, int y, uint32_t over) {
		if (x < 0 || y < 0 || x >= m_width || y >= m_height)
			return;
		uint32_t &under = m_pixels[size_t(y) * m_width + x];
		// The share of the old colour that still shows. Half black, alpha 128, over 200 leaves
		// (200 * 127 + 127) / 255 = 100.
		uint32_t left = 255 - (over >> 24), result = 0xff000000;
		for (int shift = 0; shift < 24; shift += 8)
			result |= std::min(255u, (over >> shift & 255) + ((under >> shift & 255) * left + 127) / 255) << shift;
		under = result;
	}

	void Fill(int x, int y, int w, int h, uint32_t colour) {
		for (int row = 0; row < h; row++)
			for (int column = 0; column < w; column++)
				Blend(x + column, y + row, colour);
	}

	// The picture, shrunk to fit a square box, each pixel the mean of those that it covers.
	template <typename Change>
	void Put(const Picture &picture, int left, int top, int side, Change change) {
		// Pixels of the picture to one of the box. The longer side fills the box: 384 by 192 in a
		// box of 192 gives a step of 2 and 192 by 96, with 48 empty rows above and below.
		float step = float(std::max(picture.width, picture.height)) / side;
		int w = int(picture.width / step), h = int(picture.height / step);
		for (int y = 0; y < h; y++)
			for (int x = 0; x < w; x++) {
				// At least one pixel is taken, also when a small picture is enlarged and the step
				// is below 1.
				int x0 = int(x * step), x1 = std::max(x0 + 1, int((x + 1) * step));
				int y0 = int(y * step), y1 = std::max(y0 + 1, int((y + 1) * step));
				uint32_t sum[4] = {}, count = uint32_t((x1 - x0) * (y1 - y0));
				for (int sy = y0; sy < y1; sy++)
					for (int sx = x0; sx < x1; sx++)
						for (int i = 0; i < 4; i++)
							sum[i] += picture.Nearest(sx, sy) >> (8 * i) & 255;
				uint32_t pixel = 0;
				// A plain mean is right because the colours are premultiplied: clear pixels add
				// nothing to them.
				for (int i = 0; i < 4; i++)
					pixel |= sum[i] / count << (8 * i);
				Blend(left + (side - w) / 2 + x, top + (side - h) / 2 + y, change(pixel));
			}
	}

	void Write(TTF_Font *font, const std::string &text, int x, int y) {
		// Only the alpha of the drawn letters is used; the colour is multiplied by it again below,
		// as Blend needs it. A text that can't be drawn is left out.
		SDL_Surface *drawn = TTF_RenderUTF8_Blended(font, text.c_str(), {60, 50, 70, 255});
		if (!drawn)
			return;
		for (int row = 0; row < drawn->h; row++)
			for (int column = 0; column < drawn->w; column++) {
				auto line = reinterpret_cast<const uint32_t *>(static_cast<const char *>(drawn->pixels) +
															   size_t(row) * drawn->pitch);
				uint32_t a = line[column] >> 24;
				Blend(x + column, y + row, a << 24 | (70 * a / 255) << 16 | (50 * a / 255) << 8 | 60 * a / 255);
			}
		SDL_FreeSurface(drawn);
	}

	void Save(const std::filesystem::path &file) const { WritePng(file, m_width, m_height, m_pixels); }

private:
	int m_width, m_height;
	std::vector<uint32_t> m_pixels;
};

uint32_t Same(uint32_t pixel) {
	return pixel;
}

uint32_t Black(uint32_t pixel) {
	// Only the thing itself, not its shadow or glow.
	return pixel >> 24 > 150 ? pixel & 0xff000000 : 0;
}

// "Stone_3" is the third of "Stone".
std::string ChainOf(const std::string &name) {
	// The last character that is no digit must be an underscore with digits after it. "Stone3",
	// "Stone_" and "3" keep their whole name.
	auto end = name.find_last_not_of("0123456789");
	return end != std::string::npos && end + 1 < name.size() && name[end] == '_' ? name.substr(0, end) : name;
}

} // namespace

void WriteSheet(const std::filesystem::path &out, const std::string &font,
				const std::vector<std::filesystem::path> &folders, Mistakes &mistakes) {
	std::map<std::string, std::vector<Picture>> chains;
	for (auto &folder : folders)
		for (auto &picture : DrawAll(folder, folder.filename(), mistakes))
			chains[ChainOf(picture.name)].push_back(std::move(picture));
	// Single things share rows, after the chains.
	std::vector<std::pair<std::string, std::vector<Picture>>> rows, single;
	// Pictures without a chain are gathered five to a row, so seven of them make a row of five and
	// one of two.
	for (auto &[name, chain] : chains)
		if (chain.size() > 1)
			rows.emplace_back(name, std::move(chain));
		else if (single.empty() || single.back().second.size() == 5)
			single.emplace_back("", std::move(chain));
		else
			single.back().second.push_back(std::move(chain[0]));
	rows.insert(rows.end(), std::make_move_iterator(single.begin()), std::make_move_iterator(single.end()));
	size_t longest = 1;
	for (auto &row : rows)
		longest = std::max(longest, row.second.size());

	// A cell holds a large and a small picture on living ground, the same on dead ground, a black
	// one and a gap: 636 pixels. Of the 30 extra rows, 26 lie above for the name.
	constexpr int kCell = 192 + 96 + 192 + 96 + 48 + 12, kRow = 192 + 30;
	if (TTF_Init() != 0)
		throw std::runtime_error(TTF_GetError());
	TTF_Font *letters = TTF_OpenFont(font.c_str(), 18);
	if (!letters)
		throw std::runtime_error(TTF_GetError());
	Canvas canvas(int(longest) * kCell, int(rows.size()) * kRow);
	// Written one after another before Together starts, as they all use the same font.
	for (size_t r = 0; r < rows.size(); r++)
		for (size_t c = 0; c < rows[r].second.size(); c++)
			canvas.Write(letters, rows[r].second[c].name, int(c) * kCell + 6, int(r) * kRow + 4);
	// Each call paints only the band of its own row, so no two touch the same pixel.
	Together(rows.size(), [&](size_t r) {
		for (size_t c = 0; c < rows[r].second.size(); c++) {
			auto &picture = rows[r].second[c];
			int x = int(c) * kCell, y = int(r) * kRow + 26;
			canvas.Fill(x, y, 288, 192, kGrass[c % 2]);
			canvas.Fill(x + 288, y, 288, 192, Dead(kGrass[c % 2]));
			canvas.Put(picture, x, y, 192, Same);
			canvas.Put(picture, x + 192, y + 96, 96, Same);
			canvas.Put(picture, x + 288, y, 192, Dead);
			canvas.Put(picture, x + 480, y + 96, 96, Dead);
			canvas.Put(picture, x + 576, y + 144, 48, Black);
		}
	});
	canvas.Save(out);
	TTF_CloseFont(letters);
	TTF_Quit();
}

void ShowDrawings(const std::filesystem::path &out, int width, const std::vector<std::filesystem::path> &files,
				  Mistakes &mistakes) {
	std::vector<Picture> pictures;
	int height = 1;
	for (auto &file : files)
		for (auto &picture : Draw(file, file.parent_path().filename(), mistakes)) {
			// The tallest picture sets the height of all rows. Put fits the longer side, so it is
			// never more than the width: 200 by 100 at a width of 300 needs 150.
			height = std::max(height, std::min(width, width * picture.height / picture.width));
			pictures.push_back(std::move(picture));
		}
	// As many as fit into 1800 pixels, but no more than there are pictures, and at least one.
	int columns = std::clamp(1800 / width, 1, std::max(1, int(pictures.size())));
	int rows = (int(pictures.size()) + columns - 1) / columns;
	Canvas canvas(columns * width, rows * height);
	for (size_t i = 0; i < pictures.size(); i++) {
		int column = int(i) % columns, row = int(i) / columns;
		canvas.Fill(column * width, row * height, width, height, kGrass[(column + row) % 2]);
		// Put centres in a square, so the square is moved up to share its middle with the cell: by
		// 75 for a cell of 300 by 150.
		canvas.Put(pictures[i], column * width, row * height - (width - height) / 2, width, Same);
	}
	canvas.Save(out);
}
