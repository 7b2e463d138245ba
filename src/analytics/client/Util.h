#pragma once

#include "engine/core/Vector.h"
#include "framework/HwUtils.h"

#include <cmath>
#include <cstdint>

// Small helpers of the makers' client.
namespace Zv::Util {

// Times are whole seconds since 1970, in UTC.
inline int64_t GetTime() {
	return TimeUtils::GetEpochTimestamp();
}
inline int64_t GetTimestampFromDateTime(engine::DateTime moment) {
	return TimeUtils::ToEpochSeconds(moment.ToUtc());
}

// Gives the middle of a cell, in a grid whose rows run downwards.
inline engine::Vec3 GetCellPosition(float left, float top, float size, float spacing, int x, int y) {
	return {left + (size + spacing) * float(x) + size / 2, top - (size + spacing) * float(y) - size / 2, 0};
}
inline int GetRangeLowerEnd(int centre, int range) {
	return int(std::ceil(float(centre) - float(range - 1) / 2));
}
inline int GetRangeUpperEnd(int centre, int range) {
	return int(std::ceil(float(centre) + float(range - 1) / 2));
}
inline uint32_t SwapEndianness(uint64_t number) {
	return __builtin_bswap32(uint32_t(number));
}

} // namespace Zv::Util
