#pragma once

#include "Picture.h"

// Lays pictures on pages and writes NAME_0.png, NAME_1.png … and the table NAME.atlas.
void WriteAtlas(const std::filesystem::path &folder, const std::string &name, std::vector<Picture> pictures);
