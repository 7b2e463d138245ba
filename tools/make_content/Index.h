#pragma once

#include "Mistakes.h"

#include <filesystem>
#include <string>
#include <vector>

struct IndexLine {
	std::string kind;
	std::string name;
	// Below the game's data folder.
	std::string file;
};

// All that the game finds by name in its data folder.
std::vector<IndexLine> ListContent(const std::filesystem::path &folder);
std::string PrintIndex(const std::vector<IndexLine> &lines);
// Two files of a kind need two names, also in different folders.
void CheckNames(const std::vector<IndexLine> &lines, const std::filesystem::path &folder, Mistakes &mistakes);

// Writes index.txt into that folder: one line for each file, with its kind, its name and where it lies.
int WriteIndex(const std::filesystem::path &folder);
