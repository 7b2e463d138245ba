#pragma once

#include "engine/core/Ref.h"

class ExcelRow;

// Loot that the wind carries over a level. No level has any yet.
class WindLoot {
public:
	explicit WindLoot(const ExcelRow &) {}
	void InitForNewLevel() {}
	void Update() {}
};
