#pragma once

#include <cstdint>
#include <vector>

namespace engine {

// The one source of chance. The same seed gives the same draws on every machine.
namespace Random {

void SetSeed(uint64_t seed);
// In [0, 1).
double Next();
// In [min, max), and min when that is empty.
int Range(int min, int max);
float Range(float min, float max);

// The next draws are these; then the generator goes on. For tests.
void SetNextDraws(std::vector<double> draws);

} // namespace Random

} // namespace engine
