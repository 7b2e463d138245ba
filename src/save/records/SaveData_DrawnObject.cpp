/*
 * Stores a board object and the small records inside it. Fields sets the layout for bytes and
 * documents alike: bytes follow the order of the calls, documents use the keys, so key 6 may stand
 * before key 5 but no call may be moved. Optional parts go behind a flag. Read and Import run
 * Fields and then fill in what older or incomplete data lacks. Loot and carried objects are
 * records of the same type, so Read can enter itself again.
 */
#include "save/records/SaveData_DrawnObject.h"

#include "engine/core/Exception.h"
#include "engine/log/Log.h"
#include "engine/text/Numbers.h"
#include "foundation/Globals.h"
#include "save/records/RecordFields.h"

#include <algorithm>

void SaveData_Constructible::Fields(RecordFields &f) {
	f.VersionOrReport(Format);
	f(0, m_targetPrefabName);
	f(1, m_timeLeft);
	f(2, m_speedUpCost);
}
RECORD_FROM_FIELDS(SaveData_Constructible)

void SaveData_ObjectLabelComponent::Fields(RecordFields &f) {
	f.Version(Format);
	f(0, m_labelText);
}
RECORD_FROM_FIELDS(SaveData_ObjectLabelComponent)

void SaveData_LootBundle::Fields(RecordFields &f) {
	f.Version(Format);
	f.OldList(0, m_lootPrefabNames);
	f(1, m_instanceLoot, 2);
}
RECORD_FROM_FIELDS(SaveData_LootBundle)

bool SaveData_DrawnObject::ValidateDrawnObjectGuid(const HwSyncObject &document) {
	// An empty document passes; any other needs a number as text under key 0.
	return document.IsEmpty() || engine::ParseUInt64(document.GetString(0));
}

void SaveData_DrawnObject::Fields(RecordFields &f) {
	f.AnyVersion(Format);
	f(0, m_guid);
	f(1, m_prefabName);
	// Needs m_prefabName, so it can't run before the field above.
	if (f.IsLoading())
		SetDefFromLoadedPrefabNameIfValid();
	if (f.Has(m_exists_position, 2)) {
		// Works on a checked copy, so that saving leaves m_position itself alone.
		engine::Vec3 position = Globals::InfinityAndNaNCheck(m_position);
		f(2, position);
		if (f.IsLoading()) {
			m_position = Globals::InfinityAndNaNCheck(position);
			// Compares the checked value with the raw one that was read, so a difference means
			// that the check replaced something.
			m_wasPositionRepaired = m_position != position;
		}
	}
	if (f.Has(m_exists_tapsLeft, 3)) {
		f(3, m_tapsLeft);
		f(4, m_startingTaps);
	}
	if (f.Has(m_exists_tapRechargeTimer, 6))
		f(6, m_tapRechargeTimer);
	f(5, m_onTapCostPaid);
	if (f.Has(m_exists_harvestCharges, 7)) {
		f(7, m_harvestChargesLeft);
		f(8, m_startingHarvestCharges);
	}
	if (f.Has(m_exists_deathTimer, 9))
		f(9, m_deathTimerData);
	if (f.Has(m_exists_constructible, 10))
		f(10, m_constructibleData);
	if (f.Has(m_exists_customLootBundle, 11))
		f(11, m_customLootData);
	if (f.Has(m_exists_spawnChargesLeft, 12))
		f(12, m_spawnChargesLeft);
	if (f.Has(m_exists_objectLabelComponent, 14))
		f(14, m_objectLabelComponent);
	if (f.Has(m_exists_monsterData, 15))
		f(15, m_monsterData);
	// Old bytes have a flag here, and a list behind it when the flag is true. Both must be
	// consumed, or the fields after them would be read from the wrong place.
	if (f.Retired<bool>(2))
		f.RetiredList(2);
	if (f.Has(m_exists_enemyNexus, 16))
		f(16, m_enemyNexus);
	f(18, m_hp);
	if (f.Has(m_exists_dynamicStrength, 13))
		f(13, m_dynamicStrength);
	if (f.Has(m_exists_monsterHome, 17))
		f(17, m_monsterHomeComponent);
	f(19, m_isBeingCarried);
	f(20, m_wasDeadWhenSaved, 2);
	if (f.Has(m_exists_alarmBonus, 21, 4)) {
		f(21, m_alarmBonusId);
		f(22, m_alarmBonusStartingTime);
	}
	f(23, m_widthInTiles, 5);
	f(24, m_heightInTiles, 5);
	f(25, m_requiresCellPlacement, 5);
	f(26, m_isOriginalObjectInitialized, 6);
	// Import looks for this key to recognize documents from before it.
	f.DocumentVersion(27, Format);
	f.IfAny(28, m_lootLeftToDrop);
	// Bytes of format 7 held it too. They are no longer written.
	if (bool owesLoot = false; f.StoredVersion() >= 7 && f.Has(owesLoot, 28))
		f(28, m_lootLeftToDrop);
}
RECORD_SAVING_FROM_FIELDS(SaveData_DrawnObject)

void SaveData_DrawnObject::Read(HwBinaryReader &reader) {
	// Objects carry objects. More of them inside each other than any game makes would end the stack.
	constexpr int DEEPEST = 50;
	// Shared by the nested calls of Read: the outermost object counts as 1, an object in its loot
	// as 2.
	static int depth = 0;
	struct Level {
		Level() { depth++; }
		// Runs on an exception too, so a failed load doesn't leave the count too high for the next
		// one.
		~Level() { depth--; }
	} level;
	// The 50th level still loads, the 51st throws.
	if (depth > DEEPEST)
		throw engine::Exception("Too many objects inside each other");

	RecordFields fields("SaveData_DrawnObject", reader);
	Fields(fields);
	// Without a stored count the object starts with the full number for its kind.
	if (!m_exists_spawnChargesLeft)
		RefillSpawnCharges();
}

void SaveData_DrawnObject::Import(const HwSyncObject &document) {
	RecordFields fields("SaveData_DrawnObject", document);
	Fields(fields);
	if (std::string guid = document.GetString(0); !engine::ParseUInt64(guid))
		engine::Log::Error("Failed to import DrawnObject guid: '" + guid + "' -- user data is probably corrupted!");
	// A flag without a building site behind it would promise data that isn't there.
	if (m_exists_constructible && document.GetSyncObjectReference(10).IsEmpty())
		m_exists_constructible = false;
	// A negative time becomes 0.
	m_alarmBonusStartingTime = std::max<int64_t>(m_alarmBonusStartingTime, 0);
	// Documents without a version count as initialized, whatever key 26 gave.
	if (!document.ContainsKey(27))
		m_isOriginalObjectInitialized = true;
}
