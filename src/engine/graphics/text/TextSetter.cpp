/*
 * Turns a text with marks into placed letters, grouped in lines, and writes them straight into the
 * layout it was given. Set runs three passes whose order matters: the first makes letters with
 * sizes and advances, the second cuts them into lines by those advances, the third places both.
 * Letters name their colours and links by index, with -1 for none. Open marks live in the setter's
 * own members, which Set doesn't clear, so a new text wants a new setter.
 */
#include "engine/graphics/text/TextSetter.h"

#include "engine/graphics/text/Glyphs.h"
#include "engine/text/Numbers.h"
#include "engine/text/Utf.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace engine {

namespace {

// Raised and lowered letters are smaller.
constexpr float SMALL = 0.65f;

bool IsIn(char32_t character, std::u32string_view set) {
	return set.find(character) != set.npos;
}

bool MayBeginLine(char32_t character) {
	return !IsIn(character, U"。，、．：；！？…—～·％℃）》〉」』】〕〗］｝”’"
							U".,:;!?%)]}");
}

bool MayEndLine(char32_t character) {
	return !IsIn(character, U"（《〈「『【〔〖［｛“‘([{＄￥$#");
}

// Characters that are words by themselves: Chinese ones, and their punctuation.
bool StandsAlone(char32_t c) {
	return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) ||
		   (c >= 0xFE30 && c < 0xFE50) || (c >= 0xFF00 && c < 0xFFF0) || c >= 0x1F000 || c == U'…' || c == U'—' ||
		   c == U'“' || c == U'”' || c == U'‘' || c == U'’';
}

bool IsBlank(char32_t character) {
	return character == ' ' || character == '\t' || character == 0x3000;
}

bool MayBreakBetween(char32_t before, char32_t after) {
	// A blank stays at the end of the line before it, so "a b" may break before b but not before
	// the blank. The two sets are asked first and win even for characters that stand alone, such
	// as curly quotes.
	if (IsBlank(after) || !MayBeginLine(after) || !MayEndLine(before))
		return false;
	return IsBlank(before) || before == '-' || StandsAlone(before) || StandsAlone(after);
}

std::optional<Color> ReadColor(std::string_view digits) {
	uint32_t value = 0;
	if (digits.size() != 6 && digits.size() != 8)
		return std::nullopt;
	auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
	if (error != std::errc() || end != digits.data() + digits.size())
		return std::nullopt;
	// With eight digits the last two are the alpha: FF000080 gives FF0000 and 128 / 255, about a
	// half.
	return digits.size() == 6 ? Color::FromHex(value) : Color::FromHex(value >> 8, float(value & 255) / 255);
}

template <class T>
T Innermost(const std::vector<T> &open, T otherwise) {
	return open.empty() ? otherwise : open.back();
}

// An end without a beginning is passed over.
template <class T>
void Close(std::vector<T> &open) {
	if (!open.empty())
		open.pop_back();
}

} // namespace

void TextSetter::Set(std::string_view text) {
	m_layout.m_plain.clear();
	m_layout.m_letters.clear();
	m_layout.m_lines.clear();
	m_layout.m_colors.clear();
	m_layout.m_links.clear();
	m_layout.m_cut = false;
	ReadLetters(text);
	BreakLines();
	PlaceLines();
}

void TextSetter::ReadLetters(std::string_view text) {
	for (size_t at = 0; at < text.size();) {
		// Inside noparse square marks are letters, while tags are still looked at, or its own end
		// would go unseen.
		bool isMark = text[at] == '[' && m_style.marks && !m_isLiteral, isTag = text[at] == '<' && m_style.tags;
		if (size_t length = isMark ? ReadMark(text.substr(at)) : isTag ? ReadTag(text.substr(at)) : 0) {
			at += length;
			continue;
		}
		char32_t character = NextCharacter(text, at);
		if (character == '\r')
			continue;
		AppendCharacter(m_layout.m_plain, character);
		float size = Innermost(m_sizes, m_style.size) * (m_shift ? SMALL : 1);
		float advance =
			character == '\n' ? 0 : Glyphs::Advance(character == '\t' ? ' ' : character) * size + m_style.letterSpacing;
		// Raising goes by the style's size: at 20, with no size tag open, a raised letter is 13
		// large and 8 up, a lowered one 3 down.
		float height = m_shift > 0 ? m_style.size * 0.4f : m_shift < 0 ? m_style.size * -0.15f : 0;
		float margin = Innermost(m_margins, 0.0f);
		// Each letter carries its indent and margins, since it isn't known yet which ones will
		// begin a line.
		m_layout.m_letters.push_back({character, 0, height, size, advance, Innermost(m_colors, int16_t(-1)), m_link,
									  uint8_t(m_boldDepth > 0 ? m_look | BOLD : m_look),
									  Innermost(m_grounds, int16_t(-1)), margin + Innermost(m_indents, 0.0f), margin});
	}
}

size_t TextSetter::ReadMark(std::string_view text) {
	size_t end = text.find(']');
	if (end == text.npos)
		return 0;
	std::string_view mark = text.substr(1, end - 1);
	if (mark == "-") {
		Close(m_colors);
	} else if (std::optional<Color> color = ReadColor(mark)) {
		m_colors.push_back(KeepColor(*color));
	} else if (mark.starts_with("url=")) {
		m_link = int16_t(m_layout.m_links.size());
		m_layout.m_links.emplace_back(mark.substr(4));
	} else if (mark == "/url") {
		m_link = -1;
	} else if (!(mark.starts_with('/') ? ReadLookMark(mark.substr(1), false) : ReadLookMark(mark, true))) {
		return 0;
	}
	return end + 1;
}

bool TextSetter::ReadLookMark(std::string_view name, bool begins) {
	constexpr std::pair<std::string_view, uint8_t> LOOKS[] = {
		{"b", BOLD}, {"i", ITALIC}, {"u", UNDERLINED}, {"s", STRUCK}, {"c", 0}};
	for (const auto &[known, look] : LOOKS)
		if (known == name) {
			// Looks are flags and don't nest, so one end undoes several beginnings.
			m_look = uint8_t(begins ? m_look | look : m_look & ~look);
			return true;
		}
	if (name == "sub" || name == "sup") {
		m_shift = !begins ? 0 : name == "sup" ? 1 : -1;
		return true;
	}
	return false;
}

size_t TextSetter::ReadTag(std::string_view text) {
	size_t end = text.find('>');
	if (end == text.npos)
		return 0;
	std::string_view tag = text.substr(1, end - 1);
	if (m_isLiteral && tag != "/noparse")
		return 0;
	if (tag.starts_with('/'))
		return CloseTag(tag.substr(1)) ? end + 1 : 0;
	size_t equals = tag.find('=');
	std::string_view value = equals == tag.npos ? "" : tag.substr(equals + 1);
	if (value.size() >= 2 && value.front() == '"' && value.back() == '"')
		value = value.substr(1, value.size() - 2);
	return OpenTag(tag.substr(0, equals), value) ? end + 1 : 0;
}

bool TextSetter::OpenTag(std::string_view name, std::string_view value) {
	// A name whose value can't be read falls through to ReadLookMark, which doesn't know it, and
	// the tag is shown as text.
	std::optional<Color> color = value.starts_with('#') ? ReadColor(value.substr(1)) : std::nullopt;
	std::optional<float> length = ReadLength(value);
	if (name == "color" && color) {
		m_colors.push_back(KeepColor(*color));
	} else if (name == "mark" && color) {
		m_grounds.push_back(KeepColor(*color));
	} else if (name == "link") {
		m_link = int16_t(m_layout.m_links.size());
		m_layout.m_links.emplace_back(value);
	} else if (name == "size" && length) {
		// A sign makes it a step from the style's size, not from the tag around: at 20, +4 gives
		// 24 and -4 gives 16.
		bool isStep = value.starts_with('+') || value.starts_with('-');
		m_sizes.push_back(std::clamp(isStep ? m_style.size + *length : *length, m_style.size / 8, m_style.size * 8));
	} else if (name == "indent" && length) {
		m_indents.push_back(std::max(0.0f, *length));
	} else if (name == "margin" && length) {
		m_margins.push_back(std::max(0.0f, *length));
	} else if (name == "noparse") {
		m_isLiteral = true;
	} else if (name == "b") {
		m_boldDepth++;
	} else {
		return name != "c" && ReadLookMark(name, true);
	}
	return true;
}

// Lists fall back to the tag around, but a link ends outright. An end without a beginning still
// counts as a tag and isn't shown.
bool TextSetter::CloseTag(std::string_view name) {
	if (name == "color")
		Close(m_colors);
	else if (name == "mark")
		Close(m_grounds);
	else if (name == "link")
		m_link = -1;
	else if (name == "size")
		Close(m_sizes);
	else if (name == "indent")
		Close(m_indents);
	else if (name == "margin")
		Close(m_margins);
	else if (name == "noparse")
		m_isLiteral = false;
	else if (name == "b")
		m_boldDepth = std::max(0, m_boldDepth - 1);
	else
		return name != "c" && ReadLookMark(name, false);
	return true;
}

std::optional<float> TextSetter::ReadLength(std::string_view text) const {
	float unit = 1;
	if (text.ends_with('%')) {
		unit = m_style.width / 100;
		text.remove_suffix(1);
	} else if (text.ends_with("em")) {
		unit = m_style.size;
		text.remove_suffix(2);
	}
	// At a width of 300, 50% is 150; at a size of 20, 1.5em is 30. The plus is dropped here, and
	// OpenTag looks for it again to tell a step.
	std::optional<float> number = ParseFloat(text.substr(text.starts_with('+')));
	return number && std::isfinite(*number * unit) ? std::optional(*number * unit) : std::nullopt;
}

int16_t TextSetter::KeepColor(Color color) {
	m_layout.m_colors.push_back(color);
	return int16_t(m_layout.m_colors.size() - 1);
}

void TextSetter::BreakLines() {
	const std::vector<Letter> &letters = m_layout.m_letters;
	bool isEven = m_style.align == TextAlign::Center && m_style.width > 0;
	for (size_t first = 0;;) {
		size_t end = isEven ? EvenLineEnd(first) : LineEnd(first, m_style.width);
		AddLine(first, end);
		// A text that ends in a line break gets an empty line after it, and an empty text gets one
		// line, too.
		if (end == letters.size() && (end == first || letters[end - 1].character != '\n'))
			return;
		first = end;
	}
}

// Takes letters until one stands over the room, then goes back to the last allowed break: with
// letters 10 wide and a room of 45, "ab cde" ends before c. A word too long for the room is cut.
// The first letter is taken at any width, so that BreakLines moves on; a room of 0 sets no limit.
size_t TextSetter::LineEnd(size_t first, float room) const {
	const std::vector<Letter> &letters = m_layout.m_letters;
	// Where the line may end, if it has to.
	size_t lastBreak = first;
	float width = first < letters.size() ? letters[first].left + letters[first].right : 0;
	for (size_t i = first; i < letters.size(); i++) {
		char32_t character = letters[i].character;
		if (character == '\n')
			return i + 1;
		if (i > first && MayBreakBetween(letters[i - 1].character, character))
			lastBreak = i;
		width += letters[i].advance;
		// A hair's breadth of tolerance, for a widget that took its width from the text.
		if (room > 0 && width - m_style.letterSpacing > room * 1.0001f && i > first && !IsBlank(character))
			return lastBreak == first ? i : lastBreak;
	}
	return letters.size();
}

int TextSetter::CountLines(size_t first, float room) const {
	const std::vector<Letter> &letters = m_layout.m_letters;
	for (int lines = 1;; lines++) {
		first = LineEnd(first, room);
		if (first == letters.size() || letters[first - 1].character == '\n')
			return lines;
		if (!MayBreakBetween(letters[first - 1].character, letters[first].character))
			return 0;
	}
}

size_t TextSetter::EvenLineEnd(size_t first) const {
	int lines = CountLines(first, m_style.width);
	// One line has nothing to be balanced with, and 0 means a word has to be cut anyway.
	if (lines < 2)
		return LineEnd(first, m_style.width);
	// The least room in which the rest of the paragraph takes no more lines.
	float low = m_style.width / 2, room = m_style.width;
	// Halves the range while room keeps the same number of lines; a middle that needs more, or
	// cuts a word, moves low up. At width 400 and size 20, five halvings leave 6.25.
	while (room - low > m_style.size / 2) {
		float middle = (low + room) / 2;
		(CountLines(first, middle) == lines ? room : low) = middle;
	}
	size_t end = LineEnd(first, room), longest = LineEnd(first, m_style.width);
	// Looks for the end of a phrase up to three letters away, but no more than a quarter of the
	// line, the longer line first. It must fit the full width and leave the rest one line fewer,
	// so the total stays the same.
	for (size_t step = 0; step <= 3 && step * 4 <= end - first; step++)
		for (size_t near : {end + step, end - std::min(step, end)})
			if (near > first && near <= longest && EndsPhrase(near) && CountLines(near, m_style.width) == lines - 1)
				return near;
	return end;
}

bool TextSetter::EndsPhrase(size_t end) const {
	const std::vector<Letter> &letters = m_layout.m_letters;
	if (end >= letters.size() || !MayBreakBetween(letters[end - 1].character, letters[end].character))
		return false;
	size_t last = end - 1;
	while (last > 0 && IsBlank(letters[last].character))
		last--;
	return IsIn(letters[last].character, U"，。！？；：,.!?;:");
}

void TextSetter::AddLine(size_t first, size_t end) {
	if (m_style.maxLines > 0 && int(m_layout.m_lines.size()) == m_style.maxLines) {
		m_layout.m_cut = true;
		return;
	}
	// Blanks at the end take no room.
	size_t last = end;
	while (last > first &&
		   (IsBlank(m_layout.m_letters[last - 1].character) || m_layout.m_letters[last - 1].character == '\n'))
		last--;
	// The line's width includes its indent and its margins.
	float width =
		last > first ? m_layout.m_letters[first].left + m_layout.m_letters[first].right - m_style.letterSpacing : 0;
	// Each advance includes the spacing after its letter, and the last one's doesn't count: three
	// advances of 12 with a spacing of 2 make 34.
	for (size_t i = first; i < last; i++)
		width += m_layout.m_letters[i].advance;
	m_layout.m_lines.push_back({uint32_t(first), uint32_t(end), 0, 0, width});
}

void TextSetter::PlaceLines() {
	float longest = 0;
	for (const Line &line : m_layout.m_lines)
		longest = std::max(longest, line.width);
	float measure = m_style.width > 0 ? m_style.width : longest;
	float top = 0;
	for (Line &line : m_layout.m_lines) {
		float free = measure - line.width;
		line.x = m_style.align == TextAlign::Left ? 0 : m_style.align == TextAlign::Center ? free / 2 : free;
		// The width includes the margins, so the left one is added after aligning: centred in 100,
		// a width of 60 with 10 on the left begins at 20 + 10.
		line.x += line.end > line.first ? m_layout.m_letters[line.first].left : 0;
		line.y = top;
		float size = m_style.size;
		for (uint32_t i = line.first; i < line.end; i++)
			size = std::max(size, m_layout.m_letters[i].size);
		float x = line.x;
		for (uint32_t i = line.first; i < line.end; i++) {
			Letter &letter = m_layout.m_letters[i];
			letter.x = x;
			// Added, not set, as y already holds the height of raised and lowered letters.
			letter.y += top - Glyphs::BASELINE * size;
			x += letter.advance;
		}
		top -= size * Glyphs::LINE_HEIGHT + m_style.lineSpacing;
	}
	// The loop also took the spacing after the last line, which is given back: two lines of 24
	// with a spacing of 4 are 52 high.
	m_layout.m_size = {longest, -top - m_style.lineSpacing};
}

} // namespace engine
