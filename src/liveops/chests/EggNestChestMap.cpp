/*
 * Builds a map from an egg's kind to the nest, chest and vault of its breed, and finds the chest
 * or vault for an egg. The lookups go through Map and then MatchObjectDefinition::Definitions, so
 * both must be filled before they are used.
 */
#include "liveops/chests/EggNestChestMap.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "engine/core/Template.h"
#include "foundation/MakeDef.h"
#include "foundation/sheets/ExcelTextDatabase.h"

EggNestChestSet::EggNestChestSet(std::string egg, std::string nest, std::string chest, std::string vault)
	: m_egg(std::move(egg)), m_nest(std::move(nest)), m_chest(std::move(chest)), m_vault(std::move(vault)) {}

engine::Ref<engine::Template> EggNestChestSet::PrefabOf(const PrefabRef &reference) {
	// An empty name gives none without asking for a template.
	return reference.Name().empty() ? nullptr : reference.Prefab();
}

namespace EggNestChestMap {

UberDictionary<std::string, engine::Def<EggNestChestSet>> Map{"Map", "EggNestChestMap"};

void Load() {
	Map.Clear();
	for (const ExcelRow &row : ExcelTextDatabase({k_resourceFileName}).Rows) {
		if (!row["Egg"].HasValue())
			continue;
		Map.Add(row["Egg"].String(), MakeDef<EggNestChestSet>(row["Egg"].String(), row["Nest"].String(),
															  row["Chest"].String(), row["Vault"].String()));
	}
}

engine::Def<MatchObjectDefinition> TryGetChestDefinition(const std::string &forEgg) {
	engine::Def<EggNestChestSet> *set = Map.TryGetValue(forEgg);
	// The set is null for an unknown egg, so it is tested first. A chest that is named but whose
	// template can't be loaded also counts as none.
	return set && !(*set)->NullChest() ? MatchObjectDefinition::Definitions[(*set)->EggChestPrefabName()] : nullptr;
}

engine::Def<MatchObjectDefinition> TryGetVaultDefinition(const std::string &forEgg) {
	engine::Def<EggNestChestSet> *set = Map.TryGetValue(forEgg);
	return set && !(*set)->NullVault() ? MatchObjectDefinition::Definitions[(*set)->NestVaultPrefabName()] : nullptr;
}

} // namespace EggNestChestMap
