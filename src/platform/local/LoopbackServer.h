#pragma once

#include "platform/local/LoopbackRequest.h"

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// Plays every remote service on this machine, over real HTTP, so that the game starts and plays without a network. It
// runs on threads of its own and touches nothing of the game. The services are in `services/`; these functions are for
// the game's thread.
namespace LoopbackServer {

// The server starts when the first address is asked for, on a free port. It keeps the folders that stand then.
std::string Address(std::string_view service);
bool IsRunning();
void Stop();

// "offline", "slow", "error", "broken", "unsigned", or a JSON text that it answers to everything; empty for its usual
// self. Throws an engine::Exception for any other mode or service.
void SetMode(std::string_view service, std::string_view mode);
// "service=mode", as the command line has it.
void SetMode(std::string_view setting);

// Each of these meddles with one request: the next to that service whose path or body holds the word. The first answers
// it with a JSON text, and doesn't carry it out. The others carry it out, and then break the connection or keep the
// answer until it is released.
void FixAnswer(std::string_view service, std::string_view word, std::string_view json);
void LoseAnswer(std::string_view service, std::string_view word);
void HoldAnswer(std::string_view service, std::string_view word);
// Counts the answers that are being kept, and those of slow services.
int HeldAnswers();
void ReleaseAnswers();
// The server's threads call the watcher before each request is carried out, and again after it, before its answer
// leaves.
void Watch(std::function<void(const Request &request, bool isCarriedOut)> watcher);

// The services' clock is the game's wall clock, and so many seconds ahead of it.
void SetClockOffset(int64_t seconds);
// Tells the services a setting, such as a secret that they check.
void SetSetting(std::string_view name, std::string_view value);
// Puts a JSON array in the place of the blocks of `data/services/` that begin with this word. An empty text gives those
// back.
void SetOffers(std::string_view word, std::string_view json);
// Where the files of the content network lie; the file "version" there names the newest map.
void SetContentFolder(std::string_view folder);

// The latest requests, in the order of their arrival.
std::vector<Request> Journal();
void ClearJournal();
// How many requests have ever arrived.
size_t Arrived();
// From now on the journal is only written to its file, and takes no memory. For a program in which nobody reads it.
void WriteJournalOnly();

} // namespace LoopbackServer
