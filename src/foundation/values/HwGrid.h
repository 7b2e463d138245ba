#pragma once

#include "engine/core/Vector.h"

#include <string>
#include <utility>
#include <vector>

// A place on a grid.
struct HwIndex {
	int x = 0;
	int y = 0;

	static const HwIndex zero;

	engine::Vec2 ToVector2() const { return {float(x), float(y)}; }
	constexpr HwIndex operator+(HwIndex o) const { return {x + o.x, y + o.y}; }
	constexpr HwIndex operator-(HwIndex o) const { return {x - o.x, y - o.y}; }
	constexpr bool operator==(const HwIndex &) const = default;
	constexpr int GetHashCode() const { return int(unsigned(x) * 397u ^ unsigned(y)); }
	std::string ToString() const;

	// Calls the function for each place, row by row, from the one (included) to the other (excluded).
	template <class F>
	static void Enumerate(HwIndex from, HwIndex to, F &&fn) {
		for (int y = from.y; y < to.y; y++)
			for (int x = from.x; x < to.x; x++)
				fn(HwIndex{x, y});
	}
};
inline constexpr HwIndex HwIndex::zero{};

// A grid of a fixed size. Outside of it everything reads as the empty value.
template <class T>
class HwGrid {
public:
	HwGrid() = default;
	HwGrid(int width, int height) : HwGrid(HwIndex{width, height}) {}
	explicit HwGrid(HwIndex size) : dimensions(size), data(size_t(size.y), std::vector<T>(size_t(size.x))) {}
	// A grid of these rows.
	explicit HwGrid(std::vector<std::vector<T>> rows)
		: dimensions{rows.empty() ? 0 : int(rows[0].size()), int(rows.size())}, data(std::move(rows)) {}

	bool InBounds(HwIndex index) const {
		return index.x >= 0 && index.y >= 0 && index.x < dimensions.x && index.y < dimensions.y;
	}
	T Get(HwIndex index) const { return InBounds(index) ? T(data.at(size_t(index.y)).at(size_t(index.x))) : T(); }
	void Set(HwIndex index, T value) {
		if (InBounds(index))
			data.at(size_t(index.y)).at(size_t(index.x)) = std::move(value);
	}
	template <class F>
	void Init(F &&getData) {
		HwIndex::Enumerate(HwIndex::zero, dimensions, [&](HwIndex index) { Set(index, getData(index)); });
	}
	template <class F>
	void Enumerate(F &&fn) const {
		HwIndex::Enumerate(HwIndex::zero, dimensions, [&](HwIndex index) { fn(index, Get(index)); });
	}

	// The grid's width and height.
	HwIndex dimensions;

private:
	std::vector<std::vector<T>> data;
};

// From places on a skewed grid to places in the world. What stands higher lies further back.
class HwIsometric {
public:
	HwIsometric(float a, float b, float c, float d) : A(a), B(b), C(c), D(d) {}

	engine::Vec2 GetPosition2D(engine::Vec2 v) const { return {A * v.x + B * v.y, C * v.x + D * v.y}; }
	engine::Vec3 GetPosition3D(engine::Vec2 v) const {
		engine::Vec2 p = GetPosition2D(v);
		return {p.x, p.y, p.y};
	}
	std::string ToString() const;

	float A;
	float B;
	float C;
	float D;
};
