#pragma once

#include "engine/core/Ref.h"

#include <string>
#include <utility>

class LootTable;

// A loot table by name that is looked up when it is first rolled.
class LootTableRef {
public:
	LootTableRef() = default;
	explicit LootTableRef(std::string prefabName) : _prefabName(std::move(prefabName)) {}

	const std::string &Name() const { return _prefabName; }
	engine::Def<LootTable> LootTable_() const;

private:
	std::string _prefabName;
	mutable engine::Def<LootTable> _lootTable;
};
