#pragma once

#include "engine/core/Callback.h"

namespace HwSaveLoad {

// Says what happens when the disk refuses a write: the game ends, or the records wait for the next write.
enum class FailedWrite { EndsTheGame, GoesWithTheNext };

// Gathers all that `saves` saves or clears, and stores it in one write: a crash leaves all of it or none. Loads in
// between find what is gathered. A call inside another one joins it, and when `saves` throws nothing is stored.
//
// False when the write has failed. While each record is a file of its own, every save is stored as it comes.
bool InOneWrite(const engine::Callback<> &saves, FailedWrite failure = FailedWrite::EndsTheGame);

} // namespace HwSaveLoad
