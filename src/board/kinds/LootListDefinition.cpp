/*
 * Reads the predefined loot lists from the sheets into the shared map, one list of up to five
 * items per row. Rows without an ID are skipped.
 */
#include "board/kinds/LootListDefinition.h"

#include "foundation/MakeDef.h"
#include "foundation/sheets/ExcelTextDatabase.h"

UberDictionary<std::string, engine::Def<LootListDefinition>> LootListDefinition::Definitions{"Definitions",
																							 "LootListDefinition"};

const std::vector<std::string> LootListDefinition::k_DataResourceFileNames = {"_Data_Loot Lists",
																			  "_Data_Loot Lists - Event"};

void LootListDefinition::LoadPredefinedBundles() {
	ExcelTextDatabase sheet(k_DataResourceFileNames);
	for (const ExcelRow &row : sheet.Rows) {
		std::string id = row["List ID"].String();
		if (id.empty())
			continue;
		engine::Def<LootListDefinition> list = MakeDef<LootListDefinition>();
		for (const char *number : {"1", "2", "3", "4", "5"}) {
			ExcelCell item = row[std::string("Item ") + number];
			// The first empty item ends the row: with Item 2 empty, Item 3 isn't read.
			if (!item.HasValue())
				break;
			ExcelCell count = row[std::string("Count ") + number];
			// An item without a count is there once.
			list->Items.push_back({item.String(), count.HasValue() ? count.Int32() : 1});
		}
		Definitions.Add(id, list);
	}
}
