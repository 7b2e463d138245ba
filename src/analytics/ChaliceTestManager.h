#pragma once

// The player's variant of the energy test.
namespace ChaliceTestManager {
// The variant's own duration, or the given one.
int GetChaliceRefreshDurationInSeconds(int defaultDuration);
} // namespace ChaliceTestManager
