/*
 * Reads the cycle of daily chests from its sheet and picks the chest for a given count. A row is
 * kept only if its chest is a known kind.
 */
#include "liveops/chests/DailyChestDefinition.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"

std::vector<engine::Def<DailyChestDefinition>> DailyChestDefinition::Definitions;

void DailyChestDefinition::LoadDailyChestDefinitions() {
	// Without this a second load would append the rows again.
	Definitions.clear();
	ExcelTextDatabase sheet({k_DataResourceFileName});
	for (const ExcelRow &cells : sheet.Rows) {
		if (!cells["Step"].HasValue())
			continue;
		DailyChestDefinition row{cells["Step"].Int32(), cells["Chest ID"].String()};
		if (MatchObjectDefinition::Definitions.ContainsKey(row.ChestId))
			Definitions.push_back(MakeDef<DailyChestDefinition>(row));
		else
			Globals::ReportError("The daily chest \"" + row.ChestId + "\" is no kind, and is left out.");
	}
}

engine::Def<DailyChestDefinition> DailyChestDefinition::GetChestDefinitionAfterDays(int index) {
	// With 7 rows, index 9 gives the row at 2. The empty check also keeps the modulo from dividing
	// by zero. The index must not be negative.
	return Definitions.empty() ? nullptr : Definitions.at(size_t(index) % Definitions.size());
}
