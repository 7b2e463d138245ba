#pragma once

#include "support/Journey.h"

#include <functional>
#include <string>
#include <vector>

class Cell;

// A journey to a level on which all land lives and nothing stands, without tips. Its rows 2 to 4 have all of the
// columns 0 to 11.
class Lawn : public Journey {
public:
	static constexpr const char *LEVEL = "Level_Start_2";

	Lawn();

	static engine::Ref<Cell> At(int x, int y);
	// No frame runs, so the thing has only just come.
	static engine::Ref<DrawnObject> PutAt(const std::string &kind, int x, int y);
	// Runs the game for so long, and tells after how many seconds the number grew, once for each step of it.
	static std::vector<float> TimesOfGrowth(const std::function<size_t()> &number, float seconds);
};
