/*
 * Runs the loaders one after another: loot tables, loot lists and recipes, then the kinds with
 * their cleanup, and last the monsters.
 */
#include "board/kinds/KindsAtOnce.h"

#include "board/kinds/LootListDefinition.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/MatchRecipe.h"
#include "creatures/dragons/MonsterDefinition.h"

void LoadKindsAtOnce() {
	LootTable::LoadLootTables();
	LootListDefinition::LoadPredefinedBundles();
	MatchRecipe::LoadRecipes();
	DataLoadStateID state = DataLoadStateID::MoreDataToLoad;
	// Kinds load in portions; each call updates state, which ends the loop.
	for (float share = 0; state == DataLoadStateID::MoreDataToLoad;)
		MatchObjectDefinition::LoadMatchObjectDefs(state, share);
	MatchObjectDefinition::CleanUpAfterLoad();
	MonsterDefinition::LoadMonsterDefs();
}
