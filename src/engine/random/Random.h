#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// The one source of chance. The same seed gives the same draws on every machine.
namespace Random {

void SetSeed(uint64_t seed);
// Draws a number in [0, 1).
double Next();
// Draws a number in [min, max), or min when that range is empty.
int Range(int min, int max);
float Range(float min, float max);

// The next draws are these; then the generator goes on. For tests.
void SetNextDraws(std::vector<double> draws);

} // namespace Random

} // namespace engine
