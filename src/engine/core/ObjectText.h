#pragma once

#include <string>

namespace engine {

class SceneObject;

// The object with its components, their fields and all that is below it, in the form of templates: for the console, and
// to see in a test why something isn't where it should be.
std::string ToText(const SceneObject &object);

} // namespace engine
