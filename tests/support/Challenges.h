#pragma once

// Takes a player who has just entered a challenge through its intro, its tip and its countdown, and returns with the
// first frame in which the clock runs.
void StartTheClock();
