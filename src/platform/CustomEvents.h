#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// The port to the play metrics, which take named events with a few texts and whole numbers.
namespace CustomEvents {

using Parameters = std::vector<std::pair<std::string, std::variant<std::string, int>>>;
enum class Result { Ok, TooManyRequests };

// Hands the event over and waits for nothing.
Result Send(std::string_view name, const Parameters &parameters);

} // namespace CustomEvents
