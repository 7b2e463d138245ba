#pragma once

#include <cstddef>
#include <span>

namespace careless {

// How far somebody has come when the careless player takes their game over.
struct Stage {
	const char *name;
	// Without a won level the game has never been started.
	size_t levelsWon = 0;
	int dragonPower = 0;
	int gems = 0;
	// The fog has lifted from the camp, and most of its land lives. That hatches many more dragons.
	bool hasWideCamp = false;
	bool tips = true;
	bool hasOlderFriendService = false;
};

std::span<const Stage> Stages();
// Empties the data folder, and leaves a game of that stage there.
void Prepare(const Stage &stage);

} // namespace careless
