/*
 * Builds the text of drop rates line by line, from loot tables, gacha tiers and weighted mystery
 * rows. All of them gather in a Lines object, which turns an unknown kind into a lasting mark, so
 * the listing can run on and the result is withheld at the end. Tables are followed down into
 * their subtables with the chance of getting there, while weighted rows first become shares of
 * their sum.
 */
#include "economy/LootInfo.h"

#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/text/Format.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/egg_bank/HwEggBankItemDropManager.h"
#include "liveops/event/LiveEventGachaRO.h"

#include <algorithm>
#include <cmath>

namespace Script = ScriptLocalization::Script;
using engine::Def;
using engine::Format;

namespace {

// The list says this number for every size of pull.
constexpr int GACHA_ITEMS = 5;

// The lines of one list, as they are gathered.
class Lines {
public:
	void Add(const std::string &line) { m_text += (m_text.empty() ? "" : "\n") + line; }
	// The chance goes from 0 to 1.
	void AddChance(double chance, Def<MatchObjectDefinition> kind, const std::string &suffix = "") {
		if (IsKnown(kind))
			Add(Format("{0:0.0}% {1} {2}", chance * 100, kind->Name(), kind->GetVisibleLevelTextShortParenthetical()) +
				suffix);
	}
	void AddLootList(const LootListDefinition &list) {
		// Items of an unknown kind add no line, but the test itself marks the whole list as
		// incomplete.
		for (const ItemAmountPair &item : list.Items)
			if (Def<MatchObjectDefinition> kind = MatchObjectDefinition::TryGetDef(item.ItemID); IsKnown(kind))
				Add(Format("{0} ({1}x)", kind->Name(), item.Count));
	}
	void AddLootTable(Def<LootTable> table, double baseProbability);

	// An empty list that is whole gives an empty text, which is not the same as no text.
	std::optional<std::string> Text() const { return m_isWhole ? std::optional(m_text) : std::nullopt; }

private:
	bool IsKnown(Def<MatchObjectDefinition> kind) {
		// Once false it stays false, whatever kinds follow.
		m_isWhole &= bool(kind);
		return bool(kind);
	}

	std::string m_text;
	bool m_isWhole = true;
	// The tables on the way down to the one that is being listed.
	std::vector<Def<LootTable>> m_path;
};

// An entry drops when its own roll succeeds and those of all entries before it have failed.
void Lines::AddLootTable(Def<LootTable> table, double baseProbability) {
	// A table that leads back to itself has no list that ends.
	if (!table || std::ranges::find(m_path, table) != m_path.end()) {
		m_isWhole = false;
		return;
	}
	// Only the tables above the current one are on the path, which is enough to notice a loop.
	m_path.push_back(table);
	// The share of cases in which no entry has dropped yet. Two entries with a chance of 0.5 each
	// get 50% and 25%, and the last 25% give nothing.
	double remainder = 1;
	for (const LootItemChancePair &entry : table->GetAllLootPairs()) {
		// A chance outside 0 to 1 would make the remainder negative or let it grow, and spoil all
		// later entries.
		double chance = std::clamp(entry.DropChanceModifiedByABTest(), 0.0f, 1.0f);
		double probability = remainder * chance * baseProbability;
		remainder *= 1 - chance;
		// An entry without an object name stands for a subtable, whose entries share out this
		// entry's probability: a chance of 0.5 inside a subtable reached at 0.2 is listed as 10%.
		if (entry.LootItemPrefabName().empty())
			AddLootTable(entry.m_subLootTable(), probability);
		else
			AddChance(probability, MatchObjectDefinition::TryGetDef(entry.LootItemPrefabName()));
	}
	// Taking the table off again allows it to appear a second time in another branch, which is no
	// loop.
	m_path.pop_back();
}

template <class Row>
double ShareOf(const Row &row, const std::vector<Row> &rows) {
	// As a double, the sum also makes the division below a fractional one: a weight of 1 among 4
	// is 0.25. If all weights are 0, each share is 0 instead of a division by zero.
	double sum = 0;
	for (const Row &other : rows)
		sum += other.Weight;
	return sum > 0 ? row.Weight / sum : 0;
}

// The common form into which both mystery sources are brought, so that one function can list them.
struct MysteryRow {
	int Weight;
	Def<MatchObjectDefinition> Kind;
	RangeI Count;
};

std::optional<std::string> MysteryInfo(const std::vector<MysteryRow> &rows) {
	Lines lines;
	lines.Add(Script::LootDropRates_SharedMysteryItemBody());
	for (const MysteryRow &row : rows)
		lines.AddChance(ShareOf(row, rows), row.Kind, " (" + row.Count.ToReadableString() + "x)");
	return lines.Text();
}

} // namespace

std::optional<std::string> LootInfo::GetObjectLootInfo(const MatchObjectDefinition &def) {
	// A kind without tap behaviour gets an empty text, since no text would mean that its list is
	// incomplete.
	if (!def.TapBehavior)
		return "";
	const OnTapBehaviorDefinition &tap = *def.TapBehavior;
	Lines lines;
	// The heading goes in only with its table, so an absent table leaves no trace. Each table
	// starts from a probability of 1, which makes its percentages those of a single draw.
	auto addTable = [&](Def<LootTable> table, const std::string &heading) {
		if (!table)
			return;
		lines.Add(heading);
		lines.AddLootTable(table, 1);
	};
	// A single tap is not worth a line; the number is told only when there can be more.
	if (def.NumTaps.Max > 1)
		lines.Add(Format(Script::LootDropRates_TapCount(), def.NumTaps.ToReadableString()));
	if (tap.BonusLootList) {
		lines.Add(Script::LootDropRates_GuaranteedReward());
		lines.AddLootList(*tap.BonusLootList);
	}
	addTable(tap.CreateOnTap(),
			 Format(Script::LootDropRates_General_Body1(), tap.CreationCount_Range.ToReadableString()));
	addTable(tap.BonusLoot(),
			 Format(Script::LootDropRates_General_Body1(), tap.BonusLootCount_Range.ToReadableString()));
	addTable(tap.BonusLoot_2(), Format(Script::LootDropRates_General_Body2(), tap.BonusLoot_2_Chance,
									   tap.BonusLoot_2_CountRange.ToReadableString()));
	return lines.Text();
}

// Each line has the chance that at least one of an average pull's draws gives its item.
std::optional<std::string> LootInfo::GetGachaLootInfo(const LiveEventGachaTierRO &tier) {
	Lines lines;
	lines.Add(Script::LootDropRates_GuaranteedReward());
	lines.Add(Format(Script::LootDropRates_GachaEventPoints(), Format("{0}-{1}", tier.MinResource, tier.MaxResource)));
	lines.Add(Format(Script::LootDropRates_GachaItems(), GACHA_ITEMS));
	// The middle of the range, which may be fractional: 3 to 5 rewards count as 4 draws.
	double draws = (double(tier.MinRewards) + tier.MaxRewards) * 0.5;
	// Takes the chance that every draw misses away from 1. With a share of 0.25 and 4 draws that
	// is 1 - 0.75^4, or about 68.4%. The items' chances can therefore add up to more than 100%.
	for (const LiveEventGachaEntryRO &entry : tier.Items)
		lines.AddChance(1 - std::pow(1 - ShareOf(entry, tier.Items), draws),
						MatchObjectDefinition::TryGetDef(entry.RewardId));
	return lines.Text();
}

std::optional<std::string> LootInfo::GetMirtMysteryItemLootInfo() {
	std::vector<MysteryRow> rows;
	for (Def<TimedShopMenu_ItemDefinition> row : Component_Lumo_TimedShopMenu::SlotMysteryMenuItemDefinitions)
		rows.push_back({row->Weight, row->ObjectDef, row->SaleLimitRange});
	return MysteryInfo(rows);
}

std::optional<std::string> LootInfo::GetEggBankMysteryItemLootInfo() {
	// These rows name their object by text, so a name that finds no definition leaves a null kind
	// and the whole list is withheld.
	std::vector<MysteryRow> rows;
	for (const HwEggBankMysteryEggLootData &row : HwEggBankItemDropManager::MysteryEggLoots)
		rows.push_back({row.weight, MatchObjectDefinition::TryGetDef(row.prefabName), row.rangeDrop});
	return MysteryInfo(rows);
}
