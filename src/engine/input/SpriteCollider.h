#pragma once

#include "engine/input/Colliders.h"

#include <vector>

namespace engine {

class Sprite;
class SpriteOutline;
class SpriteRenderer;

// Is hit where the sprites on and below its object are seen, so that the empty corner of a thing never hides its
// neighbour from the finger. It follows when they move, turn, hide or show another sprite; sprites that are hung below
// it later, as highlights are, don't count.
class SpriteCollider final : public Collider {
public:
	static void Describe(Description<SpriteCollider> &d);

private:
	// A picture as it was when the collider last looked.
	struct Part {
		Ref<SpriteRenderer> picture;
		Ref<Sprite> sprite = nullptr;
		Ref<SpriteOutline> outline = nullptr;
		Vec2 flip = {};
		uint32_t placeVersion = 0;
	};

	void Awake() override;
	bool HasChanged() const override;
	bool Hits(Vec2 worldPoint) const override;
	Bounds Measure() const override;

	mutable std::vector<Part> m_parts;
};

} // namespace engine
