/*
 * Works out by recursion what a thing yields towards the wanted kind: a kind asks its gifts, a
 * gift its loot, and loot leads to a table or another kind. Whatever is still being worked out
 * stands in m_asked, which ends circles. Amounts multiply along the way and may be infinite.
 */
#include "Worth.h"

#include <algorithm>
#include <cmath>

namespace {

// One way in which a thing gives others. The names are those of columns.
struct Gift {
	const char *loot;
	// How many come each time, and how many times. None means one; an empty column of times means without end.
	const char *count, *times;
	// It needs this column to be filled.
	const char *condition;
};

constexpr Gift GIFTS[] = {
	{"On Tap: Create", "On Tap: Creation Count", "On Tap: Num Taps", nullptr},
	{"OT: Bonus Loot", "OT: Bonus Loot Count", "On Tap: Num Taps", nullptr},
	{"Loot Spawn Nearby", "Loot Spawn Count Range", "Loot Spawn Cycle Charges", nullptr},
	{"Harvest Loot", nullptr, "Harvest Charges", nullptr},
	{"Break: Breaks Into", "Break: Count Range", nullptr, "Dragon Breakable"},
	{"Defeated: Loot 1", nullptr, nullptr, nullptr},
};

// The lower end of a range.
double Least(const std::string &range, double ifEmpty) {
	// atof stops where the number ends, so "2-4" gives 2.
	return range.empty() ? ifEmpty : std::atof(range.c_str());
}

} // namespace

Worth::Worth(const Sheets &sheets, const Row &wanted)
	: m_kinds(sheets.Kinds()), m_tables(sheets.Get("_Data_Loot Tables")), m_wanted(wanted) {}

// Rows are compared by address, so the kind must come from the same sheet as the wanted one. Later
// kinds of the chain don't count.
bool Worth::LeadsToIt(const Row &kind) const {
	const std::string &chain = m_kinds.Text(kind, "Key - Chain");
	return &kind == &m_wanted ||
		   (!chain.empty() && chain == m_kinds.Text(m_wanted, "Key - Chain") &&
			Least(m_kinds.Text(kind, "Chain Order"), 1) < Least(m_kinds.Text(m_wanted, "Chain Order"), 1));
}

double Worth::OfKind(const Row &kind) {
	// The third of a chain is worth 3^(3-1) = 9 of the first.
	if (LeadsToIt(kind))
		return std::pow(3, Least(m_kinds.Text(kind, "Chain Order"), 1) - 1);
	// A kind met again within itself adds nothing. It is taken out afterwards, so that it still
	// counts on another path.
	if (!m_asked.insert(&kind).second)
		return 0;
	double worth = OfGifts(kind);
	m_asked.erase(&kind);
	return worth;
}

double Worth::OfGifts(const Row &kind) {
	auto text = [&](const char *column) { return m_kinds.Text(kind, column); };
	double worth = 0;
	for (const Gift &gift : GIFTS) {
		if (gift.condition && text(gift.condition).empty())
			continue;
		double count = gift.count ? Least(text(gift.count), 1) : 1;
		double times = gift.times ? Least(text(gift.times), ENDLESS) : 1;
		bool isTap = gift.times && std::string_view(gift.times) == "On Tap: Num Taps";
		if (isTap && !text("On Tap: Recharge Every N Seconds").empty() && text("On Tap: Die").empty())
			times = ENDLESS;
		// Zero times ENDLESS would be NaN and spoil the whole sum.
		if (count > 0)
			worth += OfLoot(text(gift.loot), count * times);
	}
	return worth;
}

double Worth::OfLoot(const std::string &name, double rolls) {
	if (name.empty() || rolls <= 0)
		return 0;
	const Row *table = m_tables.Find(name);
	if (!table) {
		const Row *kind = m_kinds.Find(name);
		double each = kind ? OfKind(*kind) : 0;
		return each > 0 ? each * rolls : 0;
	}
	if (!m_asked.insert(table).second)
		return 0;
	std::vector<double> outcomes;
	for (const char *column : {"Default Item", "Item 1", "Item 2", "Item 3", "Item 4", "Item 5"}) {
		if (const std::string &item = m_tables.Text(*table, column); !item.empty())
			outcomes.push_back(OfLoot(item, rolls));
	}
	m_asked.erase(table);
	if (outcomes.empty())
		return 0;
	// Two rolls of items worth 1 and 9 give outcomes of 2 and 18, of which only 2 is sure. Without
	// end, the best one counts.
	return rolls == ENDLESS ? std::ranges::max(outcomes) : std::ranges::min(outcomes);
}
