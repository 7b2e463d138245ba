/*
 * Turns a widget's own units into world corners and hands them, with faded colours, to the
 * DrawList. The constructor measures the object once, so a canvas fits the object as it stood
 * then.
 */
#include "engine/widgets/WidgetCanvas.h"

#include "engine/core/SceneObject.h"

namespace engine {

WidgetCanvas::WidgetCanvas(DrawList &list, const SceneObject &object, float alpha) : list(list), alpha(alpha) {
	origin = object.Position().XY();
	// Taking the origin off leaves just turn and scale; ToWorld adds the place once.
	right = object.ToWorld({1, 0}).XY() - origin;
	up = object.ToWorld({0, 1}).XY() - origin;
}

void WidgetCanvas::Quad(const Texture &texture, Rect place, Rect part, Color color) {
	float x = place.x + place.width, y = place.y + place.height;
	color.a *= alpha;
	list.Quad(texture, {ToWorld({place.x, place.y}), ToWorld({x, place.y}), ToWorld({x, y}), ToWorld({place.x, y})},
			  part, color);
}

void WidgetCanvas::Quad(const Texture &texture, const Vec2 (&corners)[4], const Vec2 (&parts)[4], Color color) {
	color.a *= alpha;
	DrawVertex vertices[4];
	for (int i = 0; i < 4; i++)
		vertices[i] = {ToWorld(corners[i]), parts[i], color};
	list.Quad(texture, vertices);
}

} // namespace engine
