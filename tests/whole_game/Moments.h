#pragma once

// Knows each moment of a life in the camp: what the player has in it, from the purse to the last brick. Whoever starts
// the game after a kill must find one of these moments, and not the purse of one with the board of another.

#include <cstdint>
#include <map>
#include <string>

namespace WholeGame::Moments {

// What the player has now, by names such as "purse/gems", "camp/Green_Tree_2" or "dragons/17, Dragon_Crimson_2_Root".
// What is under way counts as what comes of it.
using Figures = std::map<std::string, int64_t>;
Figures Now();

// The test calls this before the first life.
void Open();
// A life calls this before its journey, so that the moments of its database writes are noted.
void Follow();
// Notes this moment, at the end of a frame. The first one in the camp is compared with those of the life before.
void Note();

} // namespace WholeGame::Moments
