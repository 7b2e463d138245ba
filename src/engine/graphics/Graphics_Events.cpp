// What the system tells the window, the fingers and the keys.

#include "engine/core/Engine.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"
#include "engine/input/LostRelease.h"

#include <SDL.h>

#include <utility>

namespace engine::Graphics {

namespace {

bool s_isAway = false;
// Whether somebody has closed the window. The wish to quit comes right behind that, and by itself from a signal.
bool s_isClosed = false;

// Systems tell of one change in several ways, and the game hears of it once.
void SetAway(bool isAway) {
	if (std::exchange(s_isAway, isAway) == isAway)
		return;
	if (isAway)
		Input::Release();
	Engine::Pause(isAway);
}

void TakeWindowEvent(const SDL_WindowEvent &event) {
	switch (event.event) {
	case SDL_WINDOWEVENT_SIZE_CHANGED:
		int width, height;
		Window::ReadSize(width, height);
		Screen::SetSize(width, height);
		break;
	case SDL_WINDOWEVENT_CLOSE:
		s_isClosed = true;
		break;
	case SDL_WINDOWEVENT_MINIMIZED:
		SetAway(true);
		break;
	case SDL_WINDOWEVENT_RESTORED:
	case SDL_WINDOWEVENT_MAXIMIZED:
		SetAway(false);
		break;
	}
}

} // namespace

bool IsAway() {
	return s_isAway;
}

void TakeEvents() {
	SDL_Event event;
	while (IsOpen() && SDL_PollEvent(&event)) {
		Input::MendLostRelease(event);
		Input::HandleEvent(event);
		switch (event.type) {
		case SDL_QUIT:
			Engine::Quit(std::exchange(s_isClosed, false) ? Leaver::Player : Leaver::System);
			break;
		case SDL_APP_WILLENTERBACKGROUND:
		case SDL_APP_DIDENTERFOREGROUND:
			SetAway(event.type == SDL_APP_WILLENTERBACKGROUND);
			break;
		case SDL_WINDOWEVENT:
			TakeWindowEvent(event.window);
			break;
		}
	}
}

} // namespace engine::Graphics
