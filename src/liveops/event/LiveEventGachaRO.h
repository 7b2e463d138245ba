#pragma once

#include "foundation/collections/UberDictionary.h"

#include <string>
#include <vector>

class JsonMembers;

// One thing that a pull of the gacha can give.
struct LiveEventGachaEntryRO {
	void Members(JsonMembers &json);

	// The name of a kind.
	std::string RewardId;
	int Weight = 0;
	// How many objects one draw gives.
	int Quantity = 0;
};

// One size of pull. Both ends of its ranges are included.
struct LiveEventGachaTierRO {
	void Members(JsonMembers &json);

	std::vector<LiveEventGachaEntryRO> Items;
	// The kind that stands for the pull and carries its loot.
	std::string PrefabName;
	// In gems.
	int Cost = 0;
	// The event points that it pays.
	int MinResource = 0;
	int MaxResource = 0;
	// How often it draws from its items.
	int MinRewards = 0;
	int MaxRewards = 0;
};

// The gacha of a live event, with its pulls by size: "small", "medium", "large" and "extra_large".
struct LiveEventGachaRO {
	void Members(JsonMembers &json);

	UberDictionary<std::string, LiveEventGachaTierRO> GachaTierMap;
};
