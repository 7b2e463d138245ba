#pragma once

// Starts the rating package. What it fails at from then on is tracked and reported, and the player sees nothing of it.
void StartRatingPackage();
