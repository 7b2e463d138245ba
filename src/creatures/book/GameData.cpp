/*
 * Reads the breed sheets into GameData::breeds, one breed for each row.
 */
#include "creatures/book/GameData.h"

#include "foundation/sheets/ExcelTextDatabase.h"

namespace DragonBreedLoader {

std::vector<DragonBreed> Load(const std::vector<std::string> &filenames) {
	std::vector<DragonBreed> breeds;
	ExcelTextDatabase sheet(filenames);
	for (const ExcelRow &row : sheet.Rows)
		breeds.push_back({.id = row["Breed Chain ID"].String(),
						  .type = row["Type"].Enum<MonsterTypeID>(),
						  .rarity = row["Rarity"].Enum<RarityID>(),
						  .shortNameKey = row["Short Name Key"].String(),
						  .sortOrder = row["Sort Order"].Int32()});
	// The breeds stay in the order of the rows. The sort order is stored but not applied here.
	return breeds;
}

void LoadBreeds() {
	// The whole list is replaced, so pointers to earlier breeds must not be kept across a load.
	GameData::breeds = Load({FILE_MAIN, FILE_EVENT});
}

} // namespace DragonBreedLoader
