#pragma once

// Knows each moment of a life: what the player has in it. Whoever starts the game after a kill must find one of these
// moments, and not the purse of one with the board of another. The same holds for the files after every write.

namespace WholeGame::Moments {

// The test calls this before the first life.
void Open();
// A life calls this before its journey, so that the moments of its database writes are noted. A life that was killed in
// the middle of a write may have stored what a gift brings, and not yet that the gift is settled.
void Follow(bool afterKillInWrite);
// Notes this moment, at the end of a frame. What a start has found is compared with the life before.
void Note();

} // namespace WholeGame::Moments
