#pragma once

#include <filesystem>

// Packs the finished data into bundles, as `bundles.txt` among the written content says, and writes their map and the
// list of those that come with the game. What it did not change keeps its date.
int PackBundles(const std::filesystem::path &written, const std::filesystem::path &out);
