/*
 * Turns the rows of the combo sheets into recipes and rolls what a merge gives. Loading makes one
 * recipe for each row that names an input, with a default output and up to four weighted chance
 * outputs. A roll first decides whether a chance output drops, then whether the default joins it,
 * and last turns each output into the name of a kind, through a loot table where the name isn't a
 * prefab.
 */
#include "board/kinds/MatchRecipe.h"

#include "board/grid/Placement.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/RowReader.h"
#include "foundation/DEBUG.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/values/Chance.h"

UberDictionary<std::string, engine::Def<MatchRecipe>> MatchRecipe::MatchRecipes{"MatchRecipes", "MatchRecipe"};

const std::vector<std::string> MatchRecipe::k_ComboDataResourceFileNames = {"_Data_Combos", "_Data_Combos - Event"};

std::string MatchOutput::GetOutput() {
	// A prefab goes before a loot table of the same name.
	if (PrefabDB::PrefabExists(m_outputPrefabName))
		return m_outputPrefabName;
	// The table is looked up at the first roll and kept. A failed lookup is tried again at the
	// next.
	if (!m_lootTableOutput)
		m_lootTableOutput = Globals::TryGetLoot(m_outputPrefabName);
	if (m_lootTableOutput)
		return m_lootTableOutput->DropPrefab();
	Globals::ReportError("Croikey! There's a MatchOutput with no actual output defined!");
	return "";
}

void MatchRecipe::LoadRecipes() {
	ExcelTextDatabase sheet(k_ComboDataResourceFileNames);
	// Rows with an empty input cell are skipped.
	for (const ExcelRow &row : sheet.Rows)
		if (ExcelCell input = row["Match Input Item"]; input.HasValue())
			MatchRecipes.Add(input.cellData(), MakeDef<MatchRecipe>(row));
}

void MatchRecipe::CleanUp() {
	MatchRecipes.Clear();
}

MatchRecipe::MatchRecipe(const ExcelRow &row) {
	RowReader reader(row);
	reader.Read("Match Input Item", m_inputPrefabName);
	reader.Read("Default Output", m_defaultOutput.m_outputPrefabName);
	reader.Read("Also Drop Default Even if Chance Drops", m_defaultDropsEvenIfChanceDrops);
	reader.Read("Chance of a Chance Drop", m_chanceOfAChanceDrop);
	reader.ReadFilled("Merge Category", m_inputCategory);
	// The first empty item ends the list: with item 2 blank, items 3 and 4 aren't read even if
	// they are filled.
	for (const char *number : {"1", "2", "3", "4"})
		if (!TryAddChanceItem(row, number))
			break;
}

bool MatchRecipe::TryAddChanceItem(const ExcelRow &row, const std::string &chanceIndexAppend) {
	RowReader reader(row);
	std::string item;
	if (!reader.ReadFilled("Chance Item " + chanceIndexAppend, item))
		return false;
	// An empty weight cell leaves 1, and an empty count cell leaves exactly one drop.
	float weight = 1;
	reader.ReadFilled("Weight " + chanceIndexAppend, weight);
	RangeI dropCount{1, 1};
	reader.ReadFilled("Drop Count " + chanceIndexAppend, dropCount);
	AddChanceOutput(item, weight, dropCount);
	return true;
}

void MatchRecipe::AddChanceOutput(const std::string &chanceItemName, float weight, RangeI dropCountRange) {
	m_additionalChanceOutputs.Add(std::make_shared<MatchOutput>(chanceItemName, dropCountRange), weight);
	if (DEBUG::LogRecipes)
		Globals::LogCorvaMessage("-------Adding Recipe Output: [" + m_inputPrefabName + "] -> " +
								 engine::ToText(int(weight * 100)) + "% chance of [" + chanceItemName + "] x " +
								 dropCountRange.ToString());
}

std::vector<std::string> MatchRecipe::GetPrefabsOfOutputs() {
	std::vector<std::string> outputs;
	std::shared_ptr<MatchOutput> picked;
	if (!m_additionalChanceOutputs.Elements.empty() && Globals::Chance(m_chanceOfAChanceDrop))
		picked = m_additionalChanceOutputs.GetRandomElementWeighted();
	// The default gives way to a chance output unless the row asks for both.
	if (!picked || m_defaultDropsEvenIfChanceDrops)
		outputs.push_back(m_defaultOutput.GetOutput());
	// The output is asked for again for each drop, so a loot table with a count of 3 is rolled
	// three times and may give three different kinds.
	if (picked)
		for (int count = picked->m_dropAmountRange.Random(); count > 0; count--)
			outputs.push_back(picked->GetOutput());

	// This happens when a chance output was picked, the default was left out and the drop count
	// came out as 0. An empty name from a table still counts as an entry and doesn't lead here.
	if (outputs.empty()) {
		Globals::ReportError("Outputs list for matching [" + m_inputPrefabName + "] is empty! Returning default item.");
		outputs.push_back(m_defaultOutput.GetOutput());
	}
	return outputs;
}
