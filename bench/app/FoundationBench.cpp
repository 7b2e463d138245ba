// What the game's readers and look-ups cost, each beside a library that does the same.

#include "engine/log/LogSink.h"
#include "engine/resources/Resources.h"
#include "foundation/Reports.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/sheets/LoadedXmlData.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/ScriptLocalization.h"

#include <benchmark/benchmark.h>
#include <malloc.h>
#include <nlohmann/json.hpp>
#include <pugixml.hpp>

#include <random>
#include <unordered_map>

namespace {

// The name given here is the one by which the readers below ask for the text.
void AddText(const std::string &name, const std::string &text) {
	engine::Resources::Add("text", std::make_unique<engine::TextResource>(name, text));
}

// Adds the bytes in use on the heap to those in blocks that malloc has mapped on their own. Large
// buffers are of the second sort and would be missing from the first figure alone.
double Megabytes() {
	struct mallinfo2 info = mallinfo2();
	return double(info.uordblks + info.hblkhd) / 1e6;
}

// 5,000 rows of 120 columns, with 20 cells filled in each: as a sheet, and the filled cells as JSON.
struct LargeSheet {
	std::string text = "Num Columns: 120\n";
	std::string json = "[";

	LargeSheet() {
		// A fixed seed gives the same sheet in every run, so figures can be compared.
		std::mt19937 random(1);
		for (int column = 0; column < 120; column++)
			text += "Column " + std::to_string(column) + "\n";
		for (int row = 0; row < 5000; row++) {
			text += "ROW:\n";
			json += row ? ",{" : "{";
			// Steps by six: one filled cell, then "e:5" for the five empty ones after it. Twenty
			// such groups make up the 120 columns, and a change to one number needs the others
			// changed too.
			for (int column = 0; column < 120; column += 6) {
				std::string cell = "Dragon_Egg_" + std::to_string(random() % 100000);
				text += "d:" + cell + "\ne:5\n";
				json += (column ? ",\"Column " : "\"Column ") + std::to_string(column) + "\":\"" + cell + "\"";
			}
			json += "}";
		}
		json += "]";
	}
};

void Sheet(benchmark::State &state) {
	LargeSheet large;
	AddText("large", large.text);
	// Taken once the source text is in place, so that the difference holds only what the parsed
	// sheet needs.
	double before = Megabytes(), after = 0;
	for (auto _ : state) {
		ExcelTextDatabase sheet({"large"});
		state.PauseTiming();
		// Measured while the sheet is alive; it is destroyed at the end of the iteration, after
		// the timer has gone on.
		after = Megabytes();
		// Looks at the last row and its last filled column, 19 * 6 = 114, so a reader that stops
		// early is noticed.
		if (sheet.Rows.size() != 5000 || sheet.Rows[4999]["Column 114"].cellData().empty())
			state.SkipWithError("the sheet was not read");
		state.ResumeTiming();
	}
	state.counters["textMB"] = double(large.text.size()) / 1e6;
	state.counters["MB"] = after - before;
}
BENCHMARK(Sheet)->Unit(benchmark::kMillisecond);

void Sheet_Json(benchmark::State &state) {
	LargeSheet large;
	// As in Sheet, the source text is already in memory and stays out of the difference.
	double before = Megabytes(), after = 0;
	for (auto _ : state) {
		nlohmann::json json = nlohmann::json::parse(large.json);
		state.PauseTiming();
		after = Megabytes();
		state.ResumeTiming();
	}
	state.counters["MB"] = after - before;
}
BENCHMARK(Sheet_Json)->Unit(benchmark::kMillisecond);

// Parses once outside the loop, then looks up each cell by its header: 5,000 * 120 = 600,000
// look-ups in an iteration, of which 100,000 find a filled cell.
void Sheet_ReadEveryCell(benchmark::State &state) {
	AddText("large", LargeSheet().text);
	ExcelTextDatabase sheet({"large"});
	for (auto _ : state)
		for (const ExcelRow &row : sheet.Rows)
			for (const std::string &header : sheet.Headers)
				benchmark::DoNotOptimize(row[header].HasValue());
}
BENCHMARK(Sheet_ReadEveryCell)->Unit(benchmark::kMillisecond);

// 100 x 100 squares in five layers.
std::string LargeMap() {
	std::string text = "<map width=\"100\" height=\"100\">\n";
	for (int layer = 0; layer < 5; layer++) {
		text += " <layer><data>\n";
		// 10,000 tiles fill the 100 x 100 squares of a layer, their numbers going round from 0 to
		// 299.
		for (int tile = 0; tile < 10000; tile++)
			text += "  <tile gid=\"" + std::to_string(tile % 300) + "\"/>\n";
		text += " </data></layer>\n";
	}
	return text + "</map>";
}

void Map(benchmark::State &state) {
	AddText("map", LargeMap());
	for (auto _ : state) {
		// Held by a pointer so that the tree can be freed while the timer is paused.
		auto tree = std::make_unique<LoadedXmlData>("map");
		state.PauseTiming();
		if (tree->Data().GetFirstElementWithName("map")->DataItems["layer"].size() != 5)
			state.SkipWithError("the map was not read");
		tree.reset();
		state.ResumeTiming();
	}
}
BENCHMARK(Map)->Unit(benchmark::kMillisecond);

void Map_Pugixml(benchmark::State &state) {
	std::string text = LargeMap();
	for (auto _ : state) {
		pugi::xml_document document;
		// load_buffer parses a copy of its own, so the text is unchanged for the next iteration.
		benchmark::DoNotOptimize(document.load_buffer(text.data(), text.size()));
	}
}
BENCHMARK(Map_Pugixml)->Unit(benchmark::kMillisecond);

// Gives 5,000 different names in a scattered order. 5003 is prime and does not divide 7919, so no
// remainder comes twice for i below 5003: the first are 0, 2916 and 829.
std::vector<std::string> Names() {
	std::vector<std::string> names;
	for (int i = 0; i < 5000; i++)
		names.push_back("Dragon_Crimson_" + std::to_string(i * 7919 % 5003));
	return names;
}

template <class Find>
void LookUp(benchmark::State &state, Find find) {
	std::vector<std::string> names = Names();
	// Looks the names up in another order than they were added in, and the fixed seed gives both
	// dictionaries the same one.
	std::shuffle(names.begin(), names.end(), std::mt19937(1));
	for (auto _ : state)
		for (const std::string &name : names)
			benchmark::DoNotOptimize(find(name));
	// Turns the time into a rate per single look-up, with 5,000 in each iteration.
	state.SetItemsProcessed(int64_t(state.iterations() * names.size()));
}

// Relies on Names having no duplicates, so that the dictionary holds as many entries as the
// standard map beside it.
UberDictionary<std::string, int> OurDictionary() {
	UberDictionary<std::string, int> dictionary;
	for (const std::string &name : Names())
		dictionary.Add(name, 1);
	return dictionary;
}
std::unordered_map<std::string, int> StandardMap() {
	std::unordered_map<std::string, int> map;
	for (const std::string &name : Names())
		map.emplace(name, 1);
	return map;
}

void Dictionary_LookUp(benchmark::State &state) {
	auto dictionary = OurDictionary();
	LookUp(state, [&](const std::string &name) { return dictionary[name]; });
}
void Dictionary_LookUp_Standard(benchmark::State &state) {
	auto map = StandardMap();
	// Needs no check for a missing name, because the map was filled from the same list that LookUp
	// goes through.
	LookUp(state, [&](const std::string &name) { return map.find(name)->second; });
}
template <class Map>
void Walk(benchmark::State &state, const Map &map) {
	for (auto _ : state) {
		int sum = 0;
		for (auto &[name, value] : map)
			sum += value;
		// Without a use of the sum, the compiler could drop the whole walk.
		benchmark::DoNotOptimize(sum);
	}
	// The 5000 must agree with the number of names that Names gives.
	state.SetItemsProcessed(int64_t(state.iterations() * 5000));
}
void Dictionary_Walk(benchmark::State &state) {
	Walk(state, OurDictionary());
}
void Dictionary_Walk_Standard(benchmark::State &state) {
	Walk(state, StandardMap());
}
BENCHMARK(Dictionary_LookUp);
BENCHMARK(Dictionary_LookUp_Standard);
BENCHMARK(Dictionary_Walk);
BENCHMARK(Dictionary_Walk_Standard);

// The game has some thousand terms.
void Texts_MillionReads(benchmark::State &state) {
	std::string text;
	for (int i = 0; i < 3000; i++)
		text += "DragonName/Name_" + std::to_string(i) + "\n\ten: Ember\n\tzh-CN: 小火\n\tzh-TW: 小火\n";
	// The term that is read goes in behind 3,000 others, so the table has a realistic size when it
	// is looked up.
	AddText("texts", text + "Script/Button_Okay\n\ten: Okay\n\tzh-CN: 好的\n\tzh-TW: 好的\n");
	// Comes after AddText, for the terms have to be there when the manager sets itself up.
	LanguageManager::Initialize();
	for (auto _ : state)
		for (int i = 0; i < 1'000'000; i++)
			benchmark::DoNotOptimize(&ScriptLocalization::Script::Button_Okay());
}
BENCHMARK(Texts_MillionReads)->Unit(benchmark::kMillisecond);

// Times the report alone, one per iteration. The terminal setting stays as it is for benchmarks
// that run later in the same process.
void ErrorReport(benchmark::State &state) {
	// While the game is played, the terminal shows none either.
	engine::Log::ShowInTerminal(engine::Log::Terminal::Nothing);
	for (auto _ : state)
		Globals::ReportError("x");
}
BENCHMARK(ErrorReport)->Unit(benchmark::kMicrosecond);

} // namespace
