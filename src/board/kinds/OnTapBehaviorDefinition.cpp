/*
 * Lists the kinds that a tap may give, by adding the bonus list and then the three loot tables to
 * one vector. The helpers append to what the vector holds and skip a null list or table, so a
 * behavior without loot gives an empty list.
 */
#include "board/kinds/OnTapBehaviorDefinition.h"

#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"

using engine::Def;

engine::Ref<engine::Template> OnTapBehaviorDefinition::OnTapParticles() const {
	return _onTapParticlesRef.Prefab();
}

std::vector<std::string> OnTapBehaviorDefinition::ScrapePrefabNames() const {
	std::vector<std::string> names;
	AddLootPrefabNameList(BonusLootList, names);
	for (Def<LootTable> table : {CreateOnTap(), BonusLoot(), BonusLoot_2()})
		AddLootPrefabNameTable(table, names, 1);
	return names;
}

void OnTapBehaviorDefinition::AddLootPrefabNameList(Def<LootListDefinition> list, std::vector<std::string> &result) {
	if (list)
		for (const ItemAmountPair &item : list->Items)
			result.push_back(item.ItemID);
}

void OnTapBehaviorDefinition::AddLootPrefabNameTable(Def<LootTable> table, std::vector<std::string> &result,
													 float baseProbability) {
	if (table)
		table->AddPossibleKinds(result);
}
