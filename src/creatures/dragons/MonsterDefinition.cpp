/*
 * Turns the rows of the dragon sheets into definitions, and words the headline of a dragon kind.
 * Each accepted row gets a new definition, which is filled with the common columns, then with the
 * dragon columns, and only then joins the shared registry.
 */
#include "creatures/dragons/MonsterDefinition.h"

#include "board/kinds/RowReader.h"
#include "foundation/MakeDef.h"
#include "foundation/text/ScriptLocalization.h"

const std::vector<std::string> MonsterDefinition::k_DataResourceFileNames = {"_Data_Monster Definitions",
																			 "_Data_Monster Definitions - Event"};

void MonsterDefinition::LoadMonsterDefs() {
	ExcelTextDatabase sheet(k_DataResourceFileNames);
	for (const ExcelRow &row : sheet.Rows) {
		std::string name = row["Prefab"].String();
		// Rows without a prefab name are skipped, and so are rows whose name is taken: of two rows
		// with the same name the first one counts.
		if (name.empty() || ReportIfNameIsTaken(name))
			continue;
		engine::Def<MonsterDefinition> definition = MakeDef<MonsterDefinition>();
		definition->LoadRowBaseData(row);
		// Runs after the base data, so that what it sets for dragons has the last word.
		definition->LoadRowMonsterData(row);
		AddDefinitionToDictionary(definition);
	}
}

void MonsterDefinition::LoadRowMonsterData(const ExcelRow &excelRow) {
	Type = MatchObjectDefinitionTypeID::Monster;
	ImmuneToDeathComponent = true;
	RequiresCellPlacement = false;

	RowReader row(excelRow);
	row.Read("Harvests", Harvests);
	row.Read("Harvest Multiplier", HarvestSpeedMultiplier);
	row.Read("Walk Speed", WalkSpeed);
	// Worked out from the walk speed and not read from a column, so it must follow that read: a
	// walk speed of 1.5 gives 3.
	FastSpeed = k_fastSpeedMultiplierOnWalkSpeed * WalkSpeed;
	row.Read("Carry Speed", CarrySpeed);
	row.Read("Type", MonsterType);
	row.Read("Work Capacity", WorkCapacity);
	row.ReadFilled("Build Multiplier", BuildSpeedMultiplier);
}

std::string MonsterDefinition::InfoPanelHeadlineText() const {
	std::string headline = MatchObjectDefinition::InfoPanelHeadlineText();
	// A Normal dragon keeps the plain headline; for the others the type follows after a blank.
	return MonsterType == MonsterTypeID::Normal ? headline : headline + " " + GetMonsterTypeLocalizedString();
}

std::string MonsterDefinition::GetMonsterTypeLocalizedString() const {
	switch (MonsterType) {
	case MonsterTypeID::Harvester:
		return ScriptLocalization::Script::DragonType_Harvester();
	case MonsterTypeID::Builder:
		return ScriptLocalization::Script::DragonType_Builder();
	case MonsterTypeID::Zoomer:
		return ScriptLocalization::Script::DragonType_Zoomer();
	case MonsterTypeID::Defender:
		return ScriptLocalization::Script::DragonType_Defender();
	case MonsterTypeID::Worker:
		return ScriptLocalization::Script::DragonType_Worker();
	case MonsterTypeID::Trophy:
		return ScriptLocalization::Script::DragonType_Trophy();
	// NONE, RANDOM, Normal and the types from Miner onwards end up here. A type that is to be
	// shown by name needs a case of its own.
	default:
		return "";
	}
}
