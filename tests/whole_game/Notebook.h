#pragma once

// What a scripted player knows across the lives of the game. Each note reaches a file at once, so a kill loses none.

#include <cstdint>
#include <map>
#include <string>

namespace WholeGame::Notebook {

// The test calls this before the first life, and again after each one to learn what that has noted.
void CatchUp();

// A later note under the same key replaces the earlier one. An empty text strikes it out.
void Write(const std::string &key, const std::string &text);
void Write(const std::string &key, int64_t number);
std::string Text(const std::string &key);
int64_t Number(const std::string &key);
void Count(const std::string &key, int64_t more = 1);
// The notes whose keys begin so, by the rest of their keys.
std::map<std::string, std::string> All(const std::string &prefix);

// Notes today under "met/", unless that has been met before.
void Meet(const std::string &what);
bool HasMet(const std::string &what);
// Notes under "fault/" what must not happen, with the day and the errand at which it first did.
void Fault(const std::string &what);

} // namespace WholeGame::Notebook
