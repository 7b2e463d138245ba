#pragma once

#include <cstdint>
#include <filesystem>
#include <vector>

// Writes pixels of red, green, blue and alpha. SDL_image compresses hard and slowly; this takes a blink.
void WritePng(const std::filesystem::path &file, int width, int height, const std::vector<uint32_t> &pixels);
