#include "Atlas.h"

#include "Outline.h"
#include "Png.h"
#include "Together.h"

#include <algorithm>
#include <fstream>
#include <sstream>

namespace {

constexpr int kPageSide = 2048;
// Between a picture and its neighbours, so that small copies of the page don't mix them.
constexpr int kPadding = 8;

struct Page {
	struct Place {
		size_t picture;
		int x, y;
	};
	std::vector<Place> places;
	// How far down the page is taken, for each column of pixels.
	std::vector<int> taken = std::vector<int>(kPageSide, 0);

	// Puts a box as high up as it goes, and there as far to the left.
	bool Put(size_t picture, int width, int height) {
		int bestX = -1, bestY = kPageSide - height + 1;
		for (int x = 0; x + width <= kPageSide; x += 4) {
			int y = *std::max_element(taken.begin() + x, taken.begin() + x + width);
			if (y < bestY) {
				bestX = x;
				bestY = y;
			}
		}
		if (bestX < 0)
			return false;
		std::fill_n(taken.begin() + bestX, width, bestY + height);
		places.push_back({picture, bestX + kPadding, bestY + kPadding});
		return true;
	}

	// Gives a picture the place of one that has the same pixels.
	bool Share(size_t picture, const std::vector<Picture> &pictures) {
		auto twin = std::ranges::find_if(places, [&](const Place &place) {
			const Picture &other = pictures[place.picture];
			return other.width == pictures[picture].width && other.pixels == pictures[picture].pixels;
		});
		if (twin == places.end())
			return false;
		places.push_back({picture, twin->x, twin->y});
		return true;
	}
};

int PowerOfTwo(int least) {
	int side = 4;
	while (side < least)
		side *= 2;
	return side;
}

// A picture larger than a page becomes several, all with the pivot of the whole: placed at one point, they join.
void Cut(std::vector<Picture> &pictures) {
	constexpr int most = kPageSide - 2 * kPadding;
	std::vector<Picture> result;
	for (auto &picture : pictures) {
		int columns = (picture.width + most - 1) / most, rows = (picture.height + most - 1) / most;
		if (columns * rows == 1) {
			result.push_back(std::move(picture));
			continue;
		}
		for (int row = 0; row < rows; row++)
			for (int column = 0; column < columns; column++) {
				int x = picture.width * column / columns, y = picture.height * row / rows;
				result.push_back(picture.Part(x, y, picture.width * (column + 1) / columns - x,
											  picture.height * (row + 1) / rows - y));
				result.back().name += "_" + std::to_string(column) + "_" + std::to_string(row);
			}
	}
	pictures = std::move(result);
}

std::string JointsOf(const Picture &picture) {
	std::ostringstream line;
	for (const Picture::Joint &joint : picture.joints)
		line << " | " << joint.name << ' ' << joint.x << ' ' << joint.y;
	return picture.joints.empty() ? "" : "joints " + picture.NameInTable() + line.str() + '\n';
}

} // namespace

void WriteAtlas(const std::filesystem::path &folder, const std::string &name, std::vector<Picture> pictures) {
	Cut(pictures);
	std::stable_sort(pictures.begin(), pictures.end(),
					 [](const Picture &a, const Picture &b) { return a.height > b.height; });
	std::vector<Page> pages;
	for (size_t i = 0; i < pictures.size(); i++) {
		if (std::ranges::any_of(pages, [&](Page &page) { return page.Share(i, pictures); }))
			continue;
		int width = pictures[i].width + 2 * kPadding, height = pictures[i].height + 2 * kPadding;
		if (std::none_of(pages.begin(), pages.end(), [&](Page &page) { return page.Put(i, width, height); }))
			pages.emplace_back().Put(i, width, height);
	}

	std::filesystem::create_directories(folder);
	std::vector<std::string> tables(pages.size());
	Together(pages.size(), [&](size_t p) {
		std::ostringstream table;
		int width = 0, height = 0;
		for (auto &place : pages[p].places) {
			width = std::max(width, place.x + pictures[place.picture].width + kPadding);
			height = std::max(height, place.y + pictures[place.picture].height + kPadding);
		}
		width = PowerOfTwo(width);
		height = PowerOfTwo(height);
		std::string file = name + "_" + std::to_string(p) + ".png";
		table << "page " << file << ' ' << width << ' ' << height << '\n';

		std::vector<uint32_t> pixels(size_t(width) * height);
		for (auto &place : pages[p].places) {
			auto &picture = pictures[place.picture];
			// The padding continues the picture's edge.
			for (int y = -kPadding; y < picture.height + kPadding; y++)
				for (int x = -kPadding; x < picture.width + kPadding; x++)
					pixels[size_t(place.y + y) * width + place.x + x] = picture.Nearest(x, y);
			table << "sprite " << picture.NameInTable() << ' ' << place.x << ' ' << place.y << ' ' << picture.width
				  << ' ' << picture.height << ' ' << picture.pivotX << ' ' << picture.pivotY << ' '
				  << picture.pixelsPerUnit;
			if (picture.border)
				table << ' ' << picture.border->left << ' ' << picture.border->bottom << ' ' << picture.border->right
					  << ' ' << picture.border->top;
			table << '\n';
			if (picture.isPressed)
				table << OutlineOf(picture);
			table << JointsOf(picture);
		}
		WritePng(folder / file, width, height, pixels);
		tables[p] = table.str();
	});
	// The table comes last: when it is there, the pages are.
	std::ofstream out(folder / (name + ".atlas"));
	for (auto &table : tables)
		out << table;
}
