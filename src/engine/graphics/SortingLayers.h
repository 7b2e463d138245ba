#pragma once

#include <string>
#include <string_view>

// Named layers of renderers, the lowest first. Their numbers are their places in that list.
namespace engine::SortingLayers {

constexpr int DEFAULT = 0;
constexpr const char *NAMES[] = {"Default", "Flying Objects", "Screen UI"};
// This one and those behind it lie over all widgets of their camera.
constexpr int FIRST_OVER_INTERFACE = 2;

// An unknown name is reported and means the default layer.
int Find(std::string_view name);
std::string Name(int layer);

} // namespace engine::SortingLayers
