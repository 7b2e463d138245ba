/*
 * After a focus loss with the left button held, X11's raw events are let through, and a raw left
 * press among them is rewritten in place as SDL's button event. Builds without X11 leave every
 * event as it is.
 */
#include "engine/input/LostRelease.h"

#include <SDL.h>
#include <SDL_syswm.h>

void engine::Input::MendLostRelease(SDL_Event &event) {
#ifdef SDL_VIDEO_DRIVER_X11
	static Uint32 window = 0;
	// The system's own events are listened to only from the loss until the next release.
	if (event.type == SDL_WINDOWEVENT && event.window.event == SDL_WINDOWEVENT_FOCUS_LOST &&
		(SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK)) {
		// Kept between calls, since the press that is rewritten later must name a window.
		window = event.window.windowID;
		SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
	} else if (event.type == SDL_MOUSEBUTTONUP && event.button.button == SDL_BUTTON_LEFT) {
		SDL_EventState(SDL_SYSWMEVENT, SDL_DISABLE);
	} else if (event.type == SDL_SYSWMEVENT && event.syswm.msg->subsystem == SDL_SYSWM_X11) {
		const XEvent &raw = event.syswm.msg->msg.x11.event;
		if (raw.type == ButtonPress && raw.xbutton.button == Button1)
			event.button = {.type = SDL_MOUSEBUTTONDOWN,
							.windowID = window,
							.button = SDL_BUTTON_LEFT,
							.x = raw.xbutton.x,
							.y = raw.xbutton.y};
	}
#endif
}
