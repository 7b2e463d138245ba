#pragma once

#include "whole_game/Keeper.h"

#include <cstdint>
#include <string>

namespace WholeGame {

// A keeper's days on a new machine. Each visit is a life of the game, and they close the window after it.
struct Month {
	Habits habits;
	int days = 2;
	uint64_t seed = 1;
	// So many times the game is killed and started again, at moments spread over all visits.
	int kills = 0;
	// Some kills then come by the processor's clock, which no seed repeats.
	bool killsByClock = false;

	// So many days the window stays open, and the game rests in the background between the visits. With 0 each visit is
	// a run of its own.
	int daysOpen = 0;

	// Takes DAYS, SEED and DAYS_OPEN from the environment. Without DAYS the visits are short too.
	static Month FromEnvironment(Habits habits, int days);

	// Prints a line for each day. All else that was seen stands in the notebook afterwards. With NIGHT the last evening
	// is followed by so many hours in which the window stays open over the camp.
	void Play() const;

private:
	void PlayDays() const;
};

} // namespace WholeGame
