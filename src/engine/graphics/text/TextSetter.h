#pragma once

#include "engine/graphics/text/TextLayout.h"

#include <optional>

namespace engine {

// How a letter is drawn apart from its size and colour.
enum LetterLook : uint8_t { BOLD = 1, ITALIC = 2, UNDERLINED = 4, STRUCK = 8 };

// Reads a text's marks and breaks it into lines.
class TextSetter {
public:
	explicit TextSetter(TextLayout &layout) : m_layout(layout), m_style(layout.m_style) {}
	void Set(std::string_view text);

private:
	using Letter = TextLayout::Letter;
	using Line = TextLayout::Line;

	void ReadLetters(std::string_view text);
	// Takes a mark at the place and answers its length, or 0 when there is none.
	size_t ReadMark(std::string_view text);
	bool ReadLookMark(std::string_view name, bool begins);
	// Takes a tag at the place and answers its length, or 0 when there is none.
	size_t ReadTag(std::string_view text);
	// Both answer false for what is no such tag.
	bool OpenTag(std::string_view name, std::string_view value);
	bool CloseTag(std::string_view name);
	// A number, alone or with "%" of the width or "em" after it.
	std::optional<float> ReadLength(std::string_view text) const;
	// Gives the colour's number.
	int16_t KeepColor(Color color);
	void BreakLines();
	// Where the line that begins there ends.
	size_t LineEnd(size_t first, float room) const;
	// The lines of the paragraph that begins there; 0 when a word would have to be cut.
	int CountLines(size_t first, float room) const;
	// Centred lines are of like length, so that no word is left alone below them, and rather end where a phrase does.
	size_t EvenLineEnd(size_t first) const;
	bool EndsPhrase(size_t end) const;
	void AddLine(size_t first, size_t end);
	void PlaceLines();

	TextLayout &m_layout;
	const TextStyle &m_style;
	std::vector<int16_t> m_colors;
	int16_t m_link = -1;
	uint8_t m_look = 0;
	// 1 raises, -1 lowers.
	int m_shift = 0;

	// What the open tags have set, the innermost last.
	std::vector<float> m_sizes, m_indents, m_margins;
	std::vector<int16_t> m_grounds;
	int m_boldDepth = 0;
	bool m_isLiteral = false;
};

} // namespace engine
