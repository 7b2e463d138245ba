/*
 * Looks up the texts once in Awake, but asks them for their bounds anew in each test and
 * measurement, so changed words need no bookkeeping here.
 */
#include "engine/input/TextCollider.h"

#include "engine/graphics/text/TextMesh.h"

#include <algorithm>

namespace engine {

void TextCollider::Awake() {
	m_texts = Object()->GetAllBelow<TextMesh>(true);
}

bool TextCollider::Hits(Vec2 worldPoint) const {
	return std::ranges::any_of(m_texts, [&](const Ref<TextMesh> &text) {
		Vec2 own;
		return text && text->IsActiveAndEnabled() && ToOwnOf(*text->Object(), worldPoint, own) &&
			   text->LocalBounds().Contains(own);
	});
}

// Disabled texts still widen the bounds; Hits is what leaves them out.
Bounds TextCollider::Measure() const {
	Bounds bounds;
	for (const Ref<TextMesh> &text : m_texts)
		if (text)
			bounds.Grow(text->WorldBounds());
	return bounds;
}

void TextCollider::Describe(Description<TextCollider> &d) {
	d.Base<Collider>();
}
REGISTER_COMPONENT(TextCollider)

} // namespace engine
