#pragma once

#include <filesystem>

// Writes index.txt into the game's data folder: one line for each file, with its kind, its name and where it lies.
int WriteIndex(const std::filesystem::path &folder);
