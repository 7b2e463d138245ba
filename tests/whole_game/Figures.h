#pragma once

// What the player has at one moment, from the purse to the last brick.

#include <cstdint>
#include <map>
#include <string>

namespace WholeGame {

// By names such as "purse/gems", "camp/Green_Tree_2" or "dragons/17, Dragon_Crimson_2_Root". What is under way counts
// as what comes of it.
using Figures = std::map<std::string, int64_t>;

// The note of how many gifts the makers have sent. Those that are no longer owed count as a figure.
inline constexpr const char *GIFTS_SENT = "gifts sent";
inline constexpr const char *GIFTS_TAKEN = "purse/gifts taken";

// The level whose board counts. PLACE names another one than the camp.
std::string PlaceOfPlay();

Figures FiguresNow();
// The same in the files, before the game catches up with the time that has passed.
Figures StoredFigures();

} // namespace WholeGame
