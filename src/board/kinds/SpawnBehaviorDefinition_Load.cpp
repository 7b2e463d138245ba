/*
 * Fills the spawn fields of a kind from its row, where the way a column is read decides whether an
 * empty cell overwrites the default.
 */
#include "board/kinds/SpawnBehaviorDefinition.h"

#include "board/kinds/RowReader.h"

SpawnBehaviorDefinition::SpawnBehaviorDefinition(const ExcelRow &excelRow) {
	RowReader row(excelRow);
	row.Read("Loot Spawn Nearby", _spawnNearby_LootTableRef);
	row.Read("Loot Spawn Pulse Time Range", SpawnPulseSecondsRange);
	row.Read("Loot Spawn Radius", SpawnRadius);
	row.Read("Loot Spawn Suppress Swoop", SuppressSpawnSwoop);
	row.ReadOptionalFilled("Loot Spawn SFX", _sfxSpawnItemRef);
	row.ReadFilled("Loot Spawn Count Range", SpawnCountPerPulse);
	// An empty cell keeps -1, which HasInfiniteSpawns takes as endless.
	row.ReadFilled("Loot Spawn Cycle Charges", SpawnCycleCharges);
	row.ReadOptional("Loot Spawn Show Progress Bar", ShowProgressBar);
}
