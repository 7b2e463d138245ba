#pragma once

// Dragons on the board of a journey.

#include "creatures/dragons/Monster.h"
#include "support/Journey.h"

#include <string>

inline constexpr const char *HATCHLING = "Dragon_Crimson_1_Root";

// A journey to the camp after a first win, without tips. Nothing stands on its living land but a home.
class EmptyCamp : public Journey {
public:
	EmptyCamp();
};

// A dragon that is born at once, over a living square. It may be beside its like without merging.
engine::Ref<Monster> Hatch(const std::string &kind = HATCHLING);
// Brings them onto one spot, and drops the last one there with a finger.
void MergeDragons(const std::vector<engine::Ref<Monster>> &dragons);
// Waits until the dragon does that, and has reached its target if it must fly there.
bool WaitUntilAtWork(engine::Ref<Monster> dragon, MonsterStateID state, float seconds = 60);
