#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector.h"
#include "engine/graphics/Material.h"

#include <cstdint>
#include <optional>
#include <vector>

namespace engine {

class Texture;
class Sprite;

// The place of a thing among all that its camera draws. What decides, in this order: whether its sorting layer lies
// over the interface, the queue, the sorting layer, the order in it, the depth (the farther is drawn first), and at
// last who came first.
struct DrawOrder {
	int queue = RenderQueue::DEFAULT;
	int sortingLayer = 0;
	int order = 0;
	// The world's z.
	float depth = 0;
};

// A corner of a quad.
struct DrawVertex {
	// The corner's place in the world.
	Vec2 position;
	// The corner's place in the texture, from 0 to 1; y counts from the top.
	Vec2 texture;
	Color color;
};

// What a camera draws in one frame: textured quads, put in order and then handed over in few calls, whatever their
// textures, materials and clips are.
class DrawList {
public:
	struct Corners {
		DrawVertex at[4];
	};
	// The part of a quad that lies in the area, as quads.
	static std::vector<Corners> CutOut(const Rect &area, const DrawVertex (&corners)[4]);

	// Begins anew, for a camera.
	void Reset(uint32_t layers, const Bounds &view, float pixelsPerUnit);
	// Whether the camera draws that layer.
	bool Draws(int layer) const { return m_layers >> (layer & 31) & 1; }
	// What the camera sees of the world. Whoever lies outside may save the work.
	const Bounds &View() const { return m_view; }
	float PixelsPerUnit() const { return m_pixelsPerUnit; }

	// Begins a thing: the quads that follow have this place in the order, and keep their own order among themselves.
	void Begin(const DrawOrder &order, const Material &material = *Material::Default());
	// Cuts off what lies outside, from here on and until the next Begin.
	void Clip(const std::optional<Rect> &area) { m_clip = area; }
	// Lets what lies below show through, for as long.
	void Fade(float alpha) { m_alpha = alpha; }

	// The corners go around: lower left, lower right, upper right, upper left.
	void Quad(const Texture &texture, const DrawVertex (&corners)[4]);
	void Quad(const Texture &texture, const Vec2 (&corners)[4], const Rect &part, Color color);
	// A plain rectangle of one colour.
	void Fill(const Vec2 (&corners)[4], Color color);
	size_t QuadCount() const { return m_quads.size(); }

	// What a source has drawn. As long as it looks the same, it is kept and needs no drawing.
	class Record;
	// Draws what the record holds, or calls `draw` and takes down what it adds: after a change, and whenever the camera
	// has moved.
	template <class F>
	void Draw(Record &record, bool changed, F &&draw) {
		if (Repeat(record, changed))
			return;
		size_t firstThing = m_things.size(), firstQuad = m_quads.size();
		draw();
		Keep(record, changed, firstThing, firstQuad);
	}

private:
	friend class Batcher;
	friend class Snapshot;

	struct Vertex {
		float x, y, u, v;
		uint8_t color[4];
		// A turn is 32768, and what multiplies is in thousandths.
		int16_t hue, saturation, value;
		// The texture's place among those of its draw call; 16 more for what adds its light.
		int16_t unit;
	};
	struct QuadData {
		Vertex corners[4];
		const Texture *texture;
	};
	struct Thing {
		uint64_t key;
		uint32_t firstQuad;
		uint32_t endQuad;
		// Where its quads are, if not in this list.
		const std::vector<QuadData> *quads = nullptr;
	};

	bool Repeat(const Record &record, bool changed);
	void Keep(Record &record, bool changed, size_t firstThing, size_t firstQuad);

	void Add(const Texture &texture, const DrawVertex *const (&corners)[4]);
	void AddClipped(const Texture &texture, const DrawVertex (&corners)[4]);

	uint32_t m_layers = ~0u;
	Bounds m_view;
	float m_pixelsPerUnit = 1;

	std::vector<Thing> m_things;
	std::vector<QuadData> m_quads;

	// What follows belongs to the thing that was begun last.
	std::optional<Rect> m_clip;
	float m_alpha = 1;
	Vec2 m_textureOffset;
	Vec2 m_textureScale{1, 1};
	bool m_movesTexture = false;
	int16_t m_hue = 0;
	int16_t m_saturation = 0;
	int16_t m_value = 0;
	int16_t m_unit = 0;
};

// What was drawn once and is kept, so that a source that hasn't changed needn't draw it again.
class DrawList::Record {
private:
	friend class DrawList;

	std::vector<Thing> m_things;
	std::vector<QuadData> m_quads;
	bool m_isKept = false;
	// What the camera saw, and how large, when the record was last drawn, kept or not.
	Bounds m_view;
	float m_pixelsPerUnit = 0;
	uint32_t m_goneTextures = 0;
};

// Something that cameras ask for its quads in each frame while it is shown. Renderers are this, and so is whatever else
// draws by itself, such as a panel of widgets.
class DrawSource {
public:
	// Adds what it shows to the list. Called once for each camera.
	virtual void Draw(DrawList &list) = 0;

	// Asks all that are shown. One that throws is reported and left out.
	static void DrawAll(DrawList &list);
	// Those that were hidden leave gaps among the others. Called once a frame, also when nothing is drawn.
	static void CloseGaps();

protected:
	DrawSource() = default;
	DrawSource(const DrawSource &) = delete;
	DrawSource &operator=(const DrawSource &) = delete;
	virtual ~DrawSource() { Hide(); }

	void Show();
	void Hide();

private:
	static std::vector<DrawSource *> &Shown();
	static inline bool s_hasGaps = false;
	// The place among the shown ones, counted from 1.
	uint32_t m_place = 0;
};

} // namespace engine
