#pragma once

#include <cstddef>
#include <string>

// Chance that nobody can foresee or repeat, for keys, tokens and ids. Play uses the game's own generator.
namespace engine {

std::string SecureRandomBytes(size_t count);
// A new id of 36 characters such as "0f8fad5b-d9cb-469f-a165-70867728950e".
std::string NewGuid();

} // namespace engine
