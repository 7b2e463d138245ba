#pragma once

#include <cstddef>

namespace engine {

// What is heard. Without a sound card everything runs as usual, and is silent.
namespace Audio {

// Begins to look for the sound card, and doesn't wait for it.
void Open();
void Close();
// Sets the volume of all sounds together, between 0 and 1.
void SetVolume(float volume);
// Sounds rest while the application is in the background.
void SetPaused(bool paused);
// How many sounds are on their way.
int PlayingCount();

// One frame: moves sounds on and hands all changes to the card in one go. Called by the engine.
void Step();

// The next frames as the card would get them, left and right in turn, between -1 and 1. For tests without a card.
void Render(float *output, size_t frames, int rate);

} // namespace Audio

} // namespace engine
