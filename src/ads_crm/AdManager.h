#pragma once

namespace AdManager {
// While an advertisement covers the game.
inline bool AdIsPlaying = false;
} // namespace AdManager
