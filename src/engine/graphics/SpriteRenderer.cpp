/*
 * Draws a sprite as one quad, spanned by the object's axes in the world. LocalBounds and
 * DrawSprite treat flips in different ways but must cover the same area, or the bounds would no
 * longer fit the picture. DrawSprite takes the object as an argument, so a derived class can draw
 * several sprites with one colour.
 */
#include "engine/graphics/SpriteRenderer.h"

#include "engine/core/Description.h"

#include <utility>

namespace engine {

Bounds SpriteRenderer::LocalBounds() const {
	Bounds bounds;
	if (const Sprite *shown = sprite.Get()) {
		Rect rect = shown->LocalRect();
		if (flipX)
			rect.x = -rect.x - rect.width;
		if (flipY)
			rect.y = -rect.y - rect.height;
		bounds = {{rect.x, rect.y}, {rect.x + rect.width, rect.y + rect.height}};
	}
	return bounds;
}

void SpriteRenderer::DrawQuads(DrawList &list) {
	DrawSprite(list, sprite.Get(), *Object());
}

void SpriteRenderer::DrawSprite(DrawList &list, const Sprite *shown, const SceneObject &object) const {
	const Texture *texture = shown ? shown->Source().Get() : nullptr;
	if (!texture || color.a <= 0)
		return;
	Vec2 origin = object.ToWorld({}).XY();
	// The steps that one unit along each local axis makes in the world; they carry rotation and
	// scale.
	Vec2 right = object.ToWorld({1, 0}).XY() - origin, up = object.ToWorld({0, 1}).XY() - origin;
	Rect rect = shown->LocalRect();
	// A flipped sprite turns around its pivot.
	if (flipX)
		right = -right;
	if (flipY)
		up = -up;
	// The rectangle itself stays unflipped here, because the turned axes mirror it already.
	Vec2 corner = origin + right * rect.x + up * rect.y;
	Vec2 width = right * rect.width, height = up * rect.height;
	list.Quad(*texture, {corner, corner + width, corner + width + height, corner + height}, shown->TextureRect(),
			  color);
}

void SpriteRenderer::Describe(Description<SpriteRenderer> &d) {
	d.Base<Renderer>();
	d.Field("sprite", &SpriteRenderer::sprite);
	d.Field("color", &SpriteRenderer::color);
	d.Field("flipX", &SpriteRenderer::flipX);
	d.Field("flipY", &SpriteRenderer::flipY);
}

REGISTER_COMPONENT(SpriteRenderer)

} // namespace engine
