#pragma once

#include <string>
#include <string_view>

class DrawnObject;

// The name of the template of a coloured highlight in the size of the object. What stands free gets the circle, and so
// does a size that has no highlight; a report then names the highlight by `spokenColor`, such as "a Brown".
std::string HighlightName(const DrawnObject &object, std::string_view color, std::string_view spokenColor);
