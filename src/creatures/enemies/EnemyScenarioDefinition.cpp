/*
 * Turns a spreadsheet into the shared table of scenarios, one definition for each row that has an
 * ID. Every scenario gets its trickle values, while the details of its waves are read only if the
 * column for the pause between waves is filled.
 */
#include "creatures/enemies/EnemyScenarioDefinition.h"

#include "board/kinds/RowReader.h"
#include "foundation/MakeDef.h"

void EnemyScenarioDefinition::LoadEnemyScenarioDefs() {
	ExcelTextDatabase sheet({k_DataResourceFileName});
	for (const ExcelRow &row : sheet.Rows) {
		if (!row["Scenario ID"].HasValue())
			continue;
		engine::Def<EnemyScenarioDefinition> scenario = MakeDef<EnemyScenarioDefinition>();
		scenario->LoadRow(row);
		// The ID is the key, so the row has to be read before the definition is added.
		Scenarios.Add(scenario->ID, scenario);
	}
}

void EnemyScenarioDefinition::LoadRow(const ExcelRow &excelRow) {
	RowReader row(excelRow);
	row.Read("Scenario ID", ID);
	row.Read("Total Enemies", TotalEnemiesAllowed);
	row.Read("Max Concurrent Enemies", MaxConcurrentEnemies);
	row.Read("Enemy Level Range", EnemyLevelsRange);
	row.Read("Spawn At Once Range", SpawnAtOnceRange);
	row.Read("Spawn Timer Range", SpawnTimerRange);
	HasOnslaughts = row.ReadFilled("Onslaught: Every Time Range", Onslaught_BetweenWaveTimeRange);
	// Without waves, the remaining wave fields keep their defaults.
	if (!HasOnslaughts)
		return;
	row.Read("Onslaught: Lasts For Seconds", Onslaught_WaveDurationTimeRange);
	row.Read("Onslaught: Num Enemies Range", Onslaught_NumEnemiesRange);
	row.Read("Onslaught: Enemy Count Additional Multiplier Per Wave", Onslaught_WaveEnemyAdditiveMutliplier);
}
