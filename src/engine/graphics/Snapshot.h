#pragma once

#include "engine/graphics/DrawList.h"

namespace engine {

// Keeps what a draw list holds, to draw it again when its sources are gone.
class Snapshot {
public:
	explicit Snapshot(const DrawList &list);

	// Whether all that it shows is still there. Without it, it draws nothing.
	bool IsWhole() const;
	// As one thing, at the place in the order that was begun last; scaled around a point.
	void Draw(DrawList &list, Vec2 middle, float scale, float alpha) const;

private:
	std::vector<DrawList::QuadData> m_quads;
	uint32_t m_goneTextures;
};

} // namespace engine
