#include "engine/graphics/LostDisplay.h"

#include "engine/core/Engine.h"
#include "engine/log/LogSink.h"

#include <SDL.h>
#include <SDL_syswm.h>

#include <dlfcn.h>
#include <poll.h>

#include <cstdlib>

#ifdef SDL_VIDEO_DRIVER_X11

namespace {

Display *s_display = nullptr;

// No library may be asked for anything any more, so the program ends right here.
[[noreturn]] void Leave() {
	engine::Log::TellTerminal("Wyrmhold leaves, for its display has gone away.");
	engine::Engine::Quit();
	std::quick_exit(1);
}

} // namespace

void engine::LostDisplay::Watch(SDL_Window *window) {
	s_display = nullptr;
	SDL_SysWMinfo system;
	SDL_VERSION(&system.version);
	if (!SDL_GetWindowWMInfo(window, &system) || system.subsystem != SDL_SYSWM_X11)
		return;
	s_display = system.info.x11.display;
	// SDL has loaded this library, and the game has no other need of it.
	void *library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
	void *set = library ? dlsym(library, "XSetIOErrorHandler") : nullptr;
	if (set)
		reinterpret_cast<decltype(&XSetIOErrorHandler)>(set)([](Display *) -> int { Leave(); });
}

void engine::LostDisplay::Check() {
	if (!s_display)
		return;
	pollfd connection = {ConnectionNumber(s_display), POLLRDHUP, 0};
	if (poll(&connection, 1, 0) > 0)
		Leave();
}

#else

void engine::LostDisplay::Watch(SDL_Window *) {}
void engine::LostDisplay::Check() {}

#endif
