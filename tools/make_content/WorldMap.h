#pragma once

#include "Sheets.h"

// Whether the sheets fit the scenes: every level has its place and its tower, and every cinematic its target and an
// end. Content without a world map is only asked about the ends.
void CheckWorldMap(const std::filesystem::path &data, Sheets &sheets, Mistakes &mistakes);
