#pragma once

#include "engine/core/Ref.h"

#include <string>
#include <vector>

// One chest of the cycle that the plinth gives.
struct DailyChestDefinition {
	static constexpr const char *k_DataResourceFileName = "_Data_DailyChests";
	// The order of the rows is that of the cycle, whatever their steps say.
	static std::vector<engine::Def<DailyChestDefinition>> Definitions;

	// Load script 19, after the kinds.
	static void LoadDailyChestDefinitions();
	// After the last row comes the first again. None without any rows.
	static engine::Def<DailyChestDefinition> GetChestDefinitionAfterDays(int index);

	int Step = 0;
	std::string ChestId;
};
