#pragma once

#include "engine/graphics/DrawList.h"

namespace engine {

class SceneObject;
class Texture;

// What a widget draws on, in its own units around its object. The canvas knows how these lie in the world.
class WidgetCanvas {
public:
	WidgetCanvas(DrawList &list, const SceneObject &object, float alpha);

	// Puts a part of a texture (0 to 1, from its lower left) on a rectangle.
	void Quad(const Texture &texture, Rect place, Rect part, Color color);
	// The same for any four corners: lower left, lower right, upper right, upper left.
	void Quad(const Texture &texture, const Vec2 (&corners)[4], const Vec2 (&parts)[4], Color color);

	Vec2 ToWorld(Vec2 place) const { return origin + right * place.x + up * place.y; }

	DrawList &list;
	// The object's place in the world, and the steps of one unit.
	Vec2 origin;
	Vec2 right;
	Vec2 up;
	// The alpha of the widget and all above it.
	const float alpha;
};

} // namespace engine
