/*
 * Turns draws of the shared generator into ranges, whole numbers and coin flips, and computes
 * repeatable noise without drawing. Most draws pass through RandomFloat; RandomPoint asks the
 * engine directly.
 */
#include "foundation/values/Chance.h"

#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "foundation/values/Arithmetic.h"

#include <cmath>

namespace Globals {

float RandomFloat() {
	return float(engine::Random::Next());
}

float Random(float min, float max) {
	return min + (max - min) * RandomFloat();
}

// The cast drops the fraction, so 1 to 3 draws between 1 and 3.9999 and gives each number a nearly
// equal share. With max 8388607 the float sum rounds to 8388608, which is why the result is
// checked against max.
int RandomInt(int min, int max) {
	// Wide enough for what the sum comes to when max is large.
	int64_t result = int64_t(Random(float(min), float(max) + 0.9999f));
	if (result > max) {
		Globals::ReportError("Error in RandomInt()");
		return max;
	}
	return int(result);
}

bool Chance(float chanceOfSuccess) {
	return RandomFloat() <= chanceOfSuccess;
}

bool CoinFlip() {
	return Random(0, 1) > 0.5f;
}

float RandomSignFlip(float f) {
	return CoinFlip() ? f : 0 - f;
}

float RandomDEBUG(float min, float max, int originalMin, int originalMax) {
	LogCorvaMessage(engine::Format("Random between: ({0},{1}). Range = {2}", min, max, max - min));
	float result = Random(min, max);
	if (WholePart(result) > originalMax)
		Globals::ReportError("Big error in Random. Result is greater than max bound.");
	return result;
}

void ReportNothingPicked() {
	Globals::ReportError("Didn't randomly pick any items in Dictionary in Globals::RandomElementWeighted(). This "
						 "should be impossible.");
}

// Unsigned arithmetic wraps without undefined behaviour. The mask leaves 31 bits, so the quotient
// runs from 0 to about 2 and the result from 1 down to -1.
float IntegerNoise(int seed) {
	unsigned n = unsigned(seed) ^ unsigned(seed >> 13);
	unsigned noise = (n * (n * n * 60493u + 19990303u) + 1376312589u) & 0x7FFFFFFF;
	return float(1 - double(noise) / 0x40000000);
}

// Blends the noise of the two neighbouring whole numbers: 2.5 lies halfway between those of 2 and
// 3. The unsigned addition avoids signed overflow at the highest int.
float CoherentNoise(float x) {
	float floor = std::floor(x);
	int whole = WholePart(floor);
	return Lerp(IntegerNoise(whole), IntegerNoise(int(unsigned(whole) + 1u)), SCurve_Quintic(x - floor));
}

} // namespace Globals

void ReportOutsideOfWeightedList() {
	Globals::ReportError("Trying to access element in WeightedList that is out of bounds.");
}

engine::Vec2 HwBoundsExtensions::RandomPoint(const engine::Bounds &bounds) {
	float x = engine::Random::Range(bounds.min.x, bounds.max.x);
	return {x, engine::Random::Range(bounds.min.y, bounds.max.y)};
}
