/*
 * Turns the text of data fields into values, and values back into text. A Read returns a complete
 * value or throws FieldError, so a caller never gets half of one. Vectors and colours take their
 * numbers from the same reader as single floats. References to objects need two steps: reading
 * yields a place number, and FieldTargets turns it into an object once there is one.
 */
#include "engine/core/FieldTypes.h"

#include "engine/core/ComponentType.h"
#include "engine/core/Layers.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"

namespace engine {

namespace {

// A part that is no number throws here, before the caller checks how many there are.
std::vector<float> ReadFloats(std::string_view text) {
	std::vector<float> numbers;
	for (std::string_view part : Split(text, ','))
		numbers.push_back(ReadFieldFloat(part));
	return numbers;
}

} // namespace

// Operations called by name read their argument with this base context, so one that refers to an
// object ends here.
int FieldContext::FindObject(std::string_view) {
	throw FieldError("objects can only be named inside a template");
}

SceneObject *FieldTargets::At(int index) const {
	// With m_first = 10, index 2 is entry 12. A place outside the list throws from at(), while
	// having no list at all gives none.
	return m_objects ? m_objects->at(size_t(m_first + index)) : nullptr;
}

// The layer's number is its place in NAMES: Interface is 1. The loop's bound and the message
// repeat that list, so they change with it.
int LayerByName(std::string_view name) {
	static constexpr std::string_view NAMES[] = {"World", "Interface", "Effects"};
	for (int i = 0; i < 3; i++)
		if (NAMES[i] == name)
			return i;
	throw FieldError("\"" + std::string(name) + "\" is none of World, Interface, Effects");
}

void ThrowMissingComponent(const SceneObject &object, const std::type_info &type) {
	throw FieldError("\"" + object.Name() + "\" has no " + detail::TypeName(type));
}

void ThrowNoSuchValue(std::string_view text, const EnumTable &table) {
	std::string names;
	for (std::string_view name : table.Names())
		names += (names.empty() ? "" : ", ") + std::string(name);
	throw FieldError("\"" + std::string(text) + "\" is none of " + names);
}

// `a, "b, c"` gives two parts, the second still in its quotes; the reader of strings takes them
// off. A comma at the end adds an empty part, and a quote left open takes in all the rest.
std::vector<std::string> SplitFieldList(std::string_view text) {
	std::vector<std::string> parts;
	// Blank text is an empty list; without this it would come out as one empty part.
	if (Trim(text).empty())
		return parts;
	std::string part;
	bool quoted = false;
	auto finish = [&] {
		parts.emplace_back(Trim(part));
		part.clear();
	};
	for (char c : text) {
		if (c == '"')
			quoted = !quoted;
		if (c == ',' && !quoted)
			finish();
		else
			part += c;
	}
	// The last part has no comma behind it to finish it.
	finish();
	return parts;
}

float ReadFieldFloat(std::string_view text) {
	if (auto number = ParseFloat(text))
		return *number;
	throw FieldError("\"" + std::string(text) + "\" is no number");
}

int64_t ReadFieldInteger(std::string_view text, int64_t min, int64_t max) {
	auto number = ParseInt64(text);
	if (!number)
		throw FieldError("\"" + std::string(text) + "\" is no whole number");
	// Both limits are themselves allowed.
	if (*number < min || *number > max)
		throw FieldError(std::string(text) + " is out of range");
	return *number;
}

bool FieldType<bool>::Read(std::string_view text, FieldContext &) {
	if (text == "yes" || text == "true")
		return true;
	if (text == "no" || text == "false")
		return false;
	throw FieldError("\"" + std::string(text) + "\" is neither yes nor no");
}

std::string FieldType<std::string>::Read(std::string_view text, FieldContext &) {
	// A lone quote is front and back at once; the size check leaves it as text.
	if (text.size() >= 2 && text.front() == '"' && text.back() == '"')
		text = text.substr(1, text.size() - 2);
	return Replace(text, "\\n", "\n");
}

Vec2 FieldType<Vec2>::Read(std::string_view text, FieldContext &) {
	std::vector<float> numbers = ReadFloats(text);
	if (numbers.size() != 2)
		throw FieldError("\"" + std::string(text) + "\" are not two numbers");
	return {numbers[0], numbers[1]};
}

std::string FieldType<Vec2>::Print(const Vec2 &value) {
	return ToText(value.x) + ", " + ToText(value.y);
}

Vec3 FieldType<Vec3>::Read(std::string_view text, FieldContext &) {
	std::vector<float> numbers = ReadFloats(text);
	if (numbers.size() != 2 && numbers.size() != 3)
		throw FieldError("\"" + std::string(text) + "\" are not two or three numbers");
	// Two numbers leave z at 0, so flat positions can be written short.
	return {numbers[0], numbers[1], numbers.size() == 3 ? numbers[2] : 0};
}

std::string FieldType<Vec3>::Print(const Vec3 &value) {
	return ToText(value.x) + ", " + ToText(value.y) + ", " + ToText(value.z);
}

Color FieldType<Color>::Read(std::string_view text, FieldContext &) {
	// A '#' with any other number of digits goes on to the list of numbers below.
	if (text.starts_with('#') && (text.size() == 7 || text.size() == 9)) {
		unsigned value = 0;
		for (char c : text.substr(1)) {
			int digit = c >= '0' && c <= '9'   ? c - '0'
						: c >= 'a' && c <= 'f' ? c - 'a' + 10
						: c >= 'A' && c <= 'F' ? c - 'A' + 10
											   : -1;
			if (digit < 0)
				throw FieldError("\"" + std::string(text) + "\" is no colour");
			value = value * 16 + unsigned(digit);
		}
		// With eight digits the last two are alpha: #FF000080 shifts down to 0xFF0000, and 0x80
		// gives 128 / 255.
		return text.size() == 7 ? Color::FromHex(value) : Color::FromHex(value >> 8, float(value & 255) / 255);
	}
	std::vector<float> numbers = ReadFloats(text);
	if (numbers.size() != 3 && numbers.size() != 4)
		throw FieldError("\"" + std::string(text) + "\" is no colour");
	// Three numbers make an opaque colour. Values outside 0 to 1 are kept as written.
	return {numbers[0], numbers[1], numbers[2], numbers.size() == 4 ? numbers[3] : 1};
}

std::string FieldType<Color>::Print(const Color &value) {
	return ToText(value.r) + ", " + ToText(value.g) + ", " + ToText(value.b) + ", " + ToText(value.a);
}

} // namespace engine
