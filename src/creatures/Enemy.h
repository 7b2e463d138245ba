#pragma once

#include "creatures/Being.h"

#include <vector>

// A creature that harms the board and fights dragons.
class Enemy : public Being {
public:
	// On the board.
	static inline std::vector<engine::Ref<Enemy>> Enemies;
};
