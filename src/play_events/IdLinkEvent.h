#pragma once

#include <string>

// Tells the makers under which id another service knows this player. Each id is told once, also over a restart.
namespace IdLinkEvent {

void LinkFacebook(const std::string &id);
void LinkNakama(const std::string &id);
void LinkGameSparks(const std::string &id);

} // namespace IdLinkEvent
