#pragma once

#include "engine/core/Ref.h"
#include "foundation/NotBuilt.h"

class ExcelRow;

// Loot that the wind carries over a level. No level has any yet.
class WindLoot {
public:
	explicit WindLoot(const ExcelRow &) { NotBuilt("board life"); }
	void InitForNewLevel() { NotBuilt("board life"); }
	void Update() { NotBuilt("board life"); }
};
