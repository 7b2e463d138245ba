#pragma once

#include "engine/core/Color.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Sprite.h"

namespace engine {

// Shows a sprite in the world.
class SpriteRenderer : public Renderer {
public:
	Ref<Sprite> sprite;
	Color color;
	bool flipX = false;
	bool flipY = false;

	Bounds LocalBounds() const override;

	static void Describe(Description<SpriteRenderer> &d);

protected:
	void DrawQuads(DrawList &list) override;
	// Adds a sprite at an object's place, in this renderer's colour and flips.
	void DrawSprite(DrawList &list, const Sprite *shown, const SceneObject &object) const;
};

} // namespace engine
