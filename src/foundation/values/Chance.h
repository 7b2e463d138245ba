#pragma once

#include "engine/core/Vector.h"
#include "engine/random/Random.h"
#include "foundation/collections/UberDictionary.h"

#include <algorithm>
#include <string_view>
#include <utility>
#include <vector>

class DrawnObject;
class Monster;

// Chance, as the game's odds are tuned against it. Every draw comes from the engine's shared generator, narrowed to a
// float: it can be exactly 1.
namespace Globals {

float RandomFloat();
float Random(float min, float max);
inline float Random(float max) {
	return Random(0, max);
}
// A whole number from min to max, both included. Ranges that reach below 0 favour the 0.
int RandomInt(int min, int max);
bool Chance(float chanceOfSuccess);
bool CoinFlip();
float RandomSignFlip(float f);
// Draws a number as Random does, and writes a debug line about it.
float RandomDEBUG(float min, float max, int originalMin, int originalMax);

// One element of the list by chance. An empty list gives the empty value.
template <class T>
T RandomElement(const std::vector<T> &list) {
	return list.empty() ? T() : list.at(size_t(RandomInt(0, int(list.size()) - 1)));
}
template <class T>
T RemoveRandomElement(std::vector<T> &list) {
	if (list.empty())
		return T();
	auto place = list.begin() + RandomInt(0, int(list.size()) - 1);
	T element = std::move(*place);
	list.erase(place);
	return element;
}
template <class T>
std::vector<T> RandomizedListCopy(std::vector<T> list) {
	std::vector<T> shuffled;
	shuffled.reserve(list.size());
	while (!list.empty())
		shuffled.push_back(RemoveRandomElement(list));
	return shuffled;
}

void ReportNothingPicked();
// One key of the dictionary by chance, each as likely as its weight says. A tie goes to the earlier key.
template <class T>
T RandomElementWeighted(const UberDictionary<T, float> &weights) {
	if (weights.IsEmpty())
		return T();
	float sum = 0;
	for (auto &[element, weight] : weights)
		sum += weight;
	float roll = Random(sum);
	float total = 0;
	T last{};
	for (auto &[element, weight] : weights) {
		total += weight;
		if (total >= roll)
			return element;
		last = element;
	}
	ReportNothingPicked();
	return last;
}

// A dragon among the objects, or none.
engine::Ref<Monster> GetRandomMonsterFromList(const std::vector<engine::Ref<DrawnObject>> &list);

// Noise and curves without any draw.
float IntegerNoise(int seed);
float CoherentNoise(float x);
constexpr float SCurve_Cubic(float x) {
	return x * x * (3 - 2 * x);
}
constexpr float SCurve_Quintic(float x) {
	return x * x * x * (x * (x * 6 - 15) + 10);
}
// These go on outside of 0 to 1, which engine::Lerp does not.
constexpr float Lerp(float a, float b, float weight) {
	return (1 - weight) * a + weight * b;
}
constexpr double LerpDouble(double a, double b, double weight) {
	return (1 - weight) * a + weight * b;
}

} // namespace Globals

void ReportOutsideOfWeightedList();

namespace RandomExtensions {
template <class T>
void Shuffle(std::vector<T> &list) {
	for (size_t n = list.size(); n > 1;) {
		size_t k = size_t(engine::Random::Range(0, int(n)));
		n--;
		std::swap(list[n], list[k]);
	}
}
} // namespace RandomExtensions

namespace HwRandomExtensions {
// The list must not be empty.
template <class T>
const T &Random(const std::vector<T> &list) {
	return list.at(size_t(engine::Random::Range(0, int(list.size()))));
}
} // namespace HwRandomExtensions

namespace HwBoundsExtensions {
engine::Vec2 RandomPoint(const engine::Bounds &bounds);
} // namespace HwBoundsExtensions
