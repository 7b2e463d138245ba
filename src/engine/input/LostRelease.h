#pragma once

union SDL_Event;

namespace engine::Input {

// A window that is minimised during a drag never hears that the button was let go. Under X11 the library then takes it
// for still held, and drops the next press. This watches all events, and turns that press into the one that is missing.
void MendLostRelease(SDL_Event &event);

} // namespace engine::Input
