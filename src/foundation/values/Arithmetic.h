#pragma once

// Whole numbers and what is left of them.
namespace Globals {

inline constexpr float k_FloatPrecision = 1e-8f;

float Truncate(float f, int decimalPlaces);
// What stands before the point, as an int: the nearest one when it is too large, and 0 for what is no number.
int WholePart(double f);
float GetRemainder(float f);
constexpr bool IsEven(int num) {
	return (num & 1) == 0;
}
constexpr bool IsOdd(int num) {
	return (num & 1) == 1;
}
constexpr bool IsFloatNearZero(float f) {
	return f > -k_FloatPrecision && f < k_FloatPrecision;
}

} // namespace Globals
