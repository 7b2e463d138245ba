#pragma once

#include "engine/core/Ref.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/values/SmallValues.h"

#include <string>
#include <vector>

// A fixed list of kinds and how many of each, for loot that is always the same.
class LootListDefinition {
public:
	static const std::vector<std::string> k_DataResourceFileNames;
	static UberDictionary<std::string, engine::Def<LootListDefinition>> Definitions;

	static void LoadPredefinedBundles();

	std::vector<ItemAmountPair> Items;
};
