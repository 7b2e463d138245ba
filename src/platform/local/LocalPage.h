#pragma once

#include "platform/local/LocalService.h"

namespace LocalService {

// A page for the player's browser, in the game's colours. The note says under the title what the page is.
Reply Page(const std::string &title, const std::string &note, const std::string &body);

} // namespace LocalService
