/*
 * Turns documents into JSON text and back. The writer walks a map depth first and appends to one
 * buffer that it keeps between documents; the reader moves a pointer once over the text and builds
 * maps and lists from the inside out. Written text has no blanks and is pure ASCII, with anything
 * else escaped. A text that can't be read leaves the document null, which is written as {} like an
 * empty one.
 */
#include "sync/HwSyncObject.h"

#include "engine/log/Log.h"
#include "engine/text/Utf.h"
#include "sync/SyncMap.h"

#include <charconv>
#include <cmath>
#include <cstring>
#include <optional>
#include <utility>

namespace {

// Nothing that the game stores comes near it.
constexpr int DEEPEST = 200;

// A whole level would drown the log.
constexpr size_t LOGGED_CHARACTERS = 200;

bool IsPlain(char c) {
	return c >= 32 && c <= 126 && c != '"' && c != '\\';
}

// Writes a document as JSON text.
class Writer {
public:
	void Map(const SyncMap &map) {
		Character('{');
		for (const SyncMap::Entry &entry : map.Entries()) {
			Text(entry.key);
			Character(':');
			Value(entry.value);
			Character(',');
		}
		Close('}');
	}

	std::string Take() { return m_text.substr(0, std::exchange(m_length, 0)); }

private:
	// Space for so many characters behind the text; what was written there is added by moving the end.
	char *Room(size_t count) {
		// Growing may move the buffer, so a pointer from an earlier call is stale after this one.
		if (m_text.size() < m_length + count)
			m_text.resize(m_text.size() * 2 + count);
		return m_text.data() + m_length;
	}
	void MoveEnd(const char *end) { m_length = size_t(end - m_text.data()); }

	void Character(char c) {
		*Room(1) = c;
		m_length++;
	}
	void Plain(std::string_view text) {
		std::memcpy(Room(text.size()), text.data(), text.size());
		m_length += text.size();
	}
	// The bracket takes the place of the comma behind the last value.
	void Close(char bracket) {
		// An empty map or list has no comma to lose and gives {} or []. A text that ends in a
		// comma is not mistaken, for its last character here is the quote.
		if (m_text[m_length - 1] == ',')
			m_length--;
		Character(bracket);
	}

	void Value(const SyncValue &value) {
		std::visit([&](const auto &plain) { Write(plain); }, value);
	}

	void Write(std::monostate) { Plain("null"); }
	void Write(bool value) { Plain(value ? "true" : "false"); }
	void Write(int32_t value) { Number(value); }
	void Write(const std::string &value) { Text(value); }
	void Write(const std::shared_ptr<SyncMap> &value) { Map(*value); }
	void Write(const std::shared_ptr<const SyncList> &list) {
		Character('[');
		for (const SyncValue &value : list->values) {
			Value(value);
			Character(',');
		}
		Close(']');
	}

	// The shortest digits that read back as the same number. Plain ones stop where they could outgrow an int, for a
	// whole number is read as one.
	void Write(float value) {
		if (!std::isfinite(value)) {
			engine::Log::Error("A number in a document is not finite; 0 is stored");
			value = 0;
		}
		float size = std::abs(value);
		// The size is tested first because casting a float beyond the int range is undefined. So
		// 2.0 becomes 2, 0.5 stays 0.5, and 10000000000 becomes 1E+10.
		if (size < 10'000'000 && value == float(int32_t(value))) {
			Number(int32_t(value));
		} else if (size >= 0.0001f && size < 10'000'000) {
			Number(value, std::chars_format::fixed);
		} else {
			// The search begins at this number, since keys and texts before it may hold an e too.
			size_t start = m_length;
			Number(value, std::chars_format::scientific);
			m_text[m_text.find('e', start)] = 'E';
		}
	}

	template <class... Arguments>
	void Number(Arguments... arguments) {
		// 32 characters hold the longest int and the longest float of either form, so to_chars
		// can't run out of space.
		char *at = Room(32);
		MoveEnd(std::to_chars(at, at + 32, arguments...).ptr);
	}

	void Text(std::string_view value) {
		char *at = Room(value.size() * 6 + 2);
		*at++ = '"';
		for (size_t position = 0; position < value.size();) {
			if (IsPlain(value[position]))
				*at++ = value[position++];
			else
				at = Escape(at, engine::NextCharacter(value, position));
		}
		*at++ = '"';
		MoveEnd(at);
	}

	static char *Escape(char *at, char32_t character) {
		constexpr std::string_view SHORT = "\"\\\b\f\n\r\t";
		// Without the test against 128 the cast would cut U+0122 down to 0x22 and write it as a
		// quote.
		size_t found = character < 128 ? SHORT.find(char(character)) : std::string_view::npos;
		if (found != std::string_view::npos) {
			*at++ = '\\';
			*at++ = "\"\\bfnrt"[found];
			return at;
		}
		if (character > 0xFFFF) {
			// 0xD7C0 is 0xD800 less 0x40, which takes off the 0x10000 that the two halves don't
			// carry. U+1F600 gives d83d and de00.
			at = Unit(at, 0xD7C0 + (character >> 10));
			character = 0xDC00 + (character & 0x3FF);
		}
		return Unit(at, character);
	}

	static char *Unit(char *at, uint32_t unit) {
		*at++ = '\\';
		*at++ = 'u';
		for (int shift = 12; shift >= 0; shift -= 4)
			*at++ = "0123456789abcdef"[unit >> shift & 15];
		return at;
	}

	std::string m_text;
	size_t m_length = 0;
};

// Reads JSON text into a document, and refuses what is damaged or nested too deeply.
class Reader {
public:
	explicit Reader(std::string_view text) : m_at(text.data()), m_end(text.data() + text.size()) {}

	// None unless the whole text is one object.
	std::shared_ptr<SyncMap> Document() {
		SyncValue value;
		SkipBlanks();
		if (m_at == m_end || *m_at != '{' || !Value(value))
			return nullptr;
		SkipBlanks();
		return m_at == m_end ? std::get<std::shared_ptr<SyncMap>>(value) : nullptr;
	}

private:
	void SkipBlanks() {
		while (m_at < m_end && (*m_at == ' ' || *m_at == '\n' || *m_at == '\r' || *m_at == '\t'))
			m_at++;
	}
	bool Take(char c) {
		SkipBlanks();
		if (m_at == m_end || *m_at != c)
			return false;
		m_at++;
		return true;
	}
	// Looks only at the beginning: truex passes here and fails when the caller finds x where a
	// comma or bracket belongs.
	bool Word(std::string_view word, SyncValue &value, SyncValue meaning) {
		if (size_t(m_end - m_at) < word.size() || std::memcmp(m_at, word.data(), word.size()) != 0)
			return false;
		m_at += word.size();
		value = std::move(meaning);
		return true;
	}

	bool Value(SyncValue &value) {
		SkipBlanks();
		if (m_at == m_end)
			return false;
		switch (*m_at) {
		case '{':
			return Map(value);
		case '[':
			return List(value);
		case '"':
			return Text(value.emplace<std::string>());
		case 't':
			return Word("true", value, true);
		case 'f':
			return Word("false", value, false);
		case 'n':
			return Word("null", value, std::monostate());
		default:
			return Number(value);
		}
	}

	// What stands open is gathered in one list, so that each map is made in its final size.
	bool Map(SyncValue &value) {
		m_at++;
		// Entries from here on belong to this map. In {"a":1,"b":{"c":2}} a lies at 0; the inner
		// map starts at 1, adds c and takes it out again; only then is b added at 1.
		size_t first = m_open.size();
		// The limit keeps the recursion from using up the stack. A refusal doesn't count back
		// down, as it ends the whole read.
		if (++m_depth > DEEPEST)
			return false;
		if (!Take('}')) {
			do {
				SyncMap::Entry entry;
				SkipBlanks();
				if (m_at == m_end || *m_at != '"' || !Text(entry.key) || !Take(':') || !Value(entry.value))
					return false;
				m_open.push_back(std::move(entry));
			} while (Take(','));
			if (!Take('}'))
				return false;
		}
		auto begin = m_open.begin() + ptrdiff_t(first);
		value = std::make_shared<SyncMap>(
			std::vector<SyncMap::Entry>(std::make_move_iterator(begin), std::make_move_iterator(m_open.end())));
		m_open.resize(first);
		m_depth--;
		return true;
	}

	bool List(SyncValue &value) {
		m_at++;
		if (++m_depth > DEEPEST)
			return false;
		auto list = std::make_shared<SyncList>();
		if (!Take(']')) {
			do {
				// The element is filled in place. Nested lists have vectors of their own, so this
				// one doesn't grow meanwhile and the reference holds.
				if (!Value(list->values.emplace_back()))
					return false;
			} while (Take(','));
			if (!Take(']'))
				return false;
		}
		value = std::shared_ptr<const SyncList>(std::move(list));
		m_depth--;
		return true;
	}

	const char *Digits(const char *at) const {
		while (at < m_end && *at >= '0' && *at <= '9')
			at++;
		return at;
	}

	// A whole number is an int, all others are floats; what fits neither reads as 0.
	bool Number(SyncValue &value) {
		const char *start = m_at;
		const char *whole = *m_at == '-' ? m_at + 1 : m_at;
		const char *end = Digits(whole);
		if (end == whole || (*whole == '0' && end > whole + 1))
			return false;
		bool real = false;
		if (end < m_end && *end == '.') {
			real = true;
			const char *decimals = end + 1;
			end = Digits(decimals);
			if (end == decimals)
				return false;
		}
		if (end < m_end && (*end == 'e' || *end == 'E')) {
			real = true;
			const char *exponent = end + 1;
			if (exponent < m_end && (*exponent == '+' || *exponent == '-'))
				exponent++;
			end = Digits(exponent);
			if (end == exponent)
				return false;
		}
		// Parse takes m_at as the end of the digits, so it moves first.
		m_at = end;
		if (real)
			Parse(start, value.emplace<float>());
		else
			Parse(start, value.emplace<int32_t>());
		return true;
	}
	template <class T>
	void Parse(const char *start, T &number) {
		// 3000000000 is out of range for an int and becomes 0, not a float.
		if (std::from_chars(start, m_at, number).ec != std::errc())
			number = 0;
	}

	bool Text(std::string &text) {
		m_at++;
		// Gathers the bits of the raw bytes: only when one has the top bit set does the text need
		// the UTF-8 check.
		for (char allBits = 0;;) {
			const char *start = m_at;
			for (; m_at < m_end && uint8_t(*m_at) >= 32 && *m_at != '"' && *m_at != '\\'; m_at++)
				allBits |= *m_at;
			text.append(start, m_at);
			if (m_at == m_end || uint8_t(*m_at) < 32)
				return false;
			if (*m_at++ == '"') {
				if (uint8_t(allBits) >= 0x80)
					text = engine::MakeValidUtf8(text);
				return true;
			}
			if (m_at == m_end || !Escape(text, *m_at++))
				return false;
		}
	}

	bool Escape(std::string &text, char letter) {
		if (letter == 'u') {
			std::optional<uint32_t> unit = Unit();
			if (!unit)
				return false;
			uint32_t character = *unit;
			// Two halves make one character; half of one alone is none.
			if (character >= 0xD800 && character < 0xDC00 && m_end - m_at >= 6 && m_at[0] == '\\' && m_at[1] == 'u') {
				// When the second unit is no low half, reading goes back and takes it as an escape
				// of its own. With d83d and de00, 0x10000 + 0xF400 + 0x200 gives U+1F600.
				const char *before = m_at;
				m_at += 2;
				std::optional<uint32_t> low = Unit();
				if (low && *low >= 0xDC00 && *low < 0xE000)
					character = 0x10000 + ((character - 0xD800) << 10) + (*low - 0xDC00);
				else
					m_at = before;
			}
			engine::AppendCharacter(text, character);
			return true;
		}
		constexpr std::string_view LETTERS = "\"\\/bfnrt";
		size_t found = LETTERS.find(letter);
		if (found == std::string_view::npos)
			return false;
		text += "\"\\/\b\f\n\r\t"[found];
		return true;
	}

	std::optional<uint32_t> Unit() {
		uint32_t unit;
		// from_chars stops at the first character that is no hex digit, so the end is compared to
		// make sure of all four.
		if (m_end - m_at < 4 || std::from_chars(m_at, m_at + 4, unit, 16).ptr != m_at + 4)
			return {};
		m_at += 4;
		return unit;
	}

	const char *m_at;
	const char *m_end;
	int m_depth = 0;
	std::vector<SyncMap::Entry> m_open;
};

} // namespace

std::string HwSyncObject::WriteToJson() const {
	if (!_data)
		return "{}";
	// Its memory stays for the next document: to get fresh memory takes longer than to write.
	static Writer s_writer;
	s_writer.Map(*_data);
	return s_writer.Take();
}

void HwSyncObject::ReadFromJson(std::string_view json) {
	// What the document held before is gone even when the reading fails.
	_data = Reader(json).Document();
	if (!_data)
		engine::Log::Error("[HwSyncObject] Failed to read from json: " +
						   std::string(engine::FirstCharacters(json, LOGGED_CHARACTERS)));
}
