/*
 * Turns the rows of the enemy sheet into definitions and adds them to the dictionary under which
 * objects are looked up. Rows without a prefab name are passed over, and so are those whose name
 * is taken. For the rest the common columns are read first and the enemy's own after them.
 */
#include "creatures/enemies/EnemyDefinition.h"

#include "board/kinds/RowReader.h"
#include "foundation/MakeDef.h"

void EnemyDefinition::LoadEnemyDefs() {
	ExcelTextDatabase sheet({k_DataResourceFileName});
	for (const ExcelRow &row : sheet.Rows) {
		std::string name = row["Prefab"].String();
		if (name.empty() || ReportIfNameIsTaken(name))
			continue;
		engine::Def<EnemyDefinition> definition = MakeDef<EnemyDefinition>();
		definition->LoadRowBaseData(row);
		// This comes second, so that the type and the two flags it fixes stand whatever the common
		// columns have set.
		definition->LoadRowEnemyData(row);
		AddDefinitionToDictionary(definition);
	}
}

void EnemyDefinition::LoadRowEnemyData(const ExcelRow &excelRow) {
	Type = MatchObjectDefinitionTypeID::Enemy;
	ImmuneToDeathComponent = true;
	RequiresCellPlacement = false;

	RowReader row(excelRow);
	row.Read("Idle Time Range Seconds", IdleTimeRange);
	row.Read("Evil Action Chance", Chance_EvilAction);
	row.Read("Move Speed (Normal)", WalkSpeed);
	row.Read("Move Speed (Fast)", FastSpeed);
	row.Read("Attack Object Range", AttackObjectRange);
	row.Read("Channel Spell Particle Prefab", ChannelSpellPrefabEffectName);
	// The weight decides whether this kind can do the action at all. Without one the other columns
	// of the action aren't read and keep their defaults, and TryChooseEvilAction never puts it in
	// the bag.
	Breaks = row.ReadFilled("Break Obj: Weight", Weight_Break);
	if (Breaks) {
		row.Read("Break Obj: Up to Level", Break_UpToLevel);
		row.Read("Break Obj: Seconds to Attack For", SecondsToAttackForRange);
	}
	KillsTiles = row.ReadFilled("Kill Tile: Weight", Weight_KillTile);
	if (KillsTiles) {
		row.Read("Kill Tile: Death Level", KillTile_UpToLevel);
		row.Read("Kill Tile: Seconds", KillTile_Seconds);
	}
	Steals = row.ReadFilled("Steal: Weight", Weight_Steal);
	if (Steals) {
		row.Read("Steal: Up To Level", Steal_UpToLevel);
		row.Read("Steal: Secs per Item Level", Steal_SecondsPerLevel);
	}
}
