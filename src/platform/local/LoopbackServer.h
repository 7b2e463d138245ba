#pragma once

#include "platform/local/LoopbackRequest.h"

#include <string>
#include <string_view>
#include <vector>

// Plays every remote service on this machine, over real HTTP, so that the game starts and plays without a network. It
// runs on threads of its own and touches nothing of the game.
namespace LoopbackServer {

// Starts at first use, on a free port.
std::string Address(std::string_view service);
void Stop();

// "offline", "slow", "error", "broken", "unsigned", or a JSON text that it answers to everything; empty for its usual
// self. Throws an engine::Exception for any other mode or service.
void SetMode(std::string_view service, std::string_view mode);
// "service=mode", as the command line has it.
void SetMode(std::string_view setting);

// Where the files of the content network lie; the file "version" there names the newest map.
void SetContentFolder(std::string_view folder);

// All requests so far, in order.
std::vector<Request> Journal();
void ClearJournal();

} // namespace LoopbackServer
