#pragma once

#include "board/kinds/LootTableRef.h"
#include "foundation/values/Ranges.h"
#include "ui/sound/AudioClipRef.h"

class ExcelRow;

// What an object of one kind makes beside itself over time, from the spawn columns of its row.
class SpawnBehaviorDefinition {
public:
	explicit SpawnBehaviorDefinition(const ExcelRow &row);

	engine::Def<LootTable> SpawnNearby_LootTable() const { return _spawnNearby_LootTableRef.LootTable_(); }
	engine::Ref<engine::AudioClip> SFX_SpawnItem() const { return _sfxSpawnItemRef.AudioClip(); }
	bool HasInfiniteSpawns() const { return SpawnCycleCharges < 0; }

	LootTableRef _spawnNearby_LootTableRef;
	RangeI SpawnCountPerPulse{1, 1};
	RangeF SpawnPulseSecondsRange;
	bool SuppressSpawnSwoop = false;
	bool ShowProgressBar = false;
	// How far from the object its spawns may land, in cells.
	int SpawnRadius = 0;
	int SpawnCycleCharges = -1;
	AudioClipRef _sfxSpawnItemRef;
};
