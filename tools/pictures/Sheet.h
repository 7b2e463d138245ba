#pragma once

#include "Picture.h"

// Draws every chain of some folders in a row of its own: Name_1, Name_2 … are one chain.
void WriteSheet(const std::filesystem::path &out, const std::string &font,
				const std::vector<std::filesystem::path> &folders, Mistakes &mistakes);

// Draws some files side by side, for a look while drawing.
void ShowDrawings(const std::filesystem::path &out, int width, const std::vector<std::filesystem::path> &files,
				  Mistakes &mistakes);
