#pragma once

struct SDL_Window;

// A display can go away before the game does: at a logout, when its server dies, or when a remote session is cut. The
// game then quits as if its window had been closed, and so nothing is lost.
namespace engine::LostDisplay {

// From now on the game quits when the system's library finds the display gone. That library would end the program.
void Watch(SDL_Window *window);
// Looks by itself, and quits if it is gone. Drawing in software never returns from a swap without a display.
void Check();

} // namespace engine::LostDisplay
