// What the system tells the window, the fingers and the keys.

#include "engine/core/Engine.h"
#include "engine/graphics/Graphics.h"
#include "engine/graphics/Screen.h"
#include "engine/graphics/Window.h"
#include "engine/input/Input.h"

#include <SDL.h>

namespace engine::Graphics {

void TakeEvents() {
	SDL_Event event;
	while (IsOpen() && SDL_PollEvent(&event)) {
		Input::HandleEvent(event);
		switch (event.type) {
		case SDL_QUIT:
			Engine::Quit();
			break;
		case SDL_APP_WILLENTERBACKGROUND:
		case SDL_APP_DIDENTERFOREGROUND:
			Engine::Pause(event.type == SDL_APP_WILLENTERBACKGROUND);
			break;
		case SDL_WINDOWEVENT:
			if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
				int width, height;
				Window::ReadSize(width, height);
				Screen::SetSize(width, height);
			}
			break;
		}
	}
}

} // namespace engine::Graphics
