// A stored object knows its kind by name only. This looks it up.
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "engine/log/Log.h"
#include "foundation/Reports.h"
#include "save/records/SaveData_DrawnObject.h"

// A definition once found is kept for later calls. A miss isn't kept: it gives an empty result,
// and the next call searches and logs again.
engine::Def<MatchObjectDefinition> SaveData_DrawnObject::Definition() const {
	if (_definition)
		return _definition;
	if (const auto *definition = MatchObjectDefinition::Definitions.TryGetValue(m_prefabName))
		_definition = *definition;
	else
		engine::Log::Error("Couldn't find definition for " + m_prefabName);
	return _definition;
}

// Asks the table alone, so a definition that is already kept makes no difference.
bool SaveData_DrawnObject::IsValid() const {
	return MatchObjectDefinition::Definitions.ContainsKey(m_prefabName);
}

// An unknown name passes without a report and leaves the kept definition as it was.
void SaveData_DrawnObject::SetDefFromLoadedPrefabNameIfValid() {
	if (m_prefabName.empty())
		Globals::ReportError("m_prefabName is null!");
	else if (const auto *definition = MatchObjectDefinition::Definitions.TryGetValue(m_prefabName))
		_definition = *definition;
}

// Objects without a spawn definition, or with endless spawns, keep their count unchanged.
void SaveData_DrawnObject::RefillSpawnCharges() {
	if (engine::Def<MatchObjectDefinition> definition = Definition();
		definition && definition->SpawnDefinition && !definition->SpawnDefinition->HasInfiniteSpawns())
		m_spawnChargesLeft = definition->SpawnDefinition->SpawnCycleCharges;
}
