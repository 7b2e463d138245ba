#pragma once

#include "engine/core/Vector.h"
#include "engine/graphics/Sprite.h"

#include <string>
#include <vector>

namespace engine {

// How a sprite falls into pieces that can move. It bears the sprite's name, and the tools cut it from the same drawing.
class Joints final : public Resource {
public:
	static constexpr const char *KIND = "joints";
	explicit Joints(std::string_view name) : Resource(name) {}

	struct Piece {
		std::string name;
		// What the piece turns about, in world units around the whole sprite's pivot.
		Vec2 joint;
		// The piece's picture, or none when it only carries others.
		Ref<Sprite> sprite;
	};
	// All pieces, from the back to the front.
	std::vector<Piece> pieces;
};

} // namespace engine
