/*
 * Loads the egg bank's tables from three sheets and makes the weighted draws from them. Init must
 * run before the draws, as the tables are shared globals that start out empty.
 * TrySpawnEggBankItems only settles how many eggs drop, all of the same initial kind. What an egg
 * becomes is decided later, when GetEggContent draws a row for a slot and GetEggName turns that
 * row into a prefab name.
 */
#include "liveops/egg_bank/HwEggBankItemDropManager.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "economy/PurchaseHistoryManager.h"
#include "engine/log/Log.h"
#include "foundation/Reports.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/values/Chance.h"
#include "liveops/egg_bank/HwEggBankManager.h"

namespace {

using Kind = engine::Def<MatchObjectDefinition>;

// Chances that are written to add up to 1 may miss it by this much.
constexpr float ROUNDING = 1e-6f;

// What the sheets call them.
const std::map<std::string, HwEggBankItemDropEvent> EVENTS{{"Daily Chest", HwEggBankItemDropEvent::DailyChest},
														   {"Mirt", HwEggBankItemDropEvent::Mirt}};
// The lookup is exact, so a different spelling or a stray space in the sheet doesn't match.
const std::map<std::string, EggContentSlot> SLOTS{{"Unopened", EggContentSlot::Unopened},
												  {"Decision:1", EggContentSlot::Decision1},
												  {"Decision:2", EggContentSlot::Decision2},
												  {"Decision:3", EggContentSlot::Decision3}};
const std::map<std::string, SpecialSelector> SELECTORS{{"Dupe", SpecialSelector::Dupe},
													   {"Unweighted", SpecialSelector::Purchased},
													   {"Weighted", SpecialSelector::PurchasedWeighted}};

// Turns a cell's text into an enum value, for enums that have a None. Text that isn't listed gives
// None, and it is left to the caller to complain.
template <class Value>
Value Named(const std::map<std::string, Value> &names, const ExcelCell &cell) {
	auto found = names.find(cell.String());
	return found == names.end() ? Value::None : found->second;
}

// The rows must not be empty. Two rows that are alike both count.
template <class Row, class Weight>
const Row &DrawRow(const std::vector<Row> &rows, Weight Row::*weight) {
	// The row's index serves as the key, which keeps rows with equal contents apart.
	UberDictionary<int, float> weights{"weights", "HwEggBankItemDropManager::DrawRow()"};
	for (size_t i = 0; i < rows.size(); i++)
		weights.Set(int(i), float(rows[i].*weight));
	return rows.at(size_t(Globals::RandomElementWeighted(weights)));
}

// Empty when the player has bought none of the kinds. One that is listed twice counts once.
std::string DrawPurchased(const std::vector<Kind> &kinds, bool countsEachPurchase) {
	// For kinds bought three times and once, the weights are 3 and 1 when each purchase counts,
	// and otherwise 1 and 1. Kinds never bought get no entry, so they can't be drawn.
	UberDictionary<std::string, float> weights{"weights", "HwEggBankItemDropManager::DrawPurchased()"};
	for (Kind kind : kinds)
		if (int purchases = PurchaseHistoryManager::GetPurchaseCount(kind->Name()); purchases > 0)
			weights.Set(kind->PrefabName, countsEachPurchase ? float(purchases) : 1);
	return Globals::RandomElementWeighted(weights);
}

} // namespace

namespace HwEggBankItemDropManager {

// ---- The sheets ----

void Init() {
	ParseDropRates(ExcelTextDatabase({DropRatesDataFileName}).Rows);
	ParseEggContent(ExcelTextDatabase({EggContentDataFileName}).Rows);
	ParseMyteryEggContent(ExcelTextDatabase({MysteryEggContentDataFileName}).Rows);
}

void ParseDropRates(const std::vector<ExcelRow> &rows) {
	// Cleared first, so that reading the sheet again replaces the rows instead of doubling them.
	DropChances.clear();
	for (const ExcelRow &row : rows) {
		HwEggBankItemDropEvent source = Named(EVENTS, row["Event"]);
		// A row with an unknown event is left out, which raises the chance of no egg for the event
		// it was meant for.
		if (source == HwEggBankItemDropEvent::None)
			engine::Log::Warning("Parsing egg bank drop chances: event " + row["Event"].String() + " not recognized!");
		else
			DropChances[source].push_back({row["Chance"].Float(), row["Count"].Int32()});
	}
}

void ParseEggContent(const std::vector<ExcelRow> &rows) {
	EggContent.clear();
	// Here an unknown slot gives no warning: its row is filed under None. An unknown Misc text
	// just means no special selector.
	for (const ExcelRow &row : rows)
		EggContent[Named(SLOTS, row["Slot"])].push_back(
			{row["Type"].String(), Named(SELECTORS, row["Misc"]), row["Chance"].Float()});
}

void ParseMyteryEggContent(const std::vector<ExcelRow> &rows) {
	MysteryEggLoots.clear();
	for (const ExcelRow &row : rows)
		MysteryEggLoots.push_back({row["Save ID"].String(), row["Prefab ID"].String(), row["Weight"].Int32(),
								   RangeI(row["Min Drops"].Int32(), row["Max Drops"].Int32())});
}

// ---- The draws ----

std::vector<std::string> TrySpawnEggBankItems(HwEggBankItemDropEvent dropEvent) {
	// A negative count from the sheet is raised to 0, because the cast to size_t would make it
	// enormous.
	return std::vector<std::string>(size_t(std::max(0, GetSpawnedEggCount(dropEvent))),
									HwEggBankItemDefinition::InitialEgg);
}

int GetSpawnedEggCount(HwEggBankItemDropEvent dropEvent) {
	// A copy, because the row for no egg may be added below. With a reference, that row would stay
	// in the table and distort later draws.
	std::vector<HwEggBankItemDropChanceData> rows = DropChances[dropEvent];
	float rest = 1;
	for (const HwEggBankItemDropChanceData &row : rows)
		rest -= row.Chance;
	// Chances of 0.5 and 0.3 leave 0.2, which becomes a row of 0 eggs. Above 1 there is only the
	// warning, and the draw goes on with the weights as they are.
	if (rest < -ROUNDING)
		engine::Log::Warning("Check drop egg chances for event " + engine::ToText(dropEvent) +
							 ". It appears to be more then 100% in total");
	else if (rest > ROUNDING)
		rows.push_back({rest, 0});
	// The rows can't be empty here: an event without any leaves a rest of 1, which has just added
	// the row of 0 eggs.
	return DrawRow(rows, &HwEggBankItemDropChanceData::Chance).Count;
}

HwEggBankEggContentData GetEggContent(EggContentSlot slot) {
	const std::vector<HwEggBankEggContentData> &rows = EggContent[slot];
	// The test comes first because DrawRow() needs at least one row.
	return rows.empty() ? HwEggBankEggContentData() : DrawRow(rows, &HwEggBankEggContentData::Chance);
}

std::string GetEggName(const HwEggBankEggContentData &content, bool heedsPurchases) {
	// A Dupe row in an empty bank has nothing to copy, so it falls back on its Type like any other
	// row.
	if (content.Selector == SpecialSelector::Dupe && HwEggBankManager::GetCollectedEggsCount() > 0)
		return HwEggBankManager::GetRandomEggName();
	// The Type is tried as a single kind before it is read as a list of categories. A single kind
	// is returned at once, so purchases play no part in it.
	if (Kind kind = MatchObjectDefinition::TryGetDef(content.Type))
		return kind->PrefabName;
	std::vector<Kind> kinds = MatchObjectDefinition::GetDefinitionsForCategories(ExcelCell(content.Type).StringArray());
	if (kinds.empty())
		return "";
	bool isWeighted = content.Selector == SpecialSelector::PurchasedWeighted;
	// If the player has bought none of these kinds, the name stays empty and the even draw below
	// decides.
	if (heedsPurchases && (isWeighted || content.Selector == SpecialSelector::Purchased))
		if (std::string bought = DrawPurchased(kinds, isWeighted); !bought.empty())
			return bought;
	return Globals::RandomElement(kinds)->PrefabName;
}

HwEggBankMysteryEggLoot GetRandomMysteryEggLoot() {
	// Checked before drawing, as DrawRow() can't handle an empty table. The caller then gets an
	// empty name and a count of 0.
	if (MysteryEggLoots.empty()) {
		Globals::ReportError("The egg bank's mystery egg has no rows to draw from.");
		return {};
	}
	const HwEggBankMysteryEggLootData &row = DrawRow(MysteryEggLoots, &HwEggBankMysteryEggLootData::weight);
	// The row fixes the kind, while the count is drawn anew each time from the row's range of
	// drops.
	return {row.prefabName, row.rangeDrop.Random()};
}

} // namespace HwEggBankItemDropManager
