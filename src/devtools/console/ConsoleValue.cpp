/*
 * Converts between typed text and ConsoleValue, and cuts a command's tail into arguments. Parse
 * picks a parser by the wanted type, and Print picks a format by the type that is held. Callers
 * must tell two outcomes of Parse apart: no result at all, and a result that holds std::monostate.
 */
#include "devtools/console/ConsoleValue.h"

#include "engine/text/Format.h"
#include "engine/text/Strings.h"

#include <array>
#include <tuple>

using namespace engine;

namespace {

template <class T>
std::optional<ConsoleValue> ValueOf(std::optional<T> parsed) {
	return parsed ? std::optional(ConsoleValue(*parsed)) : std::nullopt;
}

// The words are tried first in any case, then a whole number: "0" is false, and "2" is true.
std::optional<bool> ParseFlag(std::string_view text) {
	if (EqualsIgnoreCase(text, "TRUE") || EqualsIgnoreCase(text, "FALSE"))
		return EqualsIgnoreCase(text, "TRUE");
	std::optional<int> number = ParseInt(text);
	return number ? std::optional(*number != 0) : std::nullopt;
}

// For a Vec3 "1,2" gives an empty value, which CommandTable turns into a zero vector, while
// "1,2,x" gives none.
template <class T, size_t COUNT>
std::optional<ConsoleValue> ParseNumbers(std::string_view text) {
	std::vector<std::string_view> parts = Split(text, ',');
	if (parts.size() != COUNT)
		return ConsoleValue();
	std::array<float, COUNT> numbers;
	for (size_t i = 0; i < COUNT; i++) {
		std::optional<float> number = ParseFloat(parts[i]);
		if (!number)
			return std::nullopt;
		numbers[i] = *number;
	}
	return std::apply([](auto... each) { return T{each...}; }, numbers);
}

// The overloads with a named type win over the generic one, which is left with numbers, flags and
// strings.
struct Printer {
	std::optional<std::string> operator()(std::monostate) const { return std::nullopt; }
	std::optional<std::string> operator()(const auto &plain) const { return Format("{0}", plain); }
	std::optional<std::string> operator()(const Vec2 &v) const { return Format("({0}, {1})", v.x, v.y); }
	std::optional<std::string> operator()(const Vec3 &v) const { return Format("({0}, {1}, {2})", v.x, v.y, v.z); }
	std::optional<std::string> operator()(const Quat &q) const { return Four(q.x, q.y, q.z, q.w); }
	std::optional<std::string> operator()(const Rect &r) const { return Four(r.x, r.y, r.width, r.height); }
	std::optional<std::string> operator()(const Color &c) const { return Four(c.r, c.g, c.b, c.a); }
	static std::string Four(float a, float b, float c, float d) { return Format("({0}, {1}, {2}, {3})", a, b, c, d); }
};

} // namespace

std::optional<ConsoleValue> ConsoleText::Parse(const std::type_info &type, std::string_view text) {
	static const std::pair<const std::type_info &, std::optional<ConsoleValue> (*)(std::string_view)> PARSERS[] = {
		{typeid(int), [](std::string_view typed) { return ValueOf(ParseInt(typed)); }},
		{typeid(float), [](std::string_view typed) { return ValueOf(ParseFloat(typed)); }},
		{typeid(double), [](std::string_view typed) { return ValueOf(ParseDouble(typed)); }},
		{typeid(bool), [](std::string_view typed) { return ValueOf(ParseFlag(typed)); }},
		{typeid(std::string), [](std::string_view typed) { return ValueOf(std::optional(std::string(typed))); }},
		{typeid(Vec2), ParseNumbers<Vec2, 2>},
		{typeid(Vec3), ParseNumbers<Vec3, 3>},
		{typeid(Quat), ParseNumbers<Quat, 4>},
		{typeid(Rect), ParseNumbers<Rect, 4>},
		{typeid(Color), ParseNumbers<Color, 4>},
	};
	for (const auto &[known, parse] : PARSERS)
		if (known == type)
			return parse(text);
	return ConsoleValue();
}

std::optional<std::string> ConsoleText::Print(const ConsoleValue &value) {
	return std::visit(Printer(), value);
}

std::vector<std::string> ConsoleText::SplitArguments(std::string_view text) {
	// Starting with one empty argument means that back() is valid from the first character on.
	std::vector<std::string> arguments(1);
	bool isQuoted = false;
	for (char character : text) {
		// A quote flips the state and also ends the current argument, so a"b c"d gives a, b c and
		// d. After a quote that isn't closed, blanks are kept up to the end.
		isQuoted ^= character == '"';
		if (character == '"' || (character == ' ' && !isQuoted))
			arguments.emplace_back();
		else
			arguments.back() += character;
	}
	// Neighbouring blanks and quotes leave empty pieces behind, which go here.
	std::erase(arguments, "");
	return arguments;
}
