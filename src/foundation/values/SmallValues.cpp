/*
 * Moves boxes, tests objects against them and converts between directions and degrees.
 */
#include "foundation/values/SmallValues.h"

#include "engine/core/SceneObject.h"
#include "foundation/Globals.h"

#include <cmath>

void UberBounds::CenterOn(float x, float y) {
	// Both halves are taken before an edge moves, since they are computed from the edges.
	float halfWidth = HalfWidth();
	float halfHeight = HalfHeight();
	Left = x - halfWidth;
	Right = x + halfWidth;
	Top = y + halfHeight;
	Bottom = y - halfHeight;
}

bool UberBounds::Contains(engine::Ref<engine::SceneObject> object) const {
	engine::Vec3 place = object->Position();
	return ContainsX(place.x) && ContainsY(place.y);
}

float ExtensionMethods::ToAngleDeg(engine::Vec2 vector) {
	// With x given first, (0, 1) is 0 degrees and (1, 0) is 90.
	return std::atan2(vector.x, vector.y) * Globals::k_RadiansToDegrees;
}

engine::Vec2 ExtensionMethods::DegToVector(float angle) {
	float radians = angle * Globals::k_DegreesToRadians;
	return {std::cos(radians), std::sin(radians)};
}
