#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/text/Numbers.h"

namespace engine {

class DateTime;

// One value that a format can place. It only points at texts and dates, so it lives no longer than the call.
class FormatArgument {
public:
	template <Integer T>
	FormatArgument(T number) : m_kind(number < 0 ? Kind::Int : Kind::UInt), m_uint(uint64_t(number)) {}
	FormatArgument(float number) : m_kind(Kind::Float), m_float(number) {}
	FormatArgument(double number) : m_kind(Kind::Double), m_double(number) {}
	FormatArgument(bool value) : m_kind(Kind::Bool), m_int(value) {}
	FormatArgument(char character) : m_kind(Kind::Char), m_int(character) {}
	FormatArgument(const char *text) : FormatArgument(std::string_view(text)) {}
	FormatArgument(std::string_view text) : m_kind(Kind::Text), m_text(text) {}
	FormatArgument(const std::string &text) : FormatArgument(std::string_view(text)) {}
	FormatArgument(const DateTime &date) : m_kind(Kind::Date), m_date(&date) {}

	void AppendTo(std::string &out, std::string_view format) const;

private:
	enum class Kind : uint8_t { Int, UInt, Float, Double, Bool, Char, Text, Date };

	Kind m_kind;
	union {
		int64_t m_int;
		uint64_t m_uint;
		float m_float;
		double m_double;
		std::string_view m_text;
		const DateTime *m_date;
	};
};

std::string FormatList(std::string_view format, const FormatArgument *arguments, size_t count);

// Puts the arguments where the format names them: "{0}", "{1:n0}", "{2:yyyy-MM-dd}"; "{{" is a brace.
// Formats come from translators too: a place that names no argument, or is not well formed, stays as it is written.
template <class... Arguments>
std::string Format(std::string_view format, const Arguments &...arguments) {
	const FormatArgument list[] = {FormatArgument(arguments)..., FormatArgument(0)};
	return FormatList(format, list, sizeof...(arguments));
}

} // namespace engine
