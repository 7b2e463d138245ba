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

// Hands the event over and waits for nothing. Before the port is opened, as in a map viewed alone, events are dropped.
Result Send(std::string_view name, const Parameters &parameters);
void Open();
// While this is set, every event is refused as one too many.
void SetTooManyRequests(bool refuses);

} // namespace CustomEvents
