/*
 * Hands an address to the opener set last, or to SDL when that one is empty.
 */
#include "platform/Links.h"

#include <SDL2/SDL_misc.h>

namespace {
std::function<bool(const std::string &)> s_opener;
}

bool Links::Open(const std::string &address) {
	return s_opener ? s_opener(address) : SDL_OpenURL(address.c_str()) == 0;
}

void Links::SetOpener(std::function<bool(const std::string &)> opener) {
	s_opener = std::move(opener);
}
