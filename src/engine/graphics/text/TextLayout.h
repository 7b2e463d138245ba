#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector.h"
#include "engine/graphics/DrawList.h"
#include "engine/text/EnumNames.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class TextAlign { Left, Center, Right };
ENUM_NAMES(TextAlign, Left, Center, Right)

// How a text looks. All lengths are in the units of whoever draws it.
struct TextStyle {
	// The height of the letters' square, which a Chinese character fills. Lines lie 1.2 times that apart.
	float size = 40;
	Color color;
	// The width of a line around each letter; 0 for none.
	float outline = 0;
	Color outlineColor{0, 0, 0, 1};
	// How far a copy in the shadow's colour lies off; (0, 0) for none.
	Vec2 shadow;
	Color shadowColor{0, 0, 0, 0.5f};
	TextAlign align = TextAlign::Left;
	// Lines break at this width; 0 for never.
	float width = 0;
	// Lines beyond these are left out; 0 for no limit.
	int maxLines = 0;
	// Extra room between letters, and between lines.
	float letterSpacing = 0;
	float lineSpacing = 0;
	// Whether marks such as [63020B] and [-] are read or shown.
	bool marks = true;
	// Whether tags such as <b> and <link="id"> are read as well. RichText lists them.
	bool tags = false;

	friend bool operator==(const TextStyle &, const TextStyle &) = default;
};

// A text set in lines. Its size is known at once; the pictures of its letters are made ready beside the main thread.
//
// Chinese breaks between characters, Latin between words; no line begins with a closing mark or ends with an opening
// one. These marks are read: [RRGGBB] and [RRGGBBAA] give what follows a colour in place of the style's, [-] goes back
// to the one before; [b], [i], [u], [s] (struck out), [sub] and [sup] with their ends [/b] and so on;
// [url=WHERE]…[/url] makes a link. [c] and [/c] do nothing. Other brackets are plain text.
class TextLayout {
public:
	void Set(std::string_view text, const TextStyle &style);
	// Sets the text as large as it can be, up to the style's size, so that it fits; never below the smallest size.
	void SetToFit(std::string_view text, TextStyle style, Vec2 room, float smallest = 1);

	const TextStyle &Style() const { return m_style; }
	// Changes the style's colour alone, which needs no new setting.
	void SetColor(Color color) { m_style.color = color; }
	// What is left of the text without its marks.
	const std::string &PlainText() const { return m_plain; }
	// The size of all lines together. The width is that of the longest line.
	Vec2 Size() const { return m_size; }
	int LineCount() const { return int(m_lines.size()); }
	// Whether lines were left out.
	bool IsCut() const { return m_cut; }

	// Places are counted from the text's upper left, with y growing upwards: all of the text has negative y. A style
	// with a width aligns in that width; else the longest line is the measure.

	// The link at a place, or an empty text.
	std::string_view LinkAt(Vec2 place) const;
	// The character, counted in the plain text, before which a press at that place puts the caret; and back.
	size_t CharacterAt(Vec2 place) const;
	Vec2 CaretBefore(size_t character) const;

	// Adds the letters. The text's upper left lies at the origin; right and up are the steps of one unit in the world.
	// Call it for each frame: the letters' pictures may move in memory.
	void Draw(DrawList &list, Vec2 origin, Vec2 right, Vec2 up, Color tint = Color()) const;

private:
	friend class TextSetter;

	// A character of the plain text, line breaks included.
	struct Letter {
		char32_t character;
		// The pen's place on the baseline.
		float x, y;
		float size;
		float advance;
		// The letter's own colour in place of the style's, unless it is -1.
		int16_t color;
		int16_t link;
		uint8_t look;
		// The colour behind it, unless it is -1.
		int16_t ground;
		// The room that a line keeps free at its ends when it begins with this letter.
		float left, right;
	};
	struct Line {
		uint32_t first;
		uint32_t end;
		float x;
		// The height of the line's upper edge.
		float y;
		float width;
	};
	struct Brush;
	void DrawGrounds(DrawList &list, const Brush &brush) const;
	void DrawLetters(DrawList &list, const Brush &brush) const;
	void DrawStrokes(DrawList &list, const Brush &brush) const;
	const Line *LineAt(float y) const;

	TextStyle m_style;
	std::string m_plain;
	std::vector<Letter> m_letters;
	std::vector<Line> m_lines;
	std::vector<Color> m_colors;
	std::vector<std::string> m_links;
	Vec2 m_size;
	bool m_cut = false;
	// The pixels of a unit for which the letters' pictures were chosen, and what was asked for last.
	mutable float m_keptScale = 0;
	mutable float m_lastScale = 0;
	mutable Vec2 m_lastOrigin;
};

// Has the letters' pictures made ready beside the main thread, for texts that will be shown soon. Sizes are in pixels
// of the screen.
void PrepareGlyphs(std::string_view text, float pixelSize, float outlinePixels = 0);

} // namespace engine
