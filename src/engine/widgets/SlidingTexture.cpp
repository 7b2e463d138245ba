/*
 * Draws a sprite shifted inside the widget by cutting it at the seam and swapping the parts.
 * Offsets are kept per sprite, so each widget compares the shared one with what it showed last and
 * marks itself changed when they differ.
 */
#include "engine/widgets/SlidingTexture.h"

#include "engine/core/Description.h"
#include "engine/graphics/Sprite.h"
#include "engine/widgets/WidgetCanvas.h"

#include <array>
#include <cmath>
#include <unordered_map>

namespace engine {

namespace {

std::unordered_map<Ref<Sprite>, Vec2> s_offsets;

// A stretch of the widget, and where in the picture it begins. All are shares of the whole.
struct Stretch {
	float at;
	float length;
	float from;
};

// An offset of 0.25 shows the picture from 0.25 on over the first 0.75 of the widget, then its
// first 0.25. Through floor, -0.25 gives the seam 0.75. A whole offset leaves the second stretch
// empty.
std::array<Stretch, 2> Cut(float offset) {
	float seam = offset - std::floor(offset);
	return {{{0, 1 - seam, seam}, {1 - seam, seam, 0}}};
}

} // namespace

bool SlidingTexture::HasPicture() const {
	return bool(m_sprite);
}

Vec2 SlidingTexture::TextureOffset() const {
	auto found = s_offsets.find(m_sprite);
	return found == s_offsets.end() ? Vec2{} : found->second;
}

void SlidingTexture::SetTextureOffset(Vec2 offset) {
	s_offsets[m_sprite] = offset;
}

void SlidingTexture::LateUpdate() {
	if (m_shownOffset == TextureOffset())
		return;
	m_shownOffset = TextureOffset();
	MarkChanged();
}

void SlidingTexture::Draw(WidgetCanvas &canvas) {
	if (!m_sprite)
		return;
	Rect all = LocalRect(), picture = m_sprite->TextureRect();
	// Two stretches each way make up to four quads; empty ones are left out.
	for (Stretch x : Cut(m_shownOffset.x))
		for (Stretch y : Cut(m_shownOffset.y))
			if (x.length > 0 && y.length > 0)
				canvas.Quad(
					*m_sprite->Source(),
					{all.x + x.at * all.width, all.y + y.at * all.height, x.length * all.width, y.length * all.height},
					{picture.x + x.from * picture.width, picture.y + y.from * picture.height, x.length * picture.width,
					 y.length * picture.height},
					Color_().WithAlpha(1));
}

void SlidingTexture::Describe(Description<SlidingTexture> &d) {
	d.Base<Widget>();
	d.Field("sprite", &SlidingTexture::m_sprite);
}

REGISTER_COMPONENT(SlidingTexture)

} // namespace engine
