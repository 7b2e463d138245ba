#include "board/behaviours/Component_Constructible.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "foundation/NotBuilt.h"
#include "save/records/SaveData_DrawnObject.h"

void Component_Constructible::Awake() {
	m_foundation = Get<DrawnObject>();
}

// Nobody builds yet, so a site shows no progress.
void Component_Constructible::Update() {
	NotBuilt("board life");
}

SaveData_Constructible Component_Constructible::GetSaveDataObject() const {
	return {m_targetDefinition ? m_targetDefinition->PrefabName : "", m_timeLeft.GetSaveDataObject(), m_speedUpCost};
}

void Component_Constructible::InitFromSaveData(const SaveData_Constructible &data) {
	m_targetDefinition = MatchObjectDefinition::Definitions[data.m_targetPrefabName];
	m_timeLeft = Timer(data.m_timeLeft);
	m_speedUpCost = data.m_speedUpCost;
}

void Component_Constructible::Describe(engine::Description<Component_Constructible> &d) {}
REGISTER_COMPONENT(Component_Constructible)
