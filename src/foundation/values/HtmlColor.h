#pragma once

#include "engine/core/Color.h"

#include <optional>
#include <string_view>

// Reads "#RGB", "#RGBA", "#RRGGBB", "#RRGGBBAA" or a common name such as "teal". None for any other text.
std::optional<engine::Color> ParseHtmlColor(std::string_view text);
