#pragma once

#include "platform/local/LocalService.h"

namespace LocalService {

// A page of `data/services/pages.txt` for the player's browser, in the game's colours.
Reply Page(const Call &call, const std::string &name);

} // namespace LocalService
