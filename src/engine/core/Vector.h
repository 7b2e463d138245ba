/*
 * Supplies the small value types for positions, rotations and areas, with their arithmetic.
 * Operators return new values, and the assigning forms of the vectors are built on the plain ones,
 * so a change to those carries over. Rotations are written in degrees but kept as quaternions,
 * which must have unit length for turning and inverting to be right. The two areas treat their
 * edges differently: a Bounds includes all of its edges, a Rect only the left and lower ones.
 */
#pragma once

#include <algorithm>
#include <cmath>

namespace engine {

struct Vec2 {
	float x = 0;
	float y = 0;

	friend constexpr bool operator==(const Vec2 &, const Vec2 &) = default;
	constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
	constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
	constexpr Vec2 operator-() const { return {-x, -y}; }
	constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
	constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
	constexpr Vec2 &operator+=(Vec2 o) { return *this = *this + o; }
	constexpr Vec2 &operator-=(Vec2 o) { return *this = *this - o; }
	constexpr Vec2 &operator*=(float f) { return *this = *this * f; }

	constexpr float LengthSquared() const { return x * x + y * y; }
	float Length() const { return std::sqrt(LengthSquared()); }
	// The unit vector, or zero for a vector too short to have a direction.
	Vec2 Normalized() const {
		float length = Length();
		return length > 1e-5f ? *this / length : Vec2();
	}
};

struct Vec3 {
	float x = 0;
	float y = 0;
	float z = 0;

	constexpr Vec3() = default;
	constexpr Vec3(float x, float y, float z = 0) : x(x), y(y), z(z) {}
	// Explicit, so that a flat vector doesn't become one in space unnoticed.
	constexpr explicit Vec3(Vec2 v, float z = 0) : x(v.x), y(v.y), z(z) {}

	friend constexpr bool operator==(const Vec3 &, const Vec3 &) = default;
	constexpr Vec3 operator+(Vec3 o) const { return {x + o.x, y + o.y, z + o.z}; }
	constexpr Vec3 operator-(Vec3 o) const { return {x - o.x, y - o.y, z - o.z}; }
	constexpr Vec3 operator-() const { return {-x, -y, -z}; }
	constexpr Vec3 operator*(float f) const { return {x * f, y * f, z * f}; }
	constexpr Vec3 operator/(float f) const { return {x / f, y / f, z / f}; }
	constexpr Vec3 &operator+=(Vec3 o) { return *this = *this + o; }
	constexpr Vec3 &operator-=(Vec3 o) { return *this = *this - o; }
	constexpr Vec3 &operator*=(float f) { return *this = *this * f; }

	constexpr Vec2 XY() const { return {x, y}; }
	// Channel by channel, as scales combine.
	constexpr Vec3 Times(Vec3 o) const { return {x * o.x, y * o.y, z * o.z}; }
	constexpr float LengthSquared() const { return x * x + y * y + z * z; }
	float Length() const { return std::sqrt(LengthSquared()); }
	Vec3 Normalized() const {
		float length = Length();
		// Below this length the division would blow up rounding errors, or give NaN for a zero
		// vector.
		return length > 1e-5f ? *this / length : Vec3();
	}
};

constexpr Vec2 operator*(float f, Vec2 v) {
	return v * f;
}
constexpr Vec3 operator*(float f, Vec3 v) {
	return v * f;
}
constexpr float Dot(Vec2 a, Vec2 b) {
	return a.x * b.x + a.y * b.y;
}
constexpr float Dot(Vec3 a, Vec3 b) {
	return a.x * b.x + a.y * b.y + a.z * b.z;
}
// Right-handed: x cross y is z. Swapping the two turns the sign around.
constexpr Vec3 Cross(Vec3 a, Vec3 b) {
	return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vec2 a, Vec2 b) {
	return (a - b).Length();
}
inline float Distance(Vec3 a, Vec3 b) {
	return (a - b).Length();
}

// Between a and b; t is held between 0 and 1.
constexpr float Lerp(float a, float b, float t) {
	// From 2 to 6 a t of 0.25 gives 3, and a t of 1.5 stops at 6.
	return a + (b - a) * std::clamp(t, 0.0f, 1.0f);
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) {
	return a + (b - a) * std::clamp(t, 0.0f, 1.0f);
}
constexpr Vec3 Lerp(Vec3 a, Vec3 b, float t) {
	return a + (b - a) * std::clamp(t, 0.0f, 1.0f);
}

constexpr float DEGREES_TO_RADIANS = 0.0174532924f;
constexpr float RADIANS_TO_DEGREES = 57.29578f;

// A rotation in space. The board is flat, but creatures turn about the vertical axis.
struct Quat {
	float x = 0;
	float y = 0;
	float z = 0;
	// With the other three at 0 this is the rotation that changes nothing.
	float w = 1;

	friend constexpr bool operator==(const Quat &, const Quat &) = default;
	// Exact, so a tiny turn left over from rounding counts as one. The sign of w doesn't matter.
	constexpr bool IsNone() const { return x == 0 && y == 0 && z == 0; }
	// Turning the axis around undoes the rotation, for unit length only.
	constexpr Quat Inverse() const { return {-x, -y, -z, w}; }
	// The right-hand rotation is applied first: (a * b) * v is a * (b * v). Swapping the two
	// generally gives another result.
	constexpr Quat operator*(Quat o) const {
		return {w * o.x + x * o.w + y * o.z - z * o.y, w * o.y + y * o.w + z * o.x - x * o.z,
				w * o.z + z * o.w + x * o.y - y * o.x, w * o.w - x * o.x - y * o.y - z * o.z};
	}
	// Gives the same as q * v * inverse with two cross products. For a quarter turn about z, z and
	// w are about 0.707; {1, 0, 0} makes t {0, 1.414, 0}, and the sum v + {0, 1, 0} + {-1, 0, 0}
	// is {0, 1, 0}.
	constexpr Vec3 operator*(Vec3 v) const {
		Vec3 q{x, y, z};
		Vec3 t = Cross(q, v) * 2;
		return v + t * w + Cross(q, t);
	}

	// Degrees, applied about z, then x, then y; angles come back between 0 and 360.
	static Quat FromDegrees(Vec3 degrees);
	static Quat AboutZ(float degrees);
	Vec3 ToDegrees() const;
};

// A box along the axes. A default one is empty and takes the first point that it is grown by.
struct Bounds {
	// Inside out on purpose: any finite point is below this min and above this max, so the first
	// Grow sets both corners to it.
	Vec3 min{INFINITY, INFINITY, INFINITY};
	Vec3 max{-INFINITY, -INFINITY, -INFINITY};

	static constexpr Bounds Around(Vec3 center, Vec3 size) { return {center - size * 0.5f, center + size * 0.5f}; }

	friend constexpr bool operator==(const Bounds &, const Bounds &) = default;
	// Looks at x and y only. A box of a single point is not empty.
	constexpr bool IsEmpty() const { return min.x > max.x || min.y > max.y; }
	constexpr Vec3 Center() const { return IsEmpty() ? Vec3() : (min + max) * 0.5f; }
	constexpr Vec3 Size() const { return IsEmpty() ? Vec3() : max - min; }
	constexpr bool Contains(Vec2 p) const { return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y; }
	// Boxes that merely touch overlap too, and z plays no part.
	constexpr bool Overlaps(const Bounds &o) const {
		return min.x <= o.max.x && max.x >= o.min.x && min.y <= o.max.y && max.y >= o.min.y;
	}
	constexpr void Grow(Vec3 p) {
		min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
		max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
	}
	constexpr void Grow(const Bounds &o) {
		// The infinite corners of an empty box would otherwise stretch this one without end.
		if (!o.IsEmpty()) {
			Grow(o.min);
			Grow(o.max);
		}
	}
};

// A rectangle by its lower left corner and its size.
struct Rect {
	float x = 0;
	float y = 0;
	float width = 0;
	float height = 0;

	friend constexpr bool operator==(const Rect &, const Rect &) = default;
	constexpr Vec2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
	// The right and upper edges are left out, so a point on the edge between two adjoining
	// rectangles belongs to one of them. From 0 with a width of 10, x = 0 is inside and x = 10 is
	// not.
	constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height; }
};

} // namespace engine
