#pragma once

#include "engine/input/Colliders.h"

#include <vector>

namespace engine {

class TextMesh;

// Is hit on the lines of the texts on and below its object, as they are at that moment: in any language, and however
// near the view is.
class TextCollider final : public Collider {
public:
	static void Describe(Description<TextCollider> &d);

private:
	void Awake() override;
	// Words, places and sizes change without a word to the collider.
	bool HasChanged() const override { return true; }
	bool Hits(Vec2 worldPoint) const override;
	Bounds Measure() const override;

	std::vector<Ref<TextMesh>> m_texts;
};

} // namespace engine
