/*
 * Hit-tests sprites by their outlines. Awake gathers the pictures once; Measure then notes each
 * one's sprite, outline, flip and place version while it adds up the bounds. HasChanged compares
 * the pictures with those notes, and Hits relies on the noted outline and flip, so both depend on
 * Measure having run.
 */
#include "engine/input/SpriteCollider.h"

#include "engine/graphics/SpriteOutline.h"
#include "engine/graphics/SpriteRenderer.h"

#include <algorithm>

namespace engine {

namespace {

Vec2 FlipOf(const SpriteRenderer &picture) {
	return {picture.flipX ? -1.0f : 1.0f, picture.flipY ? -1.0f : 1.0f};
}

Vec2 InWorld(const SpriteRenderer &picture, Vec2 point) {
	Vec2 flip = FlipOf(picture);
	return picture.Object()->ToWorld({point.x * flip.x, point.y * flip.y, 0}).XY();
}

} // namespace

void SpriteCollider::Awake() {
	for (Ref<SpriteRenderer> picture : Object()->GetAllBelow<SpriteRenderer>(true))
		m_parts.push_back({picture});
	Changed();
}

// A picture that is gone counts as unchanged; Measure and Hits skip it.
bool SpriteCollider::HasChanged() const {
	return std::ranges::any_of(m_parts, [](const Part &part) {
		const SpriteRenderer *picture = part.picture.Get();
		return picture && (picture->sprite != part.sprite || FlipOf(*picture) != part.flip ||
						   picture->Object()->PlaceVersion() != part.placeVersion);
	});
}

Bounds SpriteCollider::Measure() const {
	Bounds bounds;
	float z = Object()->Position().z;
	for (Part &part : m_parts) {
		if (!part.picture)
			continue;
		if (Ref<Sprite> sprite = part.picture->sprite; sprite != part.sprite) {
			part.sprite = sprite;
			part.outline = sprite ? Resources::Get<SpriteOutline>(sprite->Name()) : nullptr;
		}
		// Noted even for a picture without an outline, or HasChanged would go on reporting it.
		part.flip = FlipOf(*part.picture);
		part.placeVersion = part.picture->Object()->PlaceVersion();
		if (!part.outline)
			continue;
		Vec2 min = part.outline->bounds.min.XY(), max = part.outline->bounds.max.XY();
		// All four corners are needed, since after a turn any of them may lie outermost.
		for (Vec2 corner : {min, max, Vec2(min.x, max.y), Vec2(max.x, min.y)})
			bounds.Grow(Vec3(InWorld(*part.picture, corner), z));
	}
	return bounds;
}

bool SpriteCollider::Hits(Vec2 worldPoint) const {
	return std::ranges::any_of(m_parts, [&](const Part &part) {
		Vec2 own;
		if (!part.picture || !part.outline || !part.picture->Object()->IsActive() ||
			!ToOwnOf(*part.picture->Object(), worldPoint, own))
			return false;
		// A flip of 1 or -1 is its own inverse, so multiplying again undoes it.
		own = {own.x * part.flip.x, own.y * part.flip.y};
		// An odd count is a hit: inside the outer loop gives 1, in a hole within it 2, on an
		// island in that hole 3.
		return std::ranges::count_if(part.outline->loops, [&](const auto &loop) { return Encloses(loop, own); }) % 2 ==
			   1;
	});
}

void SpriteCollider::Describe(Description<SpriteCollider> &d) {
	d.Base<Collider>();
}
REGISTER_COMPONENT(SpriteCollider)

} // namespace engine
