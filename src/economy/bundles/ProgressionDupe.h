#pragma once

#include "engine/core/Component.h"

namespace engine {
class SpriteRenderer;
}

// The parts of a glass case that HwProgressionDupeController shows and breaks.
class ProgressionDupe : public engine::Component {
public:
	static void Describe(engine::Description<ProgressionDupe> &d);

	engine::Ref<engine::SpriteRenderer> glass;
	engine::Ref<engine::SpriteRenderer> cracks;
	// The shards fly out of it.
	engine::Ref<engine::SceneObject> explosionParent;
	bool isShattering = false;
};
