#pragma once

#include "board/kinds/CategoryID.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/collections/WeightedCollections.h"
#include "foundation/values/Ranges.h"

#include <memory>
#include <string>
#include <vector>

class ExcelRow;
class LootTable;

// One thing that a merge may give: a kind, or a loot table, and how many.
class MatchOutput {
public:
	MatchOutput() = default;
	MatchOutput(std::string outputPrefabName, RangeI dropAmountRange)
		: m_outputPrefabName(std::move(outputPrefabName)), m_dropAmountRange(dropAmountRange) {}

	const std::string &GetOutputName() const { return m_outputPrefabName; }
	// The name of a kind, which is rolled when the output is a loot table. Empty when the table gives nothing.
	std::string GetOutput();

	std::string m_outputPrefabName;
	engine::Def<LootTable> m_lootTableOutput;
	RangeI m_dropAmountRange{1, 1};
};

// What a merge of one kind gives. How often it is rolled is the merge's matter.
class MatchRecipe {
public:
	static const std::vector<std::string> k_ComboDataResourceFileNames;
	// The recipes by the kind that merges. They go once every definition has taken its own.
	static UberDictionary<std::string, engine::Def<MatchRecipe>> MatchRecipes;

	// Reads the sheets at the start.
	static void LoadRecipes();
	// Forgets the recipes by name, once all kinds are read.
	static void CleanUp();

	explicit MatchRecipe(const ExcelRow &row);
	bool TryAddChanceItem(const ExcelRow &row, const std::string &chanceIndexAppend);
	void AddChanceOutput(const std::string &chanceItemName, float weight, RangeI dropCountRange);

	// Rolls once what the merge gives.
	std::vector<std::string> GetPrefabsOfOutputs();
	bool HasInputCategory() const { return m_inputCategory != CategoryID::NONE; }

	std::string m_inputPrefabName;
	MatchOutput m_defaultOutput;
	bool m_defaultDropsEvenIfChanceDrops = false;
	float m_chanceOfAChanceDrop = 0;
	WeightedList<std::shared_ptr<MatchOutput>> m_additionalChanceOutputs;
	CategoryID m_inputCategory = CategoryID::NONE;
};
