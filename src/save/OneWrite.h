#pragma once

#include "engine/core/Callback.h"

#include <string>

// Which saves are stored together.
//
// While a level that saves is being played, nothing of the game is stored without the board of the same moment. Whoever
// saves need not know that: what is saved there without the board waits, and goes with the next write that holds it. At
// the latest that is the end of the frame. Loads find what waits.
namespace HwSaveLoad {

// Says what happens when the disk refuses a write: the game ends, or the records wait for the next write. With
// `IsKnownSoon` they wait as well, but a database that another program holds is given up after one second and not ten.
enum class FailedWrite { EndsTheGame, GoesWithTheNext, IsKnownSoon };

// Gathers all that `saves` saves or clears, and stores it in one write: a crash leaves all of it or none. Loads in
// between find what is gathered. A call inside another one joins it, and when `saves` throws nothing is stored.
//
// False when the write has failed. While each record is a file of its own, every save is stored as it comes.
bool InOneWrite(const engine::Callback<> &saves, FailedWrite failure = FailedWrite::EndsTheGame);

// The file of the level that is being played, if that is one that saves. Otherwise it is empty, and nothing waits.
std::string FileOfLevelInPlay();
// Stores what waits for the board, together with it. The game calls this when each frame ends.
void StoreWhatWaits();
// Drops what waits. It belongs to a game that is no more.
void ForgetWhatWaits();

} // namespace HwSaveLoad
