#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Every file below a folder with that ending, or with any, in the order of their names.
std::vector<std::filesystem::path> FilesIn(const std::filesystem::path &folder, const std::string &ending);

// Empty when there is no such file.
std::string ReadFile(const std::filesystem::path &file);
// Leaves a file alone that already says this, so that nothing behind it is made again.
void WriteFile(const std::filesystem::path &file, const std::string &text);
