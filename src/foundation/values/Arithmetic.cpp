/*
 * Cuts numbers into whole and fractional parts.
 */
#include "foundation/values/Arithmetic.h"

#include <algorithm>
#include <cmath>
#include <cstdint>

namespace Globals {

int WholePart(double f) {
	// Clamping would let NaN through to the cast, which is undefined for it.
	if (std::isnan(f))
		return 0;
	return int(std::clamp<double>(f, INT32_MIN, INT32_MAX));
}

// Cuts towards zero: 1.239 with 2 places becomes 123.9, then 123, then 1.23.
float Truncate(float f, int decimalPlaces) {
	float power = float(WholePart(std::pow(10, decimalPlaces)));
	return float(WholePart(power * f)) / power;
}

float GetRemainder(float f) {
	return std::abs(f) - std::floor(std::abs(f));
}

} // namespace Globals
