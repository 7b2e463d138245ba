#pragma once

#include "engine/graphics/DrawList.h"
#include "engine/graphics/Texture.h"

#include <cstddef>
#include <string>
#include <utility>
#include <vector>

namespace engine {

// Puts the things of a draw list in order and hands them to the graphics card, up to sixteen textures at a time:
// things, creatures and effects stand between each other, and together fill more than eight pages. One shader serves
// all; it comes in a few versions, so that plain sprites don't pay for what they don't use.
//
// A software renderer reads every texture of a call for each pixel, and works out both sides of every choice. Calls
// cost it little, so each has one texture there, and quads with changed colours have calls of their own.
class Batcher {
public:
	static constexpr int TEXTURES = 16;

	Batcher();
	~Batcher();

	void Draw(DrawList &list);
	// Has the driver make one more version of the shader, before a frame needs it. False when all are made.
	bool PrepareNext();

	int drawCalls = 0;
	int quads = 0;
	// Spent in calls to the driver.
	double driverSeconds = 0;

private:
	struct Shader {
		unsigned program = 0;
		int view = -1;
	};
	// The shaders by the number of their textures, without and with changed colours.
	Shader m_shaders[TEXTURES][2];

	static Shader Compile(int textures, bool colors);
	void Flush(const Bounds &view);

	unsigned m_vertices = 0;
	unsigned m_indices = 0;
	std::vector<std::pair<uint64_t, uint32_t>> m_order;
	std::vector<DrawList::Vertex> m_batch;
	const Texture *m_textures[TEXTURES];
	int m_textureCount = 0;
	const bool m_isSoftware;
	const int m_mostTextures;
	bool m_colors = false;
	int m_prepared = 0;
	Texture m_blankPicture{"Blank picture", Picture{2, 2, std::vector<uint8_t>(16)}};
	Texture m_blankLetters{"Blank letters", 2, 2};
};

} // namespace engine
