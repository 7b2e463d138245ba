#pragma once

#include <string>

// Of the competitions, which are no more, only the player's name is left.
namespace HwLeaderboardController {
inline std::string PlayerName;
}
