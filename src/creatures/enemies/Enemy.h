#pragma once

#include "creatures/Being.h"

#include <vector>

// A creature that harms the board and fights dragons.
class Enemy : public Being {
public:
	// On the board.
	static inline std::vector<engine::Ref<Enemy>> Enemies;

	// Of those that can be hurt; the first of equals, or none.
	static engine::Ref<Enemy> GetEnemyWithLeastLife() {
		engine::Ref<Enemy> weakest;
		for (const engine::Ref<Enemy> &enemy : Enemies)
			if (enemy && !enemy->Killed && enemy->IsInAKillableState() && (!weakest || enemy->HP < weakest->HP))
				weakest = enemy;
		return weakest;
	}
};
