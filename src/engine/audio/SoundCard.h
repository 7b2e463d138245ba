#pragma once

// The way to the sound card, also back to one that has gone, as when the system's sound server is restarted. A server
// that hangs holds up whoever wants something from it. So threads do that, and the game never waits for them.
namespace engine::SoundCard {

// The card comes in a later frame, if there is one, and then plays what Audio::Render gives.
void Open();
void Close();
bool IsOpen();
// A card that rests plays silence.
void SetPaused(bool paused);
// Takes the card that has come, and looks for one that has gone. Once per frame, unless it rests.
void Step();

} // namespace engine::SoundCard
