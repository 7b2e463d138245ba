#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// Numbers as text and back, the same on every system: a point for decimals, a comma between thousands.
namespace engine {

template <class T>
concept Integer = std::is_integral_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>;

template <Integer T>
std::string ToText(T number) {
	return std::to_string(number);
}
// The shortest text that reads back as the same number: 3, 38.8, 1E+20.
std::string ToText(float number);
std::string ToText(double number);

// By a format as in "{0:n0}": n0 (1,234,567), F2 (0.50), D2 (07), X8, G7 (at most 7 digits), or a pattern such as 0.0,
// 00 or #,##0.##. Halves are rounded away from zero. An unknown format gives the shortest text.
std::string ToText(float number, std::string_view format);
std::string ToText(double number, std::string_view format);
std::string IntegerToText(uint64_t magnitude, bool negative, std::string_view format);
template <Integer T>
std::string ToText(T number, std::string_view format) {
	return IntegerToText(number < 0 ? 0 - uint64_t(number) : uint64_t(number), number < 0, format);
}

// None unless the whole text is one number that fits. White space around it and a sign are allowed.
std::optional<int32_t> ParseInt(std::string_view text);
std::optional<int64_t> ParseInt64(std::string_view text);
std::optional<uint64_t> ParseUInt64(std::string_view text);
std::optional<float> ParseFloat(std::string_view text);
std::optional<double> ParseDouble(std::string_view text);
// Digits with commas between them, as labels show them; neither a sign nor blanks.
std::optional<int32_t> ParseIntWithCommas(std::string_view text);

} // namespace engine
