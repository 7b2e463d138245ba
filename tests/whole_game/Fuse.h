#pragma once

// Kills a life of the game at a moment that it can't see coming.

namespace WholeGame::Fuse {

// Call this before the journey. From then on the main thread's writes to database files are counted: every page and
// every end of a journal, of which one save takes a dozen or more.
void WatchWrites();
long Writes();

// The life ends just before the write that follows so many others.
void BlowAfterWrites(int writes);
// The system sends the signal once the main thread has worked for so long, wherever it is then.
void BlowAfterWork(double seconds);
bool IsLit();

} // namespace WholeGame::Fuse
