#pragma once

#include "engine/core/Ref.h"

#include <string>

class Monster;

// What a list of a camp's dragons would say of one. No screen has such a list yet.
struct HwDragonInfo {
	engine::Ref<Monster> monster;
	std::string prefabName;
	std::string firstName;
	int level = 0;
	int power = 0;
	bool isSummoned = false;
	std::string levelId;
};
