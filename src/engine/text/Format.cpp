/*
 * Fills the numbered places of a format. FormatList copies the plain text, resolves each place to
 * an argument, and that argument writes itself according to its kind, with the part behind the
 * colon as its own format.
 */
#include "engine/text/Format.h"

#include <charconv>

#include "engine/time/DateTime.h"

namespace engine {

void FormatArgument::AppendTo(std::string &out, std::string_view format) const {
	switch (m_kind) {
	case Kind::Int:
		out += ToText(m_int, format);
		break;
	case Kind::UInt:
		out += ToText(m_uint, format);
		break;
	case Kind::Float:
		out += ToText(m_float, format);
		break;
	case Kind::Double:
		out += ToText(m_double, format);
		break;
	case Kind::Bool:
		out += m_int ? "True" : "False";
		break;
	case Kind::Char:
		out += char(m_int);
		break;
	case Kind::Text:
		out += m_text;
		break;
	case Kind::Date:
		out += format.empty() ? m_date->Text() : m_date->Text(format);
		break;
	}
}

std::string FormatList(std::string_view format, const FormatArgument *arguments, size_t count) {
	std::string out;
	out.reserve(format.size() + 16 * count);
	for (size_t at = 0; at < format.size();) {
		size_t brace = std::min(format.find_first_of("{}", at), format.size());
		out += format.substr(at, brace - at);
		if ((at = brace) == format.size())
			break;
		// A doubled brace of either kind gives one: "{{0}}" comes out as "{0}".
		if (at + 1 < format.size() && format[at + 1] == format[at]) {
			out += format[at];
			at += 2;
			continue;
		}
		// "{2:F1}" is a place; anything else stays.
		size_t close = format.find('}', at);
		std::string_view place = close == format.npos ? "" : format.substr(at + 1, close - at - 1);
		// The index starts at count, which fails the check below. from_chars leaves it so when the
		// place has no leading number or one that overflows.
		size_t index = count;
		const char *end = std::from_chars(place.data(), place.data() + place.size(), index).ptr;
		place.remove_prefix(size_t(end - place.data()));
		if (index < count && (place.empty() || place[0] == ':')) {
			arguments[index].AppendTo(out, place.substr(place.empty() ? 0 : 1));
			at = close + 1;
		} else {
			// Only the brace is copied, so a place further inside still counts.
			out += format[at++];
		}
	}
	return out;
}

} // namespace engine
