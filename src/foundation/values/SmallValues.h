#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Vector.h"

#include <string>

namespace engine {
class SceneObject;
}

// A box along the axes; y grows upwards.
class UberBounds {
public:
	UberBounds() = default;
	UberBounds(float left, float right, float bottom, float top) : Left(left), Right(right), Top(top), Bottom(bottom) {}

	float X() const { return Left + (Right - Left) * 0.5f; }
	float Y() const { return Bottom + (Top - Bottom) * 0.5f; }
	float Width() const { return Right - Left; }
	float Height() const { return Top - Bottom; }
	float HalfWidth() const { return Width() * 0.5f; }
	float HalfHeight() const { return Height() * 0.5f; }
	void CenterOn(float x, float y);
	bool ContainsX(float x) const { return Left <= x && x <= Right; }
	bool ContainsY(float y) const { return Bottom <= y && y <= Top; }
	// Whether the object's place in the world lies inside.
	bool Contains(engine::Ref<engine::SceneObject> object) const;

	float Left = 0;
	float Right = 0;
	float Top = 0;
	float Bottom = 0;
};

// A place on the board's grid: column and row.
struct IntCoordinate2D {
	int X = 0;
	int Y = 0;

	bool operator==(const IntCoordinate2D &) const = default;
};

// The name of an item, and how many there are of it.
struct ItemAmountPair {
	std::string ItemID;
	int Count = 0;
};

namespace ExtensionMethods {
// Degrees from the upward axis towards the right one.
float ToAngleDeg(engine::Vec2 vector);
// A direction from degrees that count from the right axis upwards. So it is not the inverse of ToAngleDeg.
engine::Vec2 DegToVector(float angle);
inline bool isPowerOfTwo(int x) {
	return x != 0 && (unsigned(x) & (0u - unsigned(x))) == unsigned(x);
}
} // namespace ExtensionMethods
