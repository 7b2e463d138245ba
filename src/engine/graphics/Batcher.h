#pragma once

#include "engine/graphics/DrawList.h"

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

namespace engine {

// Puts the things of a draw list in order and hands them to the graphics card, up to eight textures at a time. One
// shader serves all; it comes in a few versions, so that plain sprites don't pay for what they don't use.
class Batcher {
public:
	static constexpr int TEXTURES = 8;

	Batcher();
	~Batcher();

	void Draw(DrawList &list);

	int drawCalls = 0;
	int quads = 0;
	// Spent in calls to the driver.
	double driverSeconds = 0;

private:
	struct Shader {
		unsigned program = 0;
		int view = -1;
	};
	// By the number of textures (1, 2, 4, 8), without and with changed colours.
	Shader m_shaders[4][2];

	static Shader Compile(int textures, bool colors);
	void Flush(const DrawList &list);

	unsigned m_vertices = 0;
	unsigned m_indices = 0;
	std::vector<std::pair<uint64_t, uint32_t>> m_order;
	std::vector<DrawList::Vertex> m_batch;
	const Texture *m_textures[TEXTURES];
	int m_textureCount = 0;
	bool m_colors = false;
};

} // namespace engine
