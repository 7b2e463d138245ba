#pragma once

#include <nlohmann/json_fwd.hpp>

#include <string>
#include <string_view>

// All JSON is read through here. Whatever copies, compares or prints a value goes one call deeper for each level of it,
// so a text that nests deeper than any of ours counts as a damaged one.
namespace engine {

// Members keep the order in which they were written.
using Json = nlohmann::ordered_json;

inline constexpr int MAX_JSON_DEPTH = 200;

// Throws for a damaged text.
Json ReadJson(std::string_view text);
// Gives a value that `is_discarded()` for a damaged text.
Json TryReadJson(std::string_view text);
// Prints the value on one line. A broken letter is replaced, so that it doesn't lose the rest.
std::string PrintJson(const Json &json);

} // namespace engine
