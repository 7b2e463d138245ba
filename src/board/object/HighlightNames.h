#pragma once

#include <string>
#include <string_view>

class DrawnObject;

// The template of a coloured highlight in the size of the object; the circle for what stands free. `spokenColor` is how
// a report calls a size without one.
std::string HighlightName(const DrawnObject &object, std::string_view color, std::string_view spokenColor);
