#pragma once

#include <string_view>

namespace engine {

// What cameras choose by.
namespace Layers {
constexpr int WORLD = 0;
constexpr int INTERFACE = 1;
// Effects that lie over the interface.
constexpr int EFFECTS = 2;
} // namespace Layers

// "World", "Interface" or "Effects"; throws a FieldError for another one.
int LayerByName(std::string_view name);

} // namespace engine
