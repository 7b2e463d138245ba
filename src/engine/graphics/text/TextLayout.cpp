/*
 * Sets a text in lines, draws it, and tells which link, character or caret belongs to a place in
 * it. TextSetter fills the letters, lines and colours, and all else reads them, so Set or SetToFit
 * comes first. Draw notes the scale at which a text rests, by the style's size, and the next Set
 * of that size orders pictures for that scale ahead of the first frame. A picture that isn't ready
 * is replaced by another size or left out, so drawing looks it up anew each time.
 */
#include "engine/graphics/text/TextLayout.h"

#include "engine/graphics/Texture.h"
#include "engine/graphics/Window.h"
#include "engine/graphics/text/Glyphs.h"
#include "engine/graphics/text/TextSetter.h"

#include <algorithm>
#include <cmath>
#include <map>

namespace engine {

namespace {

// Texts of one size are mostly shown at one scale, so the last one tells which letters the next text will need.
std::map<float, float> &ScaleOfSize() {
	static std::map<float, float> scales;
	return scales;
}

// Thin outlines stay visible: 0.2 units at scale 2 are 0.4 pixels, which round to 0 and are raised
// to 1. The result is 0 only without an outline, and Glyphs takes 0 for the letter itself.
int OutlinePixels(float width, float scale) {
	return width > 0 ? std::clamp(int(std::lround(width * scale)), 1, 16) : 0;
}

void AskForGlyphs(std::string_view text, float pixelSize, float outlinePixels, bool atOnce) {
	// Prepare would start the worker's thread, though there is no window to draw in.
	if (!Window::IsOpen())
		return;
	int size = Glyphs::KeptSize(pixelSize);
	Glyphs::Prepare(text, size, 0, atOnce);
	// The width is in pixels already, hence the scale of 1. It must round as in Draw, or the
	// pictures made wouldn't be those looked for.
	if (outlinePixels > 0)
		Glyphs::Prepare(text, size, OutlinePixels(outlinePixels, 1), atOnce);
}

} // namespace

void TextLayout::Set(std::string_view text, const TextStyle &style) {
	m_style = style;
	TextSetter(*this).Set(text);
	// From 0, the next Draw takes over whatever scale it finds.
	m_keptScale = 0;
	auto scale = ScaleOfSize().find(style.size);
	if (scale != ScaleOfSize().end()) {
		m_keptScale = scale->second;
		AskForGlyphs(m_plain, style.size * m_keptScale, style.outline * m_keptScale, true);
	}
}

// Halves the range between the sizes, setting the whole text at each step; from 40 down to 1 that
// takes 7 steps, until the range is below 0.4. If nothing fits, the smallest size is used and the
// text may still exceed the room.
void TextLayout::SetToFit(std::string_view text, TextStyle style, Vec2 room, float smallest) {
	auto fits = [&](float size) {
		m_style = style;
		m_style.size = size;
		TextSetter(*this).Set(text);
		return m_size.x <= room.x * 1.0001f && m_size.y <= room.y * 1.0001f && !m_cut;
	};
	style.width = room.x;
	if (!fits(style.size)) {
		float low = std::min(smallest, style.size), high = style.size;
		while (high - low > style.size * 0.01f) {
			float middle = (low + high) / 2;
			(fits(middle) ? low : high) = middle;
		}
		style.size = low;
	}
	// The last trial may have been one that didn't fit, and trials order no pictures.
	Set(text, style);
}

// Relies on lines running from top to bottom: the last one whose upper edge is above y wins. Above
// the text that is the first line, below it the last; null comes only without lines.
const TextLayout::Line *TextLayout::LineAt(float y) const {
	const Line *found = nullptr;
	for (const Line &line : m_lines)
		if (!found || y < line.y)
			found = &line;
	return found;
}

std::string_view TextLayout::LinkAt(Vec2 place) const {
	const Line *line = LineAt(place.y);
	// LineAt also answers for places above and below the text, where no link may be hit.
	if (!line || place.y > 0 || place.y < -m_size.y)
		return {};
	for (uint32_t i = line->first; i < line->end; i++)
		if (const Letter &letter = m_letters[i]; place.x >= letter.x && place.x < letter.x + letter.advance)
			return letter.link >= 0 ? std::string_view(m_links[size_t(letter.link)]) : std::string_view();
	return {};
}

size_t TextLayout::CharacterAt(Vec2 place) const {
	const Line *line = LineAt(place.y);
	if (!line)
		return 0;
	uint32_t i = line->first;
	// A letter at x 10 with advance 20 has its middle at 20: a press at 19 puts the caret before
	// it, one at 21 behind it. A line break is never passed, as the caret would land on the next
	// line.
	while (i < line->end && m_letters[i].character != '\n' && place.x > m_letters[i].x + m_letters[i].advance / 2)
		i++;
	return i;
}

Vec2 TextLayout::CaretBefore(size_t character) const {
	if (m_lines.empty())
		return {};
	const Line *line = &m_lines[0];
	// An index that ends one line and begins the next goes to the later line.
	for (const Line &next : m_lines)
		if (next.first <= character)
			line = &next;
	float x = line->x;
	for (size_t i = line->first; i < std::min<size_t>(character, line->end); i++)
		x += m_letters[i].advance;
	return {x, line->y};
}

// What the letters are drawn with, and where.
struct TextLayout::Brush {
	Vec2 origin, right, up;
	// Pixels of a unit, for which the pictures are chosen.
	float scale;
	int outline;
	// One colour for all letters; without it each has its own.
	const Color *color;
	Color tint;
	// Where the screen's pixels begin; their size is 0 when the letters needn't keep to them.
	Vec2 pixelOrigin;
	float pixel;

	Vec2 At(float x, float y) const { return origin + right * x + up * y; }
	// With pixels of 0.5 from an origin of 0, 1.3 is 2.6 pixels, rounds to 3 and becomes 1.5.
	Vec2 OnPixel(Vec2 point) const {
		if (pixel <= 0)
			return point;
		Vec2 pixels = (point - pixelOrigin) / pixel;
		return pixelOrigin + Vec2{std::round(pixels.x), std::round(pixels.y)} * pixel;
	}
};

void TextLayout::DrawGrounds(DrawList &list, const Brush &brush) const {
	for (const Line &line : m_lines)
		for (uint32_t i = line.first; i < line.end; i++)
			if (const Letter &letter = m_letters[i]; letter.ground >= 0 && letter.advance > 0) {
				float high = letter.y + Glyphs::BASELINE * letter.size, low = high - Glyphs::LINE_HEIGHT * letter.size;
				list.Fill({brush.At(letter.x, low), brush.At(letter.x + letter.advance, low),
						   brush.At(letter.x + letter.advance, high), brush.At(letter.x, high)},
						  m_colors[size_t(letter.ground)] * brush.tint);
			}
}

void TextLayout::DrawLetters(DrawList &list, const Brush &brush) const {
	for (const Line &line : m_lines)
		for (uint32_t i = line.first; i < line.end; i++) {
			const Letter &letter = m_letters[i];
			if (letter.character <= ' ')
				continue;
			Glyphs::Glyph glyph =
				Glyphs::Find(letter.character, Glyphs::KeptSize(letter.size * brush.scale), brush.outline);
			if (!glyph.texture)
				continue;
			// The style's alpha also applies to letters with their own colour, so that SetColor
			// can fade the whole text.
			Color own =
				letter.color >= 0
					? m_colors[size_t(letter.color)].WithAlpha(m_colors[size_t(letter.color)].a * m_style.color.a)
					: m_style.color;
			Color color = (brush.color ? *brush.color : own) * brush.tint;
			Vec2 pen = brush.OnPixel(brush.At(letter.x, letter.y));
			Vec2 right = brush.right * letter.size, up = brush.up * letter.size;
			// The slant turns about the baseline: at size 40 a point 10 above it moves 2 to the
			// right, one 10 below it 2 to the left.
			Vec2 lean = letter.look & ITALIC ? right * 0.2f : Vec2();
			const Rect &place = glyph.place;
			Vec2 low = right * place.x + (up + lean) * place.y, high = low + (up + lean) * place.height;
			Vec2 width = right * place.width;
			// Bold letters are drawn twice, side by side.
			for (int stroke = 0; stroke <= (letter.look & BOLD ? 1 : 0); stroke++) {
				Vec2 at = pen + right * (float(stroke) * 0.04f);
				list.Quad(*glyph.texture, {at + low, at + low + width, at + high + width, at + high}, glyph.part,
						  color);
			}
		}
}

void TextLayout::DrawStrokes(DrawList &list, const Brush &brush) const {
	constexpr std::pair<LetterLook, float> STROKES[] = {{UNDERLINED, -0.14f}, {STRUCK, 0.3f}};
	for (const Letter &letter : m_letters)
		for (const auto &[look, height] : STROKES)
			if (letter.look & look && letter.character != '\n') {
				float low = letter.y + height * letter.size, high = low + 0.06f * letter.size;
				Color color = letter.color >= 0 ? m_colors[size_t(letter.color)] : m_style.color;
				// Across letters with an outline nobody would see a line in their own colour.
				if (look == STRUCK && m_style.outline > 0)
					color = m_style.outlineColor;
				list.Fill({brush.At(letter.x, low), brush.At(letter.x + letter.advance, low),
						   brush.At(letter.x + letter.advance, high), brush.At(letter.x, high)},
						  color * brush.tint);
			}
}

void TextLayout::Draw(DrawList &list, Vec2 origin, Vec2 right, Vec2 up, Color tint) const {
	if (m_letters.empty() || tint.a <= 0)
		return;
	Bounds around;
	// An aligned text may lie anywhere within the style's width, not just in its first m_size.x
	// units.
	float width = std::max(m_style.width, m_size.x);
	for (Vec2 corner : {Vec2{0, 0}, Vec2{width, 0}, Vec2{0, -m_size.y}, Vec2{width, -m_size.y}})
		around.Grow(Vec3(origin + right * corner.x + up * corner.y));
	if (!around.Overlaps(list.View()))
		return;
	float scale = up.Length() * list.PixelsPerUnit();
	// Resting means the same scale and origin as in the last Draw that was in view. A layout drawn
	// at two places in turn never rests.
	bool rests = scale == m_lastScale && origin == m_lastOrigin;
	m_lastScale = scale;
	m_lastOrigin = origin;
	// While a text grows or shrinks a little, it keeps its letters.
	if (rests || scale < m_keptScale * 0.7f || scale > m_keptScale * 1.2f)
		m_keptScale = scale;
	// Only a resting scale is noted, or Set would order pictures for sizes an animation merely
	// passes through.
	if (rests)
		ScaleOfSize()[m_style.size] = scale;

	Brush brush{origin, right, up, m_keptScale, 0, nullptr, tint, list.View().min.XY(), 0};
	// Only resting, upright text keeps to whole pixels; moving letters would jump from one to the
	// next.
	if (rests && right.y == 0 && up.x == 0 && right.x > 0)
		brush.pixel = 1 / list.PixelsPerUnit();
	if (m_style.tags)
		DrawGrounds(list, brush);
	if (m_style.shadow != Vec2()) {
		Brush shadow = brush;
		shadow.origin = brush.At(m_style.shadow.x, m_style.shadow.y);
		shadow.color = &m_style.shadowColor;
		DrawLetters(list, shadow);
	}
	if (m_style.outline > 0) {
		Brush outline = brush;
		outline.outline = OutlinePixels(m_style.outline, m_keptScale);
		outline.color = &m_style.outlineColor;
		DrawLetters(list, outline);
	}
	DrawLetters(list, brush);
	DrawStrokes(list, brush);
}

void PrepareGlyphs(std::string_view text, float pixelSize, float outlinePixels) {
	AskForGlyphs(text, pixelSize, outlinePixels, false);
}

} // namespace engine
