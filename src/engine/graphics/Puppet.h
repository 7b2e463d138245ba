#pragma once

#include "engine/graphics/SpriteRenderer.h"

#include <vector>

namespace engine {

// Shows a sprite as its movable pieces. Each object below it that is named like a piece is put on that piece's joint,
// and the piece follows it from then on. To everybody else the puppet is one renderer with the whole sprite: it is
// sorted, measured, tinted and pressed as one thing, however its pieces move.
//
// A piece shows while its object is active. Where the object has a renderer of its own, which needs no sprite, that
// must be enabled too.
class Puppet final : public SpriteRenderer {
public:
	void Awake() override;

	static void Describe(Description<Puppet> &d);

protected:
	void DrawQuads(DrawList &list) override;

private:
	struct Piece {
		Ref<SceneObject> object;
		Ref<Sprite> sprite;
		Ref<Renderer> own;
	};

	// All pieces, from the back to the front.
	std::vector<Piece> m_pieces;
};

} // namespace engine
