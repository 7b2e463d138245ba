// A dragon hatches or comes out of a save, joins the lists, and leaves them again.

#include "app/Game.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/dragons/OwnedMonsterManager.h"
#include "engine/core/Routine.h"
#include "engine/text/Numbers.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "save/records/SaveData_DrawnObject.h"
#include "ui/sound/MusicManager.h"
#include "ui/text/Shouts.h"

#include <algorithm>

using engine::Ref;

namespace {

constexpr float SECONDS_BEFORE_GREETING = 2;

// The first hatchlings of a camp work longer before their first sleep.
int HatchBonusAt(int dragonPower) {
	// Power 0 or 1 gives 8, 2 gives 7, 3 to 9 give 6, and 10 or more give 5.
	return dragonPower <= 1 ? 8 : dragonPower == 2 ? 7 : dragonPower <= 9 ? 6 : 5;
}

engine::Routine GreetLater(Ref<Monster> dragon) {
	co_await engine::Seconds{SECONDS_BEFORE_GREETING};
	if (!dragon->Selected())
		Shouts::Shout(ShoutCategoryID::Hi, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, dragon);
}

} // namespace

void Monster::Awake() {
	Being::Awake();
	m_idleTimer = Timer(k_idleTimeRange);
}

void Monster::Update() {
	Being::Update();
	if (CurrentLevel() && !Game::IsSimulationPaused() && Idle())
		MonsterUpdate();
}

// ---- Arriving ----

void Monster::MainInitialization() {
	if (m_initialized)
		return;
	Being::MainInitialization();
	// Icons, and dragons without a definition or a level, stop here and join no list.
	if (IsIcon || !Definition || m_destroyedProperly || !CurrentLevel())
		return;

	Monsters.push_back(this);
	float speed = MonsterDef()->BuildSpeedMultiplier;
	auto isNoFaster = [speed](const Ref<Monster> &other) { return other->MonsterDef()->BuildSpeedMultiplier <= speed; };
	// BestBuilders stays sorted from fast to slow, and a new dragon goes before its equals: with
	// 3, 2, 1 in the list, a new 2 lands right after the 3. GetMostEligibleBuilder relies on this
	// order.
	BestBuilders.insert(std::ranges::find_if(BestBuilders, isNoFaster), this);
	InitLevelIDs();
	if (const DrawnObjects *homes = CategoryObjects.TryGetValue(CategoryID::MonsterHouse);
		homes && !m_beingHomeObject && Game::InAHomeArea())
		m_beingHomeObject = Globals::RandomElement(*homes);
	// A loaded dragon gets its capacity, its name and its place in ActiveMonsters from
	// InitMonsterFromSaveData instead.
	if (!LoadedFromSave) {
		// Must come before JustBorn, which adds the hatch bonus on top of the full capacity.
		RefreshWorkCapacity(0);
		JustBorn();
		// A save in this very frame must find its actions and its name.
		OwnedMonsterManager::UpdateMonsterData(this);
	}
	if (!m_onlyForItsRecord)
		TriggerObjSpawnEvent();
}

// The home level is set only in a home area, and only for a dragon without a home. The record
// comes last, for whether it keeps the dragon depends on that home.
void Monster::InitLevelIDs() {
	m_currentLevelID = CurrentLevel()->ID;
	if (Game::InAHomeArea() && !HasAHome())
		m_homeLevelID = m_currentLevelID;
	OwnedMonsterManager::UpdateMonsterData(this);
}

void Monster::JustBorn() {
	ActiveMonsters.push_back(this);
	TryShowGreeting();
	if (MusicManager::Exists())
		MusicManager::Instance()->TryStartOrContinueTrack();
	if (FirstName.empty()) {
		int name = Globals::RandomInt(0, k_maxDragonNameIndex);
		// The very first dragon waits for the player to name it.
		if (LevelDataManager::GetNumLevelsWon() > 0)
			FirstName = ScriptLocalization::Get(k_dragonNameBaseLocKey + engine::ToText(name));
	}
	TryAddExtraActionsOnBeingHatched();
}

void Monster::TryShowGreeting() {
	if (Game::InLevelOrHome() && (Game::InAHomeArea() || Globals::Chance(k_chanceOfDragonGreeting)))
		StartRoutine(GreetLater(this));
}

void Monster::TryAddExtraActionsOnBeingHatched() {
	// Both fields end up equal: a capacity of 10 at a dragon power of 2 becomes 17 left and 17
	// initial.
	if (Game::InAHomeArea() && Definition->ItemLevel == 1)
		m_workCapacityInitial = m_workCapacityLeft += HatchBonusAt(TotalDragonPower);
}

void Monster::LevelLoadComplete() {
	GoalManager::DragonPowerChanged();
}

// ---- Leaving ----

void Monster::DestroyDrawnObject(DeathReasonID deathReason) {
	if (m_destroyedProperly)
		return;
	// Comes first, while the dragon still knows its target, so that a reserved object is released
	// and an attacked one loses its attacker.
	StopCurrentAction();
	Ref<Monster> self = this;
	// A miss is reported only for a dragon that should be listed, so not for icons, uninitialized
	// dragons or those destroyed immediately.
	auto leave = [&](Dragons &list, const char *listName) {
		if (!std::erase(list, self) && m_initialized && !IsIcon && !m_destroyedImmediately)
			Globals::ReportError(std::string("Trying to remove Monster from ") + listName +
								 " List, but it isn't there: " + ToString() + " " + GUID_String());
	};
	leave(Monsters, "Monsters");
	// A miss is no error here, since SetActiveState may have taken the dragon off this list
	// already.
	std::erase(ActiveMonsters, self);
	leave(BestBuilders, "Best Builders");
	if (deathReason != DeathReasonID::UnSummoned && !IsIcon)
		OwnedMonsterManager::TryRemoveMonster(this);
	Being::DestroyDrawnObject(deathReason);
}

void Monster::Monster_SceneChangeCleanup() {
	Monsters.clear();
	ActiveMonsters.clear();
	BestBuilders.clear();
	TotalDragonPower = 0;
}

void Monster::ClearLoadingTables() {
	LoadingSleeperToHomeGuidMap.Clear();
	LoadingRelaxerToHomeGuidMap.Clear();
}

// ---- Its record ----

SaveData_Monster Monster::GetMonsterSaveDataObject() const {
	SaveData_Monster data;
	data.m_homeLevelID = m_homeLevelID;
	data.m_currentLevelID = m_currentLevelID;
	// The flag decides on loading whether m_carryObject is read, so a load already destroyed is
	// left out.
	data.m_exists_carryObject = m_carryObject && !m_carryObject->m_destroyedProperly;
	if (data.m_exists_carryObject)
		data.m_carryObject = m_carryObject->GetSaveDataObject();
	data.m_workCapacityLeft = m_workCapacityLeft;
	data.m_name = FirstName;
	return data;
}

void Monster::InitMonsterFromSaveData(const SaveData_Monster &data) {
	m_currentLevelID = data.m_currentLevelID;
	m_homeLevelID = data.m_homeLevelID;
	FirstName = data.m_name;
	// The record holds only what was left, so a dragon saved with 3 of 10 comes back with 3 of 3.
	m_workCapacityLeft = m_workCapacityInitial = data.m_workCapacityLeft;
	// A dragon that was saved in the player's hand had its name over it.
	ClearLabel();
	ActiveMonsters.push_back(this);
	// A load goes before sleep: a dragon that was carrying one takes it up again and is not put
	// back into a home.
	if (!data.m_exists_carryObject)
		InitMonsterFromSaveData_TryRestoreSleepingOrRelaxingState();
	else if (Ref<DrawnObject> load = LoadFromSave_Entity(data.m_carryObject, false))
		CarryAndDrop(load);
}
