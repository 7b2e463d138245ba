#include "Outline.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <sstream>

namespace {

// In world units. A straight side may stray from the traced line by a part of the margin.
constexpr float kMargin = 0.05f;
constexpr float kStray = kMargin / 3;
// Of 255. A thing's shadow and the edge of its glow are fainter than kSolid; glass is more than kClear.
constexpr uint32_t kSolid = 100;
constexpr uint32_t kClear = 8;

struct Point {
	int x, y;
	auto operator<=>(const Point &) const = default;
};
using Loop = std::vector<Point>;

constexpr Point kSides[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};

// One bit for each pixel of a picture and of a rim around it. What lies beyond is never set.
struct Mask {
	int width, height;
	std::vector<char> bits = std::vector<char>(size_t(width) * height, true);

	bool At(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height && bits[size_t(y) * width + x]; }
	void Set(int x, int y, bool to) { bits[size_t(y) * width + x] = to; }
};

// What is solid, and the glass that solid lines enclose.
Mask Seen(const Picture &picture, int rim) {
	auto alpha = [&](int x, int y) {
		bool isInside = x >= rim && y >= rim && x < rim + picture.width && y < rim + picture.height;
		return isInside ? picture.Nearest(x - rim, y - rim) >> 24 : 0;
	};
	// A picture that is faint all over counts by its strongest part.
	uint32_t solid = std::min(kSolid, (std::ranges::max(picture.pixels) >> 24) / 2 + 1);
	Mask mask{picture.width + 2 * rim, picture.height + 2 * rim};
	std::vector<Point> open;
	for (int y = 0; y < mask.height; y++)
		for (int x = 0; x < mask.width; x++)
			if (alpha(x, y) < std::min(kClear, solid)) {
				mask.Set(x, y, false);
				open.push_back({x, y});
			}
	while (!open.empty()) {
		Point from = open.back();
		open.pop_back();
		for (Point side : kSides)
			if (int x = from.x + side.x, y = from.y + side.y; mask.At(x, y) && alpha(x, y) < solid) {
				mask.Set(x, y, false);
				open.push_back({x, y});
			}
	}
	return mask;
}

Mask Grown(const Mask &mask, int radius) {
	Mask grown = mask;
	for (int y = 0; y < mask.height; y++)
		for (int x = 0; x < mask.width; x++) {
			if (!mask.At(x, y) ||
				std::ranges::all_of(kSides, [&](Point side) { return mask.At(x + side.x, y + side.y); }))
				continue;
			for (int down = -radius; down <= radius; down++)
				for (int right = -radius; right <= radius; right++)
					if (right * right + down * down <= radius * radius)
						grown.Set(x + right, y + down, true);
		}
	return grown;
}

// Follows the edges between set and empty pixels, from corner to corner.
std::vector<Loop> Trace(const Mask &mask) {
	std::multimap<Point, Point> edges;
	for (int y = 0; y < mask.height; y++)
		for (int x = 0; x < mask.width; x++) {
			const Point corners[] = {{x + 1, y}, {x + 1, y + 1}, {x, y + 1}, {x, y}};
			for (int i = 0; i < 4 && mask.At(x, y); i++)
				if (!mask.At(x + kSides[i].x, y + kSides[i].y))
					edges.emplace(corners[i], corners[(i + 1) % 4]);
		}
	std::vector<Loop> loops;
	while (!edges.empty()) {
		Loop &loop = loops.emplace_back(1, edges.begin()->first);
		for (auto edge = edges.begin(); edge != edges.end(); edge = edges.find(loop.back())) {
			loop.push_back(edge->second);
			edges.erase(edge);
		}
	}
	return loops;
}

float DistanceFromSide(Point point, Point from, Point to) {
	float sideX = float(to.x - from.x), sideY = float(to.y - from.y);
	float x = float(point.x - from.x), y = float(point.y - from.y);
	float along = std::clamp((x * sideX + y * sideY) / std::max(sideX * sideX + sideY * sideY, 1.f), 0.f, 1.f);
	return std::hypot(x - along * sideX, y - along * sideY);
}

// Keeps those points before the last one without which the line would stray too far.
void Straighten(const Loop &loop, size_t first, size_t last, float stray, Loop &kept) {
	size_t farthest = first;
	float distance = stray;
	for (size_t i = first + 1; i < last; i++)
		if (float here = DistanceFromSide(loop[i], loop[first], loop[last]); here > distance) {
			distance = here;
			farthest = i;
		}
	if (farthest == first)
		return kept.push_back(loop[first]);
	Straighten(loop, first, farthest, stray, kept);
	Straighten(loop, farthest, last, stray, kept);
}

} // namespace

std::string OutlineOf(const Picture &picture) {
	int margin = int(std::ceil(kMargin * picture.pixelsPerUnit));
	std::ostringstream line;
	line << "outline " << picture.NameInTable();
	for (const Loop &loop : Trace(Grown(Seen(picture, margin), margin))) {
		Loop corners;
		Straighten(loop, 0, loop.size() - 1, kStray * picture.pixelsPerUnit, corners);
		if (corners.size() < 3)
			continue;
		auto inUnits = [&](float pixels) { return std::round(pixels / picture.pixelsPerUnit * 1000) / 1000; };
		line << " |";
		for (Point corner : corners)
			line << ' ' << inUnits(float(corner.x - margin) - picture.pivotX) << ' '
				 << inUnits(float(picture.height + margin - corner.y) - picture.pivotY);
	}
	return line.str() + '\n';
}
