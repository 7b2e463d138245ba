// Reading 2,000 kinds of objects, each with a recipe, and 500 tables of loot. The large sheet is parsed beforehand.

#include "board/kinds/DiscoveryChain.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "engine/core/Engine.h"
#include "engine/files/Files.h"
#include "engine/resources/Resources.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/text/LanguageManager.h"

#include <SDL.h>
#include <benchmark/benchmark.h>

#include <functional>

namespace {

// Both numbers also bound the names that the sheets use for each other: "Loot_7" and "Loot_8" need
// more than eight tables, and each table drops the kind of its own number, so there must be no
// more tables than kinds.
constexpr int KINDS = 2000;
constexpr int TABLES = 500;

using CellText = std::function<std::string(const std::string &header, int row)>;

// With the columns that the game's own sheet has.
void ReplaceSheet(const std::vector<std::string> &names, int rows, const CellText &cell) {
	// The headers have to be read before the new text is added under the same name. The list needs
	// at least two names, as at() throws otherwise.
	std::vector<std::string> headers = ExcelTextDatabase({names.at(0)}).Headers;
	std::string text = "Num Columns: " + std::to_string(headers.size()) + "\n";
	for (const std::string &header : headers)
		text += header + "\n";
	// Copied while the text holds nothing but the headers; it becomes the second sheet, which then
	// adds no rows.
	std::string empty = text;
	for (int row = 0; row < rows; row++) {
		text += "ROW:\n";
		for (const std::string &header : headers) {
			std::string data = cell(header, row);
			// A filled cell is written as "d:" and its data, an empty one as a run of one, so each
			// row covers all the headers.
			text += data.empty() ? "e:1\n" : "d:" + data + "\n";
		}
	}
	engine::Resources::Add("text", std::make_unique<engine::TextResource>(names.at(0), text));
	engine::Resources::Add("text", std::make_unique<engine::TextResource>(names.at(1), empty));
}

// The object, recipe and loot sheets all take their names from here, which keeps their references
// matching.
std::string KindName(int i) {
	return "Kind_" + std::to_string(i);
}

// Answers first for the columns that differ from row to row, then for those alike in all rows. A
// header known to neither gives an empty text, which ReplaceSheet writes as an empty cell.
std::string ObjectCell(const std::string &header, int i) {
	// Static, because the function is called for each cell of 2,000 rows and would otherwise build
	// the table every time.
	static const std::unordered_map<std::string, std::string> SAME = {{"Categories", "Eggs, Lvl1Dragons"},
																	  {"Rarity", "Rare"},
																	  {"iLvl", "3"},
																	  {"Visible Level", "3"},
																	  {"Strength", "2.5"},
																	  {"Can Drag", "x"},
																	  {"Can Select", "x"},
																	  {"Saves", "x"},
																	  {"Can Spawn Directly", "x"},
																	  {"Key - Desc", "Desc/Any"},
																	  {"Sell Value", "12"},
																	  {"Dupe Chance", "0.1"},
																	  {"Dupe Cost", "5"},
																	  {"On Tap: Create", "Loot_7"},
																	  {"On Tap: Creation Count", "2,4"},
																	  {"On Tap: Num Taps", "3"},
																	  {"On Tap: Die", "x"},
																	  {"Harvest Loot", "Loot_8"},
																	  {"Harvest Seconds", "4"},
																	  {"W", "1"},
																	  {"H", "1"},
																	  {"Max Concurrent Harvesters", "1"}};
	if (header == "Prefab")
		return KindName(i);
	if (header == "Key - Name" || header == "Key - Name - Plural")
		return "Kind/" + std::to_string(i);
	// Ten kinds in turn share a chain, in the orders 1 to 10: kind 37 is in "Chain/3" with order
	// 8.
	if (header == "Key - Chain")
		return "Chain/" + std::to_string(i / 10);
	if (header == "Chain Order")
		return std::to_string(i % 10 + 1);
	auto same = SAME.find(header);
	return same == SAME.end() ? "" : same->second;
}

std::string RecipeCell(const std::string &header, int i) {
	if (header == "Match Input Item")
		return KindName(i);
	// Each kind turns into the next one, so row 4 takes Kind_4 and gives Kind_5, both as the
	// default and as the first chance item.
	return header == "Default Output" || header == "Chance Item 1" ? KindName(i + 1) : "";
}

std::string LootCell(const std::string &header, int i) {
	if (header == "Loot Table Name")
		return "Loot_" + std::to_string(i);
	// All the item columns of a table name the same kind, and whatever column is left gets 0.2.
	// The table's name has been dealt with above.
	return header == "Default Item" || header.starts_with("Item") ? KindName(i) : "0.2";
}

void Start() {
	char *base = SDL_GetBasePath();
	// Uses the path before it is freed below; SDL hands over the memory of the base path to the
	// caller.
	engine::Engine::Start({.dataFolder = engine::Files::Join(base, "data"), .picture = false, .sound = false});
	SDL_free(base);
	std::string texts;
	// Makes the texts for the keys that ObjectCell puts into the name and chain columns.
	for (int i = 0; i < KINDS; i++)
		texts += "Kind/" + std::to_string(i) + "\n\ten: Kind\nChain/" + std::to_string(i) + "\n\ten: Chain " +
				 std::to_string(i) + "\n";
	engine::Resources::Add("text", std::make_unique<engine::TextResource>("texts", texts));
	// The texts must be added before this. The sheets follow once the engine runs, since
	// ReplaceSheet starts from the headers of the sheets already there.
	LanguageManager::Initialize();
	ReplaceSheet(MatchObjectDefinition::k_DataResourceFileNames, KINDS, ObjectCell);
	ReplaceSheet(MatchRecipe::k_ComboDataResourceFileNames, KINDS, RecipeCell);
	ReplaceSheet(LootTable::k_DataResourceFileNames, TABLES, LootCell);
}

// Empties the shared tables that a load fills, so that the next iteration starts from nothing and
// its counts are not mixed with earlier ones.
void Forget() {
	MatchObjectDefinition::CleanUpAfterLoad();
	MatchObjectDefinition::Definitions.Clear();
	MatchObjectDefinition::CategoryObjects.clear();
	MatchRecipe::CleanUp();
	LootTable::LootTables.Clear();
	DiscoveryChain::DiscoveryChains.Clear();
}

void ReadKinds(benchmark::State &state) {
	Start();
	for (auto _ : state) {
		state.PauseTiming();
		// Done with the timer paused, so the time holds the making of the definitions and not the
		// parsing of their sheet.
		MatchObjectDefinition::matchDataDB =
			std::make_shared<ExcelTextDatabase>(MatchObjectDefinition::k_DataResourceFileNames);
		// The row is shared state that outlives a load; set to 0, it makes the next load begin at
		// the first row again.
		MatchObjectDefinition::currentLoadRow = 0;
		state.ResumeTiming();

		LootTable::LoadLootTables();
		MatchRecipe::LoadRecipes();
		DataLoadStateID loadState{};
		float share = 0;
		MatchObjectDefinition::LoadMatchObjectDefs(loadState, share);

		state.PauseTiming();
		// The counts must be read before Forget clears the tables. They show whether the whole
		// load took place.
		state.counters["kinds"] = double(MatchObjectDefinition::Definitions.Count());
		state.counters["recipes"] = double(MatchRecipe::MatchRecipes.Count());
		state.counters["tables"] = double(LootTable::LootTables.Count());
		Forget();
		state.ResumeTiming();
	}
	engine::Engine::Stop();
}
BENCHMARK(ReadKinds)->Iterations(20)->Unit(benchmark::kMillisecond);

// The work that the sheet reader has with them.
void ParseSheetsOfKinds(benchmark::State &state) {
	// Puts the same sheets in place as for ReadKinds. Each iteration then parses all three pairs,
	// the filled sheet together with the one that has only headers.
	Start();
	for (auto _ : state)
		for (const std::vector<std::string> &names :
			 {MatchObjectDefinition::k_DataResourceFileNames, MatchRecipe::k_ComboDataResourceFileNames,
			  LootTable::k_DataResourceFileNames})
			benchmark::DoNotOptimize(ExcelTextDatabase(names).Rows.size());
	engine::Engine::Stop();
}
BENCHMARK(ParseSheetsOfKinds)->Unit(benchmark::kMillisecond);

} // namespace
