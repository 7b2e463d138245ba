// What the row of a kind names is looked up when it is first needed.
#include "board/kinds/MatchRecipe.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "creatures/ProjectileDefinition.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"

using engine::Def;

// Null for a kind that isn't a monster, so a caller has to test the result. The const is cast away
// because the handle is to a changeable definition.
Def<MonsterDefinition> MatchObjectDefinition::AsMonsterDef() const {
	return dynamic_cast<MonsterDefinition *>(const_cast<MatchObjectDefinition *>(this));
}

// A kind without tap behavior costs 0.
int MatchObjectDefinition::OnTapGemCost() const {
	return TapBehavior ? TapBehavior->OnTapGemCost : 0;
}

engine::Ref<engine::Template> MatchObjectDefinition::Prefab() const {
	// Only a prefab that was found is kept. After a miss, the next call searches and reports
	// again.
	if (!_prefab)
		_prefab = PrefabDB::GetPrefab(PrefabName);
	if (!_prefab)
		Globals::ReportError("Failed to load a prefab with name: " + PrefabName);
	return _prefab;
}

Def<ProjectileDefinition> MatchObjectDefinition::ProjectileDef_BasicAttack() const {
	return ProjectileDefinition::TryGetDef(m_projectileID_BasicAttack);
}

std::vector<std::string> MatchObjectDefinition::GetMatchOutputList() const {
	// Each call rolls anew, so two calls for one merge may differ.
	if (MatchRecipe_)
		return MatchRecipe_->GetPrefabsOfOutputs();
	Globals::ReportError("Trying to create a match output from an object that isn't matchable: " + PrefabName);
	return {};
}
