#pragma once

#include <string>
#include <string_view>
#include <vector>

// Kinds, recipes and loot for tests, from sheets of a few lines. The columns that matter stand in the first line, the
// others are empty:
//
//	SmallKinds kinds;
//	kinds.Recipes("Match Input Item | Default Output\n"
//				  "Egg_1            | Egg_2");
//	kinds.Objects("Prefab | Categories\n"
//				  "Egg_1  | Eggs, Nests\n"
//				  "Egg_2  |");
//	kinds.Load();
//
// It starts an engine without picture and sound, and ends it.
class SmallKinds {
public:
	// With a data folder, the sheets and texts are those that lie there.
	explicit SmallKinds(const std::string &dataFolder = "");
	~SmallKinds();

	void Objects(std::string_view table);
	void Recipes(std::string_view table);
	void LootTables(std::string_view table);
	void LootLists(std::string_view table);
	// A line such as "Kind/Egg_1: Egg".
	void Texts(std::string_view lines);
	// Empty templates, for kinds that are to be found by name.
	void Templates(const std::vector<std::string> &names);
	// Reads all sheets in their order, and empties them for the next time.
	void Load();

	// What has been reported since the last call.
	std::vector<std::string> Reports();

private:
	void EmptySheets();
};

// Writes such a table as the first of a sheet's resources, with the needed columns added. Further resources stay empty.
void AddSheet(const std::vector<std::string> &resourceNames, const std::vector<std::string> &neededColumns,
			  std::string_view table);
