#pragma once

#include "engine/core/Color.h"
#include "engine/core/Vector.h"

#include <optional>
#include <string>
#include <string_view>
#include <typeinfo>
#include <variant>
#include <vector>

// What a developer can type into the console as a value. These are not the conversions of templates: a flag is "true",
// "false" or a number, and vectors, rotations, rectangles and colours are numbers with commas between them.
using ConsoleValue = std::variant<std::monostate, int, float, double, bool, std::string, engine::Vec2, engine::Vec3,
								  engine::Quat, engine::Rect, engine::Color>;

namespace ConsoleText {

// Gives none for a text that doesn't parse. A type that can't be typed, or a list with the wrong count of numbers,
// gives an empty value.
std::optional<ConsoleValue> Parse(const std::type_info &type, std::string_view text);
// An empty value has no text.
std::optional<std::string> Print(const ConsoleValue &value);
// Splits at blanks. Double quotes keep blanks inside an argument, and empty arguments are dropped.
std::vector<std::string> SplitArguments(std::string_view text);

} // namespace ConsoleText
