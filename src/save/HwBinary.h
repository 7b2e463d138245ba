#pragma once

#include "engine/bytes/Binary.h"
#include "engine/core/Vector.h"

#include <string>
#include <vector>

// These write and read the bytes of old save files.
using HwBinaryWriter = engine::BinaryWriter;
using HwBinaryReader = engine::BinaryReader;

void WriteVector(HwBinaryWriter &writer, engine::Vec3 value);
engine::Vec3 ReadVector(HwBinaryReader &reader);
// Texts as old files list them: a byte that means nothing, their count, and each of them.
void WriteList(HwBinaryWriter &writer, const std::vector<std::string> &texts);
std::vector<std::string> ReadList(HwBinaryReader &reader);
