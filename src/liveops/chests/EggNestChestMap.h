#pragma once

#include "foundation/assets/PrefabRef.h"
#include "foundation/collections/UberDictionary.h"

#include <string>

class MatchObjectDefinition;

// An egg, and the nest, the chest and the vault that hold eggs like it. The egg may lack any of the three.
class EggNestChestSet {
public:
	EggNestChestSet(std::string egg, std::string nest, std::string chest, std::string vault);

	// These are true also when the template can't be loaded.
	bool NullNest() const { return !NestPrefab(); }
	bool NullChest() const { return !EggChestPrefab(); }
	bool NullVault() const { return !NestVaultPrefab(); }
	engine::Ref<engine::Template> EggPrefab() const { return m_egg.Prefab(); }
	engine::Ref<engine::Template> NestPrefab() const { return PrefabOf(m_nest); }
	engine::Ref<engine::Template> EggChestPrefab() const { return PrefabOf(m_chest); }
	engine::Ref<engine::Template> NestVaultPrefab() const { return PrefabOf(m_vault); }

	const std::string &EggPrefabName() const { return m_egg.Name(); }
	const std::string &NestPrefabName() const { return m_nest.Name(); }
	const std::string &EggChestPrefabName() const { return m_chest.Name(); }
	const std::string &NestVaultPrefabName() const { return m_vault.Name(); }

private:
	static engine::Ref<engine::Template> PrefabOf(const PrefabRef &reference);

	PrefabRef m_egg;
	PrefabRef m_nest;
	PrefabRef m_chest;
	PrefabRef m_vault;
};

// Which chest and which vault hold the eggs of a breed.
namespace EggNestChestMap {

inline constexpr const char *k_resourceFileName = "_Data_EggNestChestMap";
// The sets by their egg's kind.
extern UberDictionary<std::string, engine::Def<EggNestChestSet>> Map;

void Load();
// Both are none for an egg that has no such home.
engine::Def<MatchObjectDefinition> TryGetChestDefinition(const std::string &forEgg);
engine::Def<MatchObjectDefinition> TryGetVaultDefinition(const std::string &forEgg);

} // namespace EggNestChestMap
