// An object as a record, and back: in a level's save, inside loot, and as a reward that waits.

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/Component_ObjectLabel.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/enemies/EnemySpawnNexus.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/alarms/Component_AlarmBonus.h"
#include "save/records/SaveData_DrawnObject.h"
#include "world/camera/CameraManager.h"

using engine::Def;
using engine::Ref;

namespace {

// Turns an object into a SaveData_DrawnObject and back. Optional parts have an m_exists_ flag
// beside their data, and loading goes by these flags together with what the object's definition
// says now. LoadFromSave_Entity picks what stands for a record: the real prefab, a temporary
// placeholder of the same size, or a loot orb that holds the record. InitFromSaveData then
// restores identity, place, taps, timers and parts, and runs MainInitialization last, so that it
// works on the restored values.
constexpr const char *TERM_OF_LEVEL_REWARDS = "Script/Level_OrbRewardsLable";

// Things of a season that is over, and what camps have instead.
std::unordered_map<std::string, std::string> SeasonalKinds() {
	std::unordered_map<std::string, std::string> kinds{{"Event_HauntedHouse_Seed", "HauntedHouse_Seed"},
													   {"Event_GreatPumpkin", "GreatPumpkin"}};
	// For i = 3, "Event_HauntedHouse_3" becomes "HauntedHouse_3".
	for (int i = 1; i <= 10; i++)
		kinds["Event_HauntedHouse_" + engine::ToText(i)] = "HauntedHouse_" + engine::ToText(i);
	// These nine all turn into the same prefab, so after the exchange nothing tells which of them
	// it was.
	for (const char *kind :
		 {"Event_PileOfPumpkins", "Event_Pumpkin_1", "Event_Pumpkin_2", "Event_Pumpkin_3", "Event_Halloween_Chest_1",
		  "Event_Halloween_Chest_2", "Event_Halloween_Vault_1", "Event_Halloween_Vault_2", "Event_Halloween_Vault_3"})
		kinds[kind] = "Magic_Coin_3_Root";
	return kinds;
}

// Any optional part of an object: its record, and whether there is one.
template <class T, class Part>
void Write(const Part &part, bool &exists, T &record) {
	// The flag is set either way, while the record keeps its default when there is no part to ask.
	exists = bool(part);
	if (part)
		record = part->GetSaveDataObject();
}

} // namespace

// ---- To a record ----

std::shared_ptr<SaveData_DrawnObject> DrawnObject::GetSaveDataObject() {
	auto record = std::make_shared<SaveData_DrawnObject>();
	// Where there is no definition, the object's own fields are written instead. They were filled
	// from the record at loading, so a placeholder of an unknown kind passes its name and size on
	// to the next save.
	Def<MatchObjectDefinition> kind = OriginalDefinition;
	record->m_guid = m_guid;
	record->m_prefabName = kind ? kind->PrefabName : PrefabName;
	record->SetDefinition(kind);
	record->m_exists_position = HasSavablePosition();
	if (record->m_exists_position) {
		engine::Vec3 place = m_root->Position();
		// An object on the grid is saved at its footprint and not where it is drawn at this
		// moment; only the depth comes from the scene.
		if (MetaCell footprint = PlaceToSave(); RequiresCellPlacement() && footprint)
			place = {footprint.X(), footprint.Y(), place.z};
		record->m_position = kind ? Globals::WideLevelBoundsCheck(kind, place) : place;
	}
	record->m_widthInTiles = kind ? kind->WidthInTiles : WidthCell;
	record->m_heightInTiles = kind ? kind->HeightInTiles : HeightCell;
	record->m_requiresCellPlacement = kind ? kind->RequiresCellPlacement : RequiresCellPlacement();

	// The numbers below are stored in any case, but without this flag a known kind draws new taps
	// at loading instead of using them.
	record->m_exists_tapsLeft = kind && kind->NumTaps.Max != 0;
	record->m_tapsLeft = m_tapsLeft;
	record->m_startingTaps = m_startingTaps;
	record->m_onTapCostPaid = m_onTapCostPaid;
	record->m_lootLeftToDrop = m_lootLeftToDrop;
	if (m_tapRechargeTimer)
		record->m_tapRechargeTimer = m_tapRechargeTimer->GetSaveDataObject();
	record->m_exists_tapRechargeTimer =
		m_tapRechargeTimer && kind && kind->TapBehavior && kind->TapBehavior->RechargesTaps;
	// With no definition to ask, the flag is set, so that the charges are kept and not lost.
	record->m_exists_harvestCharges = !kind || kind->HarvestIsExhaustible();
	record->m_harvestChargesLeft = m_harvestChargesLeft;
	record->m_startingHarvestCharges = m_startingHarvestCharges;
	if (m_deathTimer)
		record->m_deathTimerData = m_deathTimer->GetSaveDataObject();
	record->m_exists_deathTimer = m_deathTimer && kind && kind->DiesAfterTimeout();
	// A placeholder hands on the flag that RestoreTimersAndCharges took from its own record.
	// Anything else needs a spawn component whose spawns can run out.
	record->m_exists_spawnChargesLeft =
		IsTemporary ? spawnComponentExists : m_spawnComponent && kind && !kind->SpawnDefinition->HasInfiniteSpawns();
	record->m_spawnChargesLeft = m_spawnChargesLeft;
	record->m_exists_dynamicStrength = !kind || kind->UsesDynamicStrength;
	record->m_dynamicStrength = m_dynamicStrength;

	Write(Constructible, record->m_exists_constructible, record->m_constructibleData);
	// A bundle that HasCustomLoot() does not count is passed as null, which makes Write clear the
	// flag.
	Write(HasCustomLoot() ? m_customLootBundle : nullptr, record->m_exists_customLootBundle, record->m_customLootData);
	// An empty label leaves the flag alone, so loading has no label to set.
	if (ObjectLabel && !ObjectLabel->Text().empty())
		Write(ObjectLabel, record->m_exists_objectLabelComponent, record->m_objectLabelComponent);
	Write(Get<EnemySpawnNexus>(), record->m_exists_enemyNexus, record->m_enemyNexus);
	Write(m_homeComponent, record->m_exists_monsterHome, record->m_monsterHomeComponent);
	if (Ref<Monster> dragon = AsMonster()) {
		record->m_exists_monsterData = true;
		record->m_monsterData = dragon->GetMonsterSaveDataObject();
	}
	if (Ref<Component_AlarmBonus> alarm = Get<Component_AlarmBonus>()) {
		record->m_exists_alarmBonus = true;
		record->m_alarmBonusId = alarm->AlarmID();
		record->m_alarmBonusStartingTime = alarm->startingTime;
	}
	record->m_hp = HP;
	record->m_isBeingCarried = _matchState == MatchStateID::BeingCarried;
	record->m_wasDeadWhenSaved = Dead();
	record->m_isOriginalObjectInitialized = isOriginalObjectInitialized;
	return record;
}

std::shared_ptr<SaveData_DrawnObject> DrawnObject::Create_SaveData(Def<MatchObjectDefinition> defToCreateFrom) {
	// The record comes from a real object that is made, initialized, read and destroyed at once,
	// so it holds the values that initialization gives to such an object.
	if (Ref<DrawnObject> object = Create(defToCreateFrom->PrefabName)) {
		// Set before MainInitialization, so that the initialization can already see it.
		object->m_onlyForItsRecord = true;
		// A kind that is new to the player is announced over this object, so it belongs into the view.
		if (CurrentLevel() && CameraManager::Camera())
			object->SetRootPosition(Globals::GetScreenCenter_WorldSpace().XY());
		object->MainInitialization();
		// Has to come before the record is taken, or what it does to the object would not be
		// saved.
		SaveLoad::ProcessRewardObjectForSave(object);
		std::shared_ptr<SaveData_DrawnObject> record = object->GetSaveDataObject();
		object->DestroyDrawnObject_Immediate();
		return record;
	}
	// Without a prefab the record carries just the name and the definition; the other fields keep
	// their defaults.
	auto record = std::make_shared<SaveData_DrawnObject>();
	record->m_prefabName = defToCreateFrom->PrefabName;
	record->SetDefinition(defToCreateFrom);
	return record;
}

// ---- From a record ----

Ref<DrawnObject> DrawnObject::LoadFromSave_Entity(std::shared_ptr<SaveData_DrawnObject> loadData,
												  bool droppedFromInstanceLoot) {
	if (!loadData) {
		Globals::ReportError("Save file contains prefab that no longer exists: ");
		return nullptr;
	}
	// Filled at the first load and reused for all later ones.
	if (halloweenEventItemsToNormalItems.empty())
		halloweenEventItemsToNormalItems = SeasonalKinds();
	auto seasonal = halloweenEventItemsToNormalItems.find(loadData->m_prefabName);
	// Outside a home area the seasonal things load as they are.
	if (seasonal != halloweenEventItemsToNormalItems.end() && Game::InAHomeArea()) {
		// The caller shares this record, so the new name goes into a copy and the original stays
		// as it was.
		loadData = std::make_shared<SaveData_DrawnObject>(*loadData);
		loadData->m_prefabName = seasonal->second;
		// The old definition would contradict the new name.
		loadData->SetDefinition(nullptr);
	}

	Ref<DrawnObject> object = Create(loadData->m_prefabName);
	if (object) {
		// Set before InitFromSaveData, because that call also runs the initialization.
		object->DroppedFromInstanceLoot = droppedFromInstanceLoot;
	} else if (loadData->m_widthInTiles >= 1 && loadData->m_heightInTiles >= 1) {
		// A placeholder needs a footprint of at least one tile each way. A record with 0 by 2
		// tiles gets none and goes into an orb.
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

void DrawnObject::InitFromSaveData(std::shared_ptr<SaveData_DrawnObject> data) {
	Def<MatchObjectDefinition> kind = OriginalDefinition;
	Def<MatchObjectDefinition> recordsKind = data->Definition();
	// Must be set before anything is registered: it keeps SetGuid from giving out a new number and
	// AddToCategoryLists from entering the object in the GUID map a second time.
	LoadedFromSave = true;
	m_guid = data->m_guid;
	m_guidString = engine::ToText(m_guid);
	isOriginalObjectInitialized = data->m_isOriginalObjectInitialized;
	// The present definition goes before the saved numbers, so a kind whose size has changed loads
	// with its new size. The saved ones serve where the record has no definition.
	WidthCell = recordsKind ? recordsKind->WidthInTiles : data->m_widthInTiles;
	HeightCell = recordsKind ? recordsKind->HeightInTiles : data->m_heightInTiles;
	_requiresCellPlacement = recordsKind ? recordsKind->RequiresCellPlacement : data->m_requiresCellPlacement;
	PrefabName = data->m_prefabName;
	// Needs m_guid from the record. If that number is taken, the object leaves here with another
	// one, so from now on m_guid may differ from data->m_guid.
	AddToGuidMap();
	if (data->m_exists_position) {
		// The corrected position is written into the record itself, which the caller also sees.
		if (kind)
			data->m_position = Globals::WideLevelBoundsCheck(kind, data->m_position);
		SetRootPosition(data->m_position);
	}

	RestoreTaps(*data);
	RestoreTimersAndCharges(*data);
	// An object without a part it needs is destroyed before its initialization, so whoever called
	// must expect the reference to lead nowhere.
	if (!RestoreParts(*data)) {
		DestroyDrawnObject_Immediate();
		return;
	}

	HP = data->m_hp;
	if (data->m_exists_dynamicStrength && (IsTemporary || (kind && kind->UsesDynamicStrength)))
		m_dynamicStrength = data->m_dynamicStrength;
	if (data->m_isBeingCarried) {
		_matchState = MatchStateID::BeingCarried;
		WakeUp(false);
	}
	WasDeadWhenSaved = data->m_wasDeadWhenSaved;
	// Immunity is only ever taken away here: an object that was dead when saved must not come back
	// protected from death.
	MakeImmuneToDeathOnCreation = MakeImmuneToDeathOnCreation && !WasDeadWhenSaved;
	MainInitialization();
}

void DrawnObject::RestoreTaps(const SaveData_DrawnObject &data) {
	Def<MatchObjectDefinition> kind = OriginalDefinition;
	// Saved taps count if the record vouches for them or if there is no kind to ask. Otherwise one
	// draw fills both fields, so the object starts with none of its taps used.
	if (!kind || data.m_exists_tapsLeft) {
		m_tapsLeft = data.m_tapsLeft;
		m_startingTaps = data.m_startingTaps;
	} else {
		m_tapsLeft = m_startingTaps = kind->NumTaps.Random();
	}
	// Saved when the kind could not be tapped yet.
	if (kind && kind->NumTaps.Min > 0 && kind->NumTaps.Max > 0 && m_startingTaps == 0)
		m_tapsLeft = m_startingTaps = kind->NumTaps.Random();
	m_onTapCostPaid = data.m_onTapCostPaid;
	m_lootLeftToDrop = data.m_lootLeftToDrop;
}

// A placeholder keeps what is saved, whatever its kind wants; anything else goes by its kind.
void DrawnObject::RestoreTimersAndCharges(const SaveData_DrawnObject &data) {
	Def<MatchObjectDefinition> kind = OriginalDefinition;
	bool rechargesTaps = kind && kind->TapBehavior && kind->TapBehavior->RechargesTaps;
	if (IsTemporary ? data.m_exists_tapRechargeTimer : rechargesTaps) {
		// The branch without a saved timer may use TapBehavior unchecked: a placeholder comes here
		// only with a saved timer, anything else only when its kind recharges.
		if (data.m_exists_tapRechargeTimer)
			m_tapRechargeTimer = Timer(data.m_tapRechargeTimer);
		else
			m_tapRechargeTimer = Timer(kind->TapBehavior->RechargeTapEveryNSeconds);
		// The length comes from the definition as it is now, so a changed recharge time also
		// reaches timers from earlier saves.
		if (!IsTemporary)
			m_tapRechargeTimer->SetOriginalTime(kind->TapBehavior->RechargeTapEveryNSeconds);
	}
	if (!IsTemporary)
		TryInitTapVisualizer();

	// Saved charges are used only while the kind can still run out. If it can, but the record has
	// none, the object starts with the full number; a kind that cannot run out takes neither path.
	if (data.m_exists_harvestCharges && (IsTemporary || (kind && kind->HarvestIsExhaustible()))) {
		m_harvestChargesLeft = data.m_harvestChargesLeft;
		m_startingHarvestCharges = data.m_startingHarvestCharges;
	} else if (!IsTemporary && kind && kind->HarvestIsExhaustible()) {
		m_harvestChargesLeft = m_startingHarvestCharges = kind->HarvestCharges;
	}

	bool dies = kind && kind->DiesAfterTimeout();
	if (IsTemporary ? data.m_exists_deathTimer : dies) {
		// LifetimeRange is read only when the kind dies after a time. A placeholder whose kind
		// does not starts with an empty timer, which the saved data then fills.
		m_deathTimer = dies ? Timer(*kind->LifetimeRange) : Timer();
		if (data.m_exists_deathTimer)
			m_deathTimer->InitFromSaveData(data.m_deathTimerData);
	}
	if (data.m_exists_spawnChargesLeft) {
		// Remembered for GetSaveDataObject, which asks this field when a placeholder is saved
		// again.
		spawnComponentExists = true;
		m_spawnChargesLeft = data.m_spawnChargesLeft;
	}
}

// False when the record lacks what the object can't be without.
bool DrawnObject::RestoreParts(const SaveData_DrawnObject &data) {
	// A placeholder may lack the saved entry and goes on; for a real object that is fatal, and the
	// caller destroys it.
	if (Constructible && data.m_exists_constructible) {
		Constructible->InitFromSaveData(data.m_constructibleData);
	} else if (Constructible && !IsTemporary) {
		Globals::ReportError(
			"Destroying object marked as Constructible in its definition, but the save data for it had "
			"no Constructible entry: " +
			ToString());
		return false;
	}
	if (data.m_exists_customLootBundle && m_customLootBundle)
		Globals::ReportError(
			"Loading a custom loot bundle from save file, but this object already has a loot bundle. Is "
			"that okay? --> " +
			ToString());
	else if (data.m_exists_customLootBundle)
		m_customLootBundle = std::make_shared<LootBundle>(data.m_customLootData);
	if (data.m_exists_objectLabelComponent) {
		const std::string &label = data.m_objectLabelComponent.m_labelText;
		SetLabel(label);
		// Has to follow the loading of the bundle, since the mark is set on it. The label may hold
		// the term itself or its translation, so both are compared.
		if (m_customLootBundle)
			m_customLootBundle->IsLevelReward =
				label == TERM_OF_LEVEL_REWARDS || label == ScriptLocalization::Get(TERM_OF_LEVEL_REWARDS);
	}
	if (Ref<Monster> dragon = AsMonster(); dragon && data.m_exists_monsterData)
		dragon->InitMonsterFromSaveData(data.m_monsterData);
	if (Ref<EnemySpawnNexus> nexus = Get<EnemySpawnNexus>()) {
		// Here a placeholder is no exception: any object with a nexus needs its entry.
		if (!data.m_exists_enemyNexus) {
			Globals::ReportError(
				"Destroying object marked as having EnemyNexus in its definition, but the save data for "
				"it had no Nexus entry: " +
				ToString());
			return false;
		}
		nexus->InitFromSaveData(data.m_enemyNexus);
	}
	// Saved home data is dropped when the object has no such component.
	if (data.m_exists_monsterHome) {
		m_homeComponent = Get<Component_MonsterHome>();
		if (m_homeComponent)
			m_homeComponent->InitFromSaveData(data.m_monsterHomeComponent);
	}
	// Takes the whole record, because the alarm's fields lie directly in it and not in a part of
	// their own.
	if (Ref<Component_AlarmBonus> alarm = Get<Component_AlarmBonus>(); alarm && data.m_exists_alarmBonus)
		alarm->InitFromSave(data);
	return true;
}
