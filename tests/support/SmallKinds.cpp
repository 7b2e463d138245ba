/*
 * Turns short tables into sheet and text resources from which kinds, recipes and loot are loaded.
 * The constructor starts the engine, clears the static registries and, without a data folder, puts
 * sheets with headers but no rows in place. A test then adds its tables and calls Load, which
 * reads them and empties the sheets again. The registries outlive a SmallKinds, so they are
 * cleared both at its start and at its end.
 */
#include "support/SmallKinds.h"

#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/KindsAtOnce.h"
#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "engine/core/Engine.h"
#include "engine/log/CrashReporter.h"
#include "engine/resources/Resources.h"
#include "engine/text/Strings.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/LanguageManager.h"

#include <algorithm>

using engine::Trim;

namespace {

// These and the three lists below are added to whatever columns a test's table names, so a test
// may leave them out and they still exist in the sheet. A column in no list, such as "Categories",
// exists only if the table names it.
const std::vector<std::string> OBJECT_COLUMNS = {"Prefab",
												 "iLvl",
												 "Can Drag",
												 "Can Select",
												 "Strength",
												 "Saves",
												 "Visible Level",
												 "On Selected: Game Tip",
												 "Sort Order",
												 "Dragon Power",
												 "Key - Name",
												 "Key - Name - Plural",
												 "Chain Order",
												 "Prediscovered?",
												 "Hide Selection Info and Highlight",
												 "Creation Score",
												 "On Tap: Create",
												 "On Tap: Die",
												 "On Tap: Particles",
												 "On Tap: Custom Script",
												 "On Tap: Audio",
												 "On Tap: Creation Count",
												 "On Tap: Use Loot Orb",
												 "On Tap: Recharge Every N Seconds",
												 "OT: Bonus List",
												 "On Tap: Num Taps",
												 "Rarity",
												 "Disc Reward Level",
												 "SFX Unique Appear",
												 "On Created: Custom Function",
												 "On Destroyed: Custom Function",
												 "HP",
												 "Destroyed SFX"};
const std::vector<std::string> RECIPE_COLUMNS = {"Match Input Item",
												 "Default Output",
												 "Also Drop Default Even if Chance Drops",
												 "Chance of a Chance Drop",
												 "Merge Category",
												 "Chance Item 1",
												 "Weight 1",
												 "Drop Count 1",
												 "Chance Item 2",
												 "Weight 2",
												 "Drop Count 2",
												 "Chance Item 3",
												 "Weight 3",
												 "Drop Count 3",
												 "Chance Item 4",
												 "Weight 4",
												 "Drop Count 4"};
const std::vector<std::string> LOOT_COLUMNS = {"Loot Table Name", "Default Item", "Item 1", "Chance 1",
											   "Item 2",          "Chance 2",     "Item 3", "Chance 3",
											   "Item 4",          "Chance 4",     "Item 5", "Chance 5"};
const std::vector<std::string> LIST_COLUMNS = {"List ID", "Item 1", "Count 1", "Item 2", "Count 2", "Item 3",
											   "Count 3", "Item 4", "Count 4", "Item 5", "Count 5"};

void AddText(const std::string &name, std::string text) {
	engine::Resources::Add("text", std::make_unique<engine::TextResource>(name, std::move(text)));
}

// Trimming lets tables be aligned with spaces: "Egg_1   | Egg_2" gives "Egg_1" and "Egg_2".
std::vector<std::string> CellsOf(std::string_view line) {
	std::vector<std::string> cells;
	for (std::string_view cell : engine::Split(line, '|'))
		cells.emplace_back(Trim(cell));
	return cells;
}

// Rows of an earlier test must not be found by the next.
void ForgetAll() {
	MatchObjectDefinition::CleanUpAfterLoad();
	MatchObjectDefinition::Definitions.Clear();
	MatchObjectDefinition::CategoryObjects.clear();
	// A plain number that clearing the tables doesn't touch. Left alone, it would carry over into
	// the next test.
	MatchObjectDefinition::s_maxStartingHPFound = 1;
	MatchRecipe::CleanUp();
	DiscoveryChain::DiscoveryChains.Clear();
	LootTable::LootTables.Clear();
	LootListDefinition::Definitions.Clear();
	PrefabDB::NameToPrefabMap.Clear();
}

} // namespace

// The table's own columns come first, then the needed ones it lacks. "Prefab | Categories" with
// the needed "Prefab" and "iLvl" gives Prefab, Categories, iLvl, and the row "Egg_1 | Eggs, Nests"
// becomes "ROW:", "d:Egg_1", "d:Eggs, Nests", "e:1". An empty table gives the needed columns and
// no rows. There must be at least one resource name, or at(0) throws.
void AddSheet(const std::vector<std::string> &resourceNames, const std::vector<std::string> &neededColumns,
			  std::string_view table) {
	std::vector<std::vector<std::string>> rows;
	// Blank lines are dropped, so a line break at the end of a table adds no row.
	for (std::string_view line : engine::Split(table, '\n'))
		if (!Trim(line).empty())
			rows.push_back(CellsOf(line));
	std::vector<std::string> columns = rows.empty() ? std::vector<std::string>() : rows.front();
	for (const std::string &column : neededColumns)
		if (std::ranges::find(columns, column) == columns.end())
			columns.push_back(column);

	std::string headers = "Num Columns: " + std::to_string(columns.size()) + "\n";
	for (const std::string &column : columns)
		headers += column + "\n";
	std::string text = headers;
	for (size_t i = 1; i < rows.size(); i++) {
		text += "ROW:\n";
		for (size_t column = 0; column < columns.size(); column++) {
			// A row shorter than the columns is filled up with empty cells. It must not have more
			// cells than the table's first line, for the surplus would land in the added columns.
			std::string cell = column < rows[i].size() ? rows[i][column] : "";
			text += cell.empty() ? "e:1\n" : "d:" + cell + "\n";
		}
	}
	AddText(resourceNames.at(0), text);
	// The further resources have the same headers without rows, so the table's rows are counted
	// once.
	for (size_t i = 1; i < resourceNames.size(); i++)
		AddText(resourceNames[i], headers);
}

// The engine starts first, as the sheets become its resources. With a data folder the constructor
// leaves the sheets alone and only sets up the languages.
SmallKinds::SmallKinds(const std::string &dataFolder) {
	engine::Engine::Start({.dataFolder = dataFolder, .picture = false, .sound = false});
	ForgetAll();
	// Called for the mark it leaves: what was reported before this point no longer shows up in the
	// test's own reports.
	Reports();
	if (!dataFolder.empty()) {
		LanguageManager::Initialize();
		return;
	}
	EmptySheets();
	Texts("");
}

SmallKinds::~SmallKinds() {
	ForgetAll();
	engine::Engine::Stop();
}

void SmallKinds::EmptySheets() {
	Objects("");
	// Monster sheets share the columns of objects. No method here fills them, so a test that needs
	// monsters calls AddSheet itself.
	AddSheet(MonsterDefinition::k_DataResourceFileNames, OBJECT_COLUMNS, "");
	Recipes("");
	LootTables("");
	LootLists("");
}

void SmallKinds::Objects(std::string_view table) {
	AddSheet(MatchObjectDefinition::k_DataResourceFileNames, OBJECT_COLUMNS, table);
}

void SmallKinds::Recipes(std::string_view table) {
	AddSheet(MatchRecipe::k_ComboDataResourceFileNames, RECIPE_COLUMNS, table);
}

void SmallKinds::LootTables(std::string_view table) {
	AddSheet(LootTable::k_DataResourceFileNames, LOOT_COLUMNS, table);
}

void SmallKinds::LootLists(std::string_view table) {
	AddSheet(LootListDefinition::k_DataResourceFileNames, LIST_COLUMNS, table);
}

// "Kind/Egg_1: Egg" becomes the key "Kind/Egg_1" with "en: Egg" indented below it. The first colon
// parts the two, so further colons stay in the text, and a line without one is skipped. The
// languages are set up again at the end, to take in the new resource.
void SmallKinds::Texts(std::string_view lines) {
	std::string text;
	for (std::string_view line : engine::Split(lines, '\n')) {
		size_t colon = line.find(':');
		if (colon != line.npos)
			text += std::string(Trim(line.substr(0, colon))) + "\n\ten: " + std::string(Trim(line.substr(colon + 1))) +
					"\n";
	}
	AddText("texts", text);
	LanguageManager::Initialize();
}

void SmallKinds::Templates(const std::vector<std::string> &names) {
	for (const std::string &name : names)
		engine::Resources::Add("template", std::make_unique<engine::Template>(name));
}

void SmallKinds::Load() {
	// Emptied after reading, so that a second Load in the same test doesn't bring the rows of the
	// first again.
	LoadKindsAtOnce();
	EmptySheets();
}

// Each mark met throws away what was gathered before it, so only what follows the last one
// remains: from A, mark, B the result is B. If the mark itself has dropped out, all the records
// left are newer than it. A new mark is set before returning, so two calls in a row give nothing
// the second time.
std::vector<std::string> SmallKinds::Reports() {
	// Old records drop out, so a mark tells where to begin.
	static const std::string MARK = "Seen by the test";
	std::vector<std::string> reports;
	for (const engine::CrashReporter::Record &record : engine::CrashReporter::Records()) {
		if (record.reason == MARK)
			reports.clear();
		// Tests have no asset map.
		else if (!record.reason.starts_with("ExcelTextDatabase not found in asset map"))
			reports.push_back(record.reason);
	}
	engine::CrashReporter::RecordException("Test", MARK, "");
	return reports;
}
