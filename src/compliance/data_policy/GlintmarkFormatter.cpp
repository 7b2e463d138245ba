/*
 * Turns Markdown into rich-text tags in a single pass. Format gives md4c a set of callbacks that
 * capture nothing and get the formatter back through the user pointer, and each passes its event
 * on to WriteBlock, WriteInline or WriteText. Those append to m_output in the order of the events,
 * so the tags nest as the parser's enter and leave calls do. A kind that isn't known stops the
 * parse, and its reason travels through m_error into the exception that Format throws.
 */
#include "compliance/data_policy/GlintmarkFormatter.h"

#include "engine/core/Exception.h"
#include "engine/text/Strings.h"
#include "engine/text/Utf.h"

#include <charconv>

#include <md4c.h>

namespace {

// Quotes and code are black on grey.
constexpr const char *GREY_BLOCK = "\n<margin=5em><mark=#cecece><color=#000000>";
constexpr const char *GREY_BLOCK_END = "</color></mark></margin>\n\n";

// The names keep their & and ; because CharacterOf compares them with the whole entity.
constexpr std::pair<std::string_view, char32_t> NAMED_ENTITIES[] = {
	{"&amp;", '&'}, {"&lt;", '<'}, {"&gt;", '>'}, {"&quot;", '"'}, {"&nbsp;", 0xA0}};

// Gives 0 for an entity whose name isn't known.
char32_t CharacterOf(std::string_view entity) {
	for (const auto &[name, character] : NAMED_ENTITIES)
		if (name == entity)
			return character;
	// A named entity that isn't in the table, such as &copy;, gives 0, and AppendDecoded then
	// writes it out unchanged.
	if (!entity.starts_with("&#"))
		return 0;
	// For "&#x41;" three characters are skipped and 41 is read as hexadecimal, which gives 65, an
	// A. For "&#65;" two are skipped and 65 is read as decimal.
	bool isHex = entity[2] == 'x' || entity[2] == 'X';
	uint32_t number = 0;
	// Reading stops at the semicolon. A number too big for 32 bits leaves the 0 in place, which
	// the next check turns away.
	std::from_chars(entity.data() + (isHex ? 3 : 2), entity.data() + entity.size(), number, isHex ? 16 : 10);
	// Zero, surrogates and values past the end of Unicode become the replacement character. They
	// mustn't give 0, or the entity would appear as it was typed.
	bool isCharacter = number > 0 && number <= 0x10FFFF && (number < 0xD800 || number > 0xDFFF);
	return isCharacter ? number : engine::REPLACEMENT_CHARACTER;
}

// The parser hands entities over as they are written.
void AppendDecoded(std::string &out, int kind, std::string_view text) {
	char32_t character = kind == MD_TEXT_NULLCHAR ? engine::REPLACEMENT_CHARACTER
						 : kind == MD_TEXT_ENTITY ? CharacterOf(text)
												  : 0;
	if (character)
		engine::AppendCharacter(out, character);
	else
		out += text;
}

std::string TextOf(const MD_ATTRIBUTE &attribute) {
	std::string text;
	// The offsets have one more entry than there are pieces, and the last equals the size, so
	// offsets[i + 1] can be read for each piece. For "a&amp;b" they are 0, 1, 6 and 7, which gives
	// "a&b". An empty attribute may have no arrays, so the size is tested first.
	const MD_OFFSET *offsets = attribute.substr_offsets;
	for (size_t i = 0; attribute.size > 0 && offsets[i] < attribute.size; i++)
		AppendDecoded(text, attribute.substr_types[i], {attribute.text + offsets[i], offsets[i + 1] - offsets[i]});
	return text;
}

GlintmarkFormatter &Formatter(void *formatter) {
	return *static_cast<GlintmarkFormatter *>(formatter);
}

} // namespace

std::string GlintmarkFormatter::Format(std::string_view markdownText) {
	MD_PARSER parser{};
	parser.flags = MD_FLAG_STRIKETHROUGH;
	// Anything but 0 stops the parser.
	parser.enter_block = [](MD_BLOCKTYPE kind, void *detail, void *self) {
		return int(!Formatter(self).WriteBlock(kind, detail, true));
	};
	parser.leave_block = [](MD_BLOCKTYPE kind, void *detail, void *self) {
		return int(!Formatter(self).WriteBlock(kind, detail, false));
	};
	parser.enter_span = [](MD_SPANTYPE kind, void *detail, void *self) {
		return int(!Formatter(self).WriteInline(kind, detail, true));
	};
	parser.leave_span = [](MD_SPANTYPE kind, void *detail, void *self) {
		return int(!Formatter(self).WriteInline(kind, detail, false));
	};
	parser.text = [](MD_TEXTTYPE kind, const MD_CHAR *text, MD_SIZE size, void *self) {
		Formatter(self).WriteText(kind, {text, size});
		return 0;
	};
	m_output.clear();
	// This message remains when md4c itself fails. WriteBlock and WriteInline replace it before
	// they answer false.
	m_error = "The Markdown text can't be read.";
	if (md_parse(markdownText.data(), MD_SIZE(markdownText.size()), &parser, this) != 0)
		throw engine::Exception(m_error);
	return std::move(m_output);
}

bool GlintmarkFormatter::WriteBlock(int kind, const void *detail, bool isOpening) {
	switch (kind) {
	// These write nothing of their own. Text inside an HTML block still arrives through WriteText.
	case MD_BLOCK_DOC:
	case MD_BLOCK_HR:
	case MD_BLOCK_HTML:
		return true;
	// The parser leaves out the paragraphs of a tight list, which so get no line breaks.
	case MD_BLOCK_P:
	case MD_BLOCK_UL:
	case MD_BLOCK_OL:
		// The break is written on entering and on leaving, so two paragraphs "a" and "b" become
		// "\na\n\nb\n", with an empty line between them.
		m_output += '\n';
		return true;
	case MD_BLOCK_LI:
		m_output += isOpening ? "<indent=15%>" : "</indent>\n";
		return true;
	case MD_BLOCK_H:
		m_output += isOpening
						? "\n<size=+" + std::to_string(static_cast<const MD_BLOCK_H_DETAIL *>(detail)->level) + ">"
						: "</size>\n";
		return true;
	case MD_BLOCK_CODE:
		// The parser ends the last line of a code block with a line break too, which would leave
		// an empty grey line before the closing tags.
		if (!isOpening && m_output.ends_with('\n'))
			m_output.pop_back();
		[[fallthrough]];
	case MD_BLOCK_QUOTE:
		m_output += isOpening ? GREY_BLOCK : GREY_BLOCK_END;
		return true;
	// Tables would end up here, but the parser reports them only under a flag that Format doesn't
	// set.
	default:
		m_error = "Block type " + std::to_string(kind) + " is not supported.";
		return false;
	}
}

bool GlintmarkFormatter::WriteInline(int kind, const void *detail, bool isOpening) {
	switch (kind) {
	case MD_SPAN_EM:
	// Emphasis is dropped and its text kept. An image leaves just its description, which comes as
	// ordinary text.
	case MD_SPAN_IMG:
		return true;
	case MD_SPAN_CODE:
		m_output += isOpening ? GREY_BLOCK : GREY_BLOCK_END;
		return true;
	case MD_SPAN_STRONG:
		m_output += isOpening ? "<b>" : "</b>";
		return true;
	case MD_SPAN_DEL:
		m_output += isOpening ? "<s>" : "</s>";
		return true;
	case MD_SPAN_A:
		if (isOpening) {
			// The target may contain entities, so it is decoded before the resolver sees it.
			std::string target = TextOf(static_cast<const MD_SPAN_A_DETAIL *>(detail)->href);
			m_output += "<color=#1078FC><b><link=\"" + (m_uriResolver ? m_uriResolver(target) : target) + "\">";
		} else {
			m_output += "</link></b></color>";
		}
		return true;
	default:
		m_error = "Inline type " + std::to_string(kind) + " is not supported.";
		return false;
	}
}

void GlintmarkFormatter::WriteText(int kind, std::string_view text) {
	// A soft break stays a line break here, where HTML would show it as a space.
	if (kind == MD_TEXT_BR || kind == MD_TEXT_SOFTBR)
		m_output += '\n';
	else
		AppendDecoded(m_output, kind, text);
}

// No resolver is given, so link targets go in unchanged. Trimming removes the breaks that the
// outermost blocks leave, so "\na\n" becomes "a".
std::string Util::MarkDownToGlintmarkRichText(std::string_view markdownText) {
	return std::string(engine::Trim(GlintmarkFormatter().Format(markdownText)));
}
