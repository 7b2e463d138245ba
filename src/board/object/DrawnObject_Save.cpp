// An object as a record, and back: what it takes to come out of a loot orb as it went in.

#include "board/behaviours/LootOrb.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "save/SaveData_DrawnObject.h"

using engine::Def;
using engine::Ref;

std::shared_ptr<SaveData_DrawnObject> DrawnObject::GetSaveDataObject() {
	auto record = std::make_shared<SaveData_DrawnObject>();
	Def<MatchObjectDefinition> kind = OriginalDefinition;
	record->m_guid = m_guid;
	record->m_prefabName = kind ? kind->PrefabName : PrefabName;
	record->SetDefinition(kind);
	record->m_exists_position = HasSavablePosition();
	record->m_position = m_root->Position();
	record->m_widthInTiles = kind ? kind->WidthInTiles : WidthCell;
	record->m_heightInTiles = kind ? kind->HeightInTiles : HeightCell;
	record->m_requiresCellPlacement = RequiresCellPlacement();
	record->m_exists_tapsLeft = true;
	record->m_tapsLeft = m_tapsLeft;
	record->m_startingTaps = m_startingTaps;
	record->m_onTapCostPaid = m_onTapCostPaid;
	record->m_exists_harvestCharges = m_startingHarvestCharges > 0;
	record->m_harvestChargesLeft = m_harvestChargesLeft;
	record->m_startingHarvestCharges = m_startingHarvestCharges;
	record->m_exists_dynamicStrength = !kind || kind->UsesDynamicStrength;
	record->m_dynamicStrength = m_dynamicStrength;
	record->m_exists_customLootBundle = HasCustomLoot();
	if (HasCustomLoot())
		record->m_customLootData = m_customLootBundle->GetSaveDataObject();
	record->m_hp = HP;
	record->m_wasDeadWhenSaved = Dead();
	record->m_isOriginalObjectInitialized = isOriginalObjectInitialized;
	return record;
}

void DrawnObject::InitFromSaveData(std::shared_ptr<SaveData_DrawnObject> data) {
	LoadedFromSave = true;
	m_guid = data->m_guid;
	m_guidString = engine::ToText(m_guid);
	isOriginalObjectInitialized = data->m_isOriginalObjectInitialized;
	WidthCell = data->m_widthInTiles;
	HeightCell = data->m_heightInTiles;
	_requiresCellPlacement = data->m_requiresCellPlacement;
	PrefabName = data->m_prefabName;
	AddToGuidMap();
	if (data->m_exists_position)
		SetRootPosition(data->m_position);
	if (data->m_exists_tapsLeft) {
		m_tapsLeft = data->m_tapsLeft;
		m_startingTaps = data->m_startingTaps;
	}
	m_onTapCostPaid = data->m_onTapCostPaid;
	if (data->m_exists_harvestCharges) {
		m_harvestChargesLeft = data->m_harvestChargesLeft;
		m_startingHarvestCharges = data->m_startingHarvestCharges;
	}
	if (data->m_exists_dynamicStrength)
		m_dynamicStrength = data->m_dynamicStrength;
	if (data->m_exists_customLootBundle && !m_customLootBundle)
		m_customLootBundle = std::make_shared<LootBundle>(data->m_customLootData);
	HP = data->m_hp;
	WasDeadWhenSaved = data->m_wasDeadWhenSaved;
	MakeImmuneToDeathOnCreation = MakeImmuneToDeathOnCreation && !WasDeadWhenSaved;
	MainInitialization();
}

Ref<DrawnObject> DrawnObject::LoadFromSave_Entity(std::shared_ptr<SaveData_DrawnObject> loadData,
	bool droppedFromInstanceLoot) {
	Ref<DrawnObject> object = Create(loadData->m_prefabName);
	if (object) {
		object->DroppedFromInstanceLoot = droppedFromInstanceLoot;
	} else if (loadData->m_widthInTiles >= 1 && loadData->m_heightInTiles >= 1) {
		object = CreateTemporaryObject(loadData->m_prefabName, loadData->m_widthInTiles, loadData->m_heightInTiles,
			loadData->Definition());
	}
	if (object) {
		object->InitFromSaveData(loadData);
		return object;
	}
	// Nothing can stand for it yet, so its record waits.
	Ref<DrawnObject> orb = LootOrb::Create(std::vector{loadData});
	if (orb)
		orb->SetRootPosition(loadData->m_position);
	return orb;
}

std::shared_ptr<SaveData_DrawnObject> DrawnObject::Create_SaveData(Def<MatchObjectDefinition> defToCreateFrom) {
	if (Ref<DrawnObject> object = Create(defToCreateFrom->PrefabName)) {
		object->m_onlyForItsRecord = true;
		object->MainInitialization();
		std::shared_ptr<SaveData_DrawnObject> record = object->GetSaveDataObject();
		object->DestroyDrawnObject_Immediate();
		return record;
	}
	auto record = std::make_shared<SaveData_DrawnObject>();
	record->m_prefabName = defToCreateFrom->PrefabName;
	record->SetDefinition(defToCreateFrom);
	return record;
}

bool DrawnObject::HasSavablePosition() const {
	return _matchState != MatchStateID::Icon && _matchState != MatchStateID::DrawOnly;
}

bool DrawnObject::ShouldSave() const {
	return HasSavablePosition() && _matchState != MatchStateID::BeingCarried && !IsDying() && Definition->Saves;
}

bool DrawnObject::CanBringHome() const {
	return HasSavablePosition() && !IsDying() && Definition->CanTakeHome;
}
