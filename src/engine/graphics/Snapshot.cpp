/*
 * Copies a draw list's quads in their final order, and later adds them to another list, scaled and
 * faded. The copies still need their textures, so the count of gone textures is noted at the
 * start, and any change to it ends the drawing.
 */
#include "engine/graphics/Snapshot.h"

#include "engine/graphics/Texture.h"

#include <algorithm>

namespace engine {

Snapshot::Snapshot(const DrawList &list) : m_goneTextures(Texture::GoneCount()) {
	std::vector<DrawList::Thing> things = list.m_things;
	// Things with equal keys must stay in the order they were begun.
	std::stable_sort(things.begin(), things.end(), [](const auto &a, const auto &b) { return a.key < b.key; });
	for (const DrawList::Thing &thing : things) {
		const std::vector<DrawList::QuadData> &source = thing.quads ? *thing.quads : list.m_quads;
		m_quads.insert(m_quads.end(), source.begin() + thing.firstQuad, source.begin() + thing.endQuad);
	}
}

// Any texture that goes counts, even one not shown here.
bool Snapshot::IsWhole() const {
	return m_goneTextures == Texture::GoneCount();
}

void Snapshot::Draw(DrawList &list, Vec2 middle, float scale, float alpha) const {
	if (!IsWhole())
		return;
	for (DrawList::QuadData quad : m_quads) {
		for (DrawList::Vertex &corner : quad.corners) {
			corner.x = middle.x + (corner.x - middle.x) * scale;
			corner.y = middle.y + (corner.y - middle.y) * scale;
			corner.color[3] = uint8_t(float(corner.color[3]) * std::clamp(alpha, 0.0f, 1.0f));
		}
		list.m_quads.push_back(quad);
	}
	// Stretches the last thing over the new quads. The caller must have begun one before.
	list.m_things.back().endQuad = uint32_t(list.m_quads.size());
}

} // namespace engine
