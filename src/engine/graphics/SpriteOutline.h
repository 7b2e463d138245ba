#pragma once

#include "engine/core/Vector.h"
#include "engine/resources/Resources.h"

#include <vector>

namespace engine {

// The line around what is seen of a sprite, with a little margin. It bears the sprite's name, and the tools trace it.
class SpriteOutline final : public Resource {
public:
	static constexpr const char *KIND = "outline";
	explicit SpriteOutline(std::string_view name) : Resource(name) {}

	// The corners of each closed line, in world units around the pivot. A loop inside another one is a hole.
	std::vector<std::vector<Vec2>> loops;
	Bounds bounds;
};

} // namespace engine
