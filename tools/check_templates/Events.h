#pragma once

#include <string>
#include <vector>

// Reads the live events of a built data folder as the game does, and gives a line for each mistake. The resources of
// that folder must be open.
std::vector<std::string> CheckEvents(const std::string &folder);
