#pragma once

#include "engine/input/Input.h"

#include <optional>

// A window that lies over the whole game keeps one key to itself, as another program's window would.
namespace engine::Input {

// To all others that key is at rest from now on. None gives it back.
void ReserveKey(std::optional<Key> key);
bool ReservedKeyReleased();

} // namespace engine::Input
