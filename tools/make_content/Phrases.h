#pragma once

#include "Mistakes.h"

#include <filesystem>
#include <string>

// Reads the phrases of the privacy dialogs, a file for each language, and gives them as one JSON text. Each language
// must have the keys of the English one, and in each phrase its links and placeholders.
std::string ReadPhrases(const std::filesystem::path &folder, Mistakes &mistakes);
