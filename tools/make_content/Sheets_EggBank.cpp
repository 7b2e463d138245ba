// What the sheets of the egg bank must hold, so that every egg turns into something.
#include "Sheets.h"

#include <algorithm>
#include <cstdlib>

namespace {

const std::vector<std::string> SOURCES{"Daily Chest", "Mirt"};
const std::vector<std::string> SLOTS{"Unopened", "Decision:1", "Decision:2", "Decision:3"};
const std::vector<std::string> SELECTORS{"Dupe", "Unweighted", "Weighted"};

// The cell itself is handed out, since the checks need its place as well as its text. A column
// that the sheet lacks makes at() throw.
const Cell &CellOf(const Sheet &sheet, const Row &row, const std::string &column) {
	return row.cells.at(sheet.ColumnOf(column));
}

} // namespace

// Content without a jeweled egg has no bank. A row that is missing is told at that egg's block.
void Sheets::CheckEggBank() {
	const Row *egg = m_kinds.Find("JeweledEggNormal");
	if (!egg)
		return;
	const Sheet &drops = Get("_Data_EggBankDropRates");
	// An empty "Event" is refused too, as it isn't one of the sources.
	for (const Row &row : drops.rows)
		CheckName("source of eggs", drops.Text(row, "Event"), SOURCES, CellOf(drops, row, "Event").at);
	CheckEggContent(egg->at);

	const Sheet &items = Get("_Data_EggBankMysteryItems");
	if (items.rows.empty())
		m_mistakes.Add(egg->at, "the egg bank's mystery egg needs a mystery_item");
	for (const Row &row : items.rows) {
		// Empty cells become 0, so a missing least fails the first bound and a missing most fails
		// the second: 2 and nothing gives 0 < 2.
		int least = std::atoi(items.Text(row, "Min Drops").c_str());
		int most = std::atoi(items.Text(row, "Max Drops").c_str());
		if (items.Text(row, "Prefab ID").empty() || least < 1 || most < least)
			m_mistakes.Add(row.at,
						   row.cells[0].text + " needs a \"Prefab ID\", and 1 <= \"Min Drops\" <= \"Max Drops\"");
	}
}

void Sheets::CheckEggContent(const Place &ofTheEgg) {
	// Every category that at least one kind bears, gathered once for all rows below.
	std::set<std::string> borne;
	for (const Row &kind : m_kinds.rows)
		for (const std::string &category : Split(m_kinds.Text(kind, "Categories"), ','))
			if (!category.empty())
				borne.insert(category);

	const Sheet &contents = Get("_Data_EggBankEggContent");
	for (const Row &row : contents.rows) {
		const Cell &slot = CellOf(contents, row, "Slot"), &type = CellOf(contents, row, "Type");
		CheckName("egg slot", slot.text, SLOTS, slot.at);
		if (const Cell &selector = CellOf(contents, row, "Misc"); !selector.text.empty())
			CheckName("selector", selector.text, SELECTORS, selector.at);
		auto isBorne = [&](const std::string &category) { return borne.contains(category); };
		// A "Type" is one kind or a list of categories, and in a list each must be borne by some
		// kind. The empty text is refused by itself and not left to the list.
		if (type.text.empty() || !(m_kinds.Find(type.text) || std::ranges::all_of(Split(type.text, ','), isBorne)))
			m_mistakes.Add(type.at,
						   "the \"Type\" \"" + type.text + "\" is neither a kind nor categories that kinds bear");
	}
	// The other direction: each slot must have a row. There is no row to point at, so the egg's
	// place is used.
	for (const std::string &slot : SLOTS)
		if (!contents.Find(slot))
			m_mistakes.Add(ofTheEgg, "the egg slot \"" + slot + "\" needs an egg_content");
}
