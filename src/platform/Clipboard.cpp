/*
 * Routes clipboard text to SDL while its video subsystem runs, and to a string in memory
 * otherwise.
 */
#include "platform/Clipboard.h"

#include "engine/core/Exception.h"

#include <SDL2/SDL.h>

namespace {
std::string s_textWithoutWindow;
}

void Clipboard::SetText(const std::string &text) {
	if (!SDL_WasInit(SDL_INIT_VIDEO))
		s_textWithoutWindow = text;
	else if (SDL_SetClipboardText(text.c_str()) != 0)
		throw engine::Exception(std::string("The clipboard took no text: ") + SDL_GetError());
}

std::string Clipboard::Text() {
	if (!SDL_WasInit(SDL_INIT_VIDEO))
		return s_textWithoutWindow;
	// SDL hands over a copy, which SDL_free has to release.
	char *held = SDL_GetClipboardText();
	std::string text = held ? held : "";
	SDL_free(held);
	return text;
}
