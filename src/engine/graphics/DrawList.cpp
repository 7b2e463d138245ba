/*
 * Turns what the shown sources draw into quads for one camera, and gives each thing a number to be
 * sorted by; the sorting itself happens elsewhere. DrawAll asks the sources in turn. A source
 * calls Begin, which stores the key and the material's numbers, and then Quad or Fill, which drop
 * or cut what lies outside and pass the rest to Add. Clip and fade belong to the thing begun last,
 * so they must be set after Begin. A Record lets an unchanged source put its earlier things into
 * the list again without drawing.
 */
#include "engine/graphics/DrawList.h"

#include "engine/core/Guard.h"
#include "engine/graphics/SortingLayers.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/graphics/text/Glyphs.h"

#include <algorithm>
#include <bit>
#include <cmath>

namespace engine {

namespace {

// One number that sorts like all parts of the order.
uint64_t KeyOf(const DrawOrder &order) {
	// A float's bits sort like the number once the negative ones are turned around. The farther comes first.
	uint32_t bits = std::bit_cast<uint32_t>(order.depth + 0.0f);
	// Adding 0 above has made a negative zero positive, so both zeros sort alike. Depth 1 gives
	// 0x407FFFFF here and depth 2 gives 0x3FFFFFFF, so the farther one has the smaller key.
	uint32_t nearness = ~(bits & 0x80000000 ? ~bits : bits | 0x80000000);

	// From the top: 1 bit for over the interface, 16 for the queue, 5 for the sorting layer, 16
	// for the order and 26 for the nearness, 64 in all. Each part is clamped to its bits, or it
	// would spill into the part above.
	uint64_t key = order.sortingLayer >= SortingLayers::FIRST_OVER_INTERFACE;
	key = key << 16 | uint64_t(std::clamp(order.queue, 0, RenderQueue::LAST));
	key = key << 5 | uint64_t(std::clamp(order.sortingLayer, 0, 31));
	key = key << 16 | uint64_t(std::clamp(order.order, -32768, 32767) + 32768);
	// The lowest 6 bits of the depth find no room, so depths that differ only there count as
	// equal.
	return key << 26 | nearness >> 6;
}

// The limit of 30 keeps the result within 16 bits: 30 becomes 30000, and 32767 is the most they
// hold.
int16_t Thousandths(float factor) {
	return int16_t(std::lround(std::clamp(factor, -30.0f, 30.0f) * 1000));
}

// Adding a half rounds to the nearest: 0.5 gives 127.5, and so 128.
uint8_t Byte(float channel) {
	return uint8_t(std::clamp(channel, 0.0f, 1.0f) * 255 + 0.5f);
}

DrawVertex Between(const DrawVertex &a, const DrawVertex &b, float t) {
	return {Lerp(a.position, b.position, t), Lerp(a.texture, b.texture, t), Lerp(a.color, b.color, t)};
}

// The part of a shape on one side of a line along an axis.
std::vector<DrawVertex> Cut(const std::vector<DrawVertex> &shape, float Vec2::*axis, float edge, float side) {
	std::vector<DrawVertex> rest;
	// Walks around the edges, the last one leading back to the first corner. With side 1 the
	// greater coordinates stay, with -1 the smaller ones. An empty shape stays empty.
	for (size_t i = 0; i < shape.size(); i++) {
		const DrawVertex &from = shape[i], &to = shape[(i + 1) % shape.size()];
		float a = (from.position.*axis - edge) * side, b = (to.position.*axis - edge) * side;
		if (a >= 0)
			rest.push_back(from);
		// The edge crosses the line, so a new corner goes there. With a = 1 and b = -3 it lies at
		// 1 / 4 of the way. The signs differ, so the divisor is never 0.
		if ((a >= 0) != (b >= 0))
			rest.push_back(Between(from, to, a / (a - b)));
	}
	return rest;
}

// A texture gives its pixels away, so each connection to the graphics card has its own.
const Texture &White() {
	static std::unique_ptr<Texture> white;
	static unsigned context;
	if (!white || context != Window::Context()) {
		white = std::make_unique<Texture>("White", Picture{4, 4, std::vector<uint8_t>(64, 255)});
		context = Window::Context();
	}
	return *white;
}

} // namespace

void DrawList::Reset(uint32_t layers, const Bounds &view, float pixelsPerUnit) {
	m_layers = layers;
	m_view = view;
	m_pixelsPerUnit = pixelsPerUnit;
	m_things.clear();
	m_quads.clear();
}

void DrawList::Begin(const DrawOrder &order, const Material &material) {
	// The thing starts out empty, its first and end quad being the same; Add moves the end on.
	m_things.push_back({KeyOf(order), uint32_t(m_quads.size()), uint32_t(m_quads.size()), nullptr});
	// Taking off the floor brings any angle into one turn: -90 degrees are -0.25 turns, then 0.75,
	// and 24575 is stored. Even if rounding yields a full 1, 32767 still fits.
	float turns = material.Hue() / 360;
	m_hue = int16_t((turns - std::floor(turns)) * 32767);
	m_saturation = Thousandths(material.Saturation());
	m_value = Thousandths(material.Value());
	m_unit = material.additive ? 16 : 0;
	m_textureOffset = material.textureOffset;
	m_textureScale = material.textureScale;
	m_movesTexture = m_textureOffset != Vec2() || m_textureScale != Vec2{1, 1};
	m_clip.reset();
	m_alpha = 1;
}

void DrawList::Quad(const Texture &texture, const DrawVertex (&corners)[4]) {
	if (m_alpha <= 0)
		return;
	// The corners may be turned, so their upright bounding box is compared. It can let through a
	// quad that only comes near, but drops none that would be seen.
	Vec2 low = corners[0].position, high = low;
	for (int i = 1; i < 4; i++) {
		Vec2 at = corners[i].position;
		low = {std::min(low.x, at.x), std::min(low.y, at.y)};
		high = {std::max(high.x, at.x), std::max(high.y, at.y)};
	}
	if (high.x < m_view.min.x || low.x > m_view.max.x || high.y < m_view.min.y || low.y > m_view.max.y)
		return;
	if (m_clip) {
		// A quad that merely touches the clip's edge has no area inside and is dropped.
		if (high.x <= m_clip->x || low.x >= m_clip->x + m_clip->width || high.y <= m_clip->y ||
			low.y >= m_clip->y + m_clip->height)
			return;
		if (low.x < m_clip->x || high.x > m_clip->x + m_clip->width || low.y < m_clip->y ||
			high.y > m_clip->y + m_clip->height) {
			AddClipped(texture, corners);
			return;
		}
	}
	Add(texture, {&corners[0], &corners[1], &corners[2], &corners[3]});
}

void DrawList::Quad(const Texture &texture, const Vec2 (&corners)[4], const Rect &part, Color color) {
	Quad(texture, {{corners[0], {part.x, part.y}, color},
				   {corners[1], {part.x + part.width, part.y}, color},
				   {corners[2], {part.x + part.width, part.y + part.height}, color},
				   {corners[3], {part.x, part.y + part.height}, color}});
}

void DrawList::Fill(const Vec2 (&corners)[4], Color color) {
	Quad(White(), corners, {0.5f, 0.5f, 0, 0}, color);
}

// Needs a thing begun before, as it extends the last one. The texture is kept as a bare pointer,
// so it must live until the list has been drawn.
void DrawList::Add(const Texture &texture, const DrawVertex *const (&corners)[4]) {
	QuadData &quad = m_quads.emplace_back();
	quad.texture = &texture;
	for (int i = 0; i < 4; i++) {
		const DrawVertex &corner = *corners[i];
		// With an offset of 0 and a scale of 0.5, y from 0 to 1 becomes 0.5 to 1, which is the
		// lower half of the texture.
		Vec2 place = corner.texture;
		// The window's offset grows upwards, places in the texture downwards.
		if (m_movesTexture)
			place = {m_textureOffset.x + place.x * m_textureScale.x,
					 1 - m_textureOffset.y - (1 - place.y) * m_textureScale.y};
		quad.corners[i] = {
			corner.position.x,
			corner.position.y,
			place.x,
			place.y,
			{Byte(corner.color.r), Byte(corner.color.g), Byte(corner.color.b), Byte(corner.color.a * m_alpha)},
			m_hue,
			m_saturation,
			m_value,
			m_unit};
	}
	m_things.back().endQuad = uint32_t(m_quads.size());
}

std::vector<DrawList::Corners> DrawList::CutOut(const Rect &area, const DrawVertex (&corners)[4]) {
	// Four cuts, one for each side of the area, each working on what the last one left. Places in
	// the texture and colours are cut along with the positions.
	std::vector<DrawVertex> shape(std::begin(corners), std::end(corners));
	shape = Cut(shape, &Vec2::x, area.x, 1);
	shape = Cut(shape, &Vec2::x, area.x + area.width, -1);
	shape = Cut(shape, &Vec2::y, area.y, 1);
	shape = Cut(shape, &Vec2::y, area.y + area.height, -1);
	// What is left has up to eight corners; two of its triangles make a quad.
	std::vector<Corners> quads;
	// All quads fan out from corner 0. Eight corners give 0 1 2 3, 0 3 4 5 and 0 5 6 7. With five,
	// the second is 0 3 4 4, its last corner doubled to make a triangle. Fewer than three corners
	// give nothing.
	for (size_t i = 2; i < shape.size(); i += 2)
		quads.push_back({{shape[0], shape[i - 1], shape[i], shape[std::min(i + 1, shape.size() - 1)]}});
	return quads;
}

void DrawList::AddClipped(const Texture &texture, const DrawVertex (&corners)[4]) {
	for (const Corners &quad : CutOut(*m_clip, corners))
		Add(texture, {&quad.at[0], &quad.at[1], &quad.at[2], &quad.at[3]});
}

bool DrawList::Repeat(const Record &record, bool changed) {
	if (changed || !record.m_isKept || record.m_view != m_view || record.m_pixelsPerUnit != m_pixelsPerUnit ||
		record.m_goneTextures != Texture::GoneCount())
		return false;
	// Only the things are copied. Their quads stay in the record, which must therefore outlive the
	// drawing of this list.
	m_things.insert(m_things.end(), record.m_things.begin(), record.m_things.end());
	return true;
}

// What changes in every frame isn't worth the copy, so only what was drawn alike before is kept.
void DrawList::Keep(Record &record, bool changed, size_t firstThing, size_t firstQuad) {
	// Compared before the record takes over the new view below. A source that changes once is
	// drawn in that frame, drawn again and kept in the next, and repeated from the third on.
	bool isSteady = !changed && record.m_view == m_view && record.m_pixelsPerUnit == m_pixelsPerUnit;
	record.m_view = m_view;
	record.m_pixelsPerUnit = m_pixelsPerUnit;
	// The kept quads point at textures, so Repeat refuses the record once this count has moved on.
	record.m_goneTextures = Texture::GoneCount();
	// Letters that are still being made have to be looked for again.
	record.m_isKept = isSteady && !Glyphs::AreMissing();
	if (!record.m_isKept)
		return;
	record.m_quads.assign(m_quads.begin() + std::ptrdiff_t(firstQuad), m_quads.end());
	record.m_things.assign(m_things.begin() + std::ptrdiff_t(firstThing), m_things.end());
	// Places in the list become places in the record: if its first quad was 100, a thing from 104
	// to 106 now goes from 4 to 6.
	for (Thing &thing : record.m_things) {
		thing.firstQuad -= uint32_t(firstQuad);
		thing.endQuad -= uint32_t(firstQuad);
		thing.quads = &record.m_quads;
	}
}

std::vector<DrawSource *> &DrawSource::Shown() {
	static std::vector<DrawSource *> shown;
	return shown;
}

void DrawSource::DrawAll(DrawList &list) {
	std::vector<DrawSource *> &shown = Shown();
	// Counted outside the guard and raised before each call, so after an exception the loop goes
	// on with the source behind the one that threw. The size is read anew each time, as a source
	// may show others while it draws.
	size_t next = 0;
	while (next < shown.size())
		Guarded("drawing", [&] {
			while (next < shown.size())
				if (DrawSource *source = shown[next++])
					source->Draw(list);
		});
}

// What came first stays first.
void DrawSource::CloseGaps() {
	if (!s_hasGaps)
		return;
	std::vector<DrawSource *> &shown = Shown();
	std::erase(shown, nullptr);
	// Places count from 1, because 0 means hidden.
	for (size_t i = 0; i < shown.size(); i++)
		shown[i]->m_place = uint32_t(i + 1);
	s_hasGaps = false;
}

void DrawSource::Show() {
	if (!m_place) {
		// Whoever is shown again after hiding goes to the end, behind those that stayed.
		Shown().push_back(this);
		m_place = uint32_t(Shown().size());
	}
}

void DrawSource::Hide() {
	if (m_place) {
		// The slot is emptied and not erased, so the places of the others stay right, even while
		// DrawAll is walking the list.
		Shown()[m_place - 1] = nullptr;
		m_place = 0;
		s_hasGaps = true;
	}
}

} // namespace engine
