// How the offers of alarm clocks come into the camp, and what their purchase leaves there.

#include "app/Game.h"
#include "app/player/Handover.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/LootOrb.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabDB.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "liveops/SpareOrb.h"
#include "liveops/alarms/Component_AlarmBonus.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "liveops/alarms/Modal_TimedBonus.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>
#include <span>

using engine::Ref;

namespace HwAlarmClockManager {

namespace {

constexpr int MERGED_SLEEP_REDUCTION = 50;
constexpr int ALARM_COUNT = int(std::tuple_size_v<decltype(alarmClocks)>);

// The answer is the clock, or on a full board the orb that holds it.
Ref<DrawnObject> Drop(const char *kind) {
	if (Ref<LootOrb> orb = SpareOrbNear(Globals::GetScreenCenter_WorldSpace().XY())) {
		orb->AddTreasure(kind);
		return orb->m_drawnObject;
	}
	return DrawnObject::CreateInFreeCell(kind, PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_EarthImpact), true,
										 true, false, {});
}

// An offer may have joined an orb that held other things already.
int OffersInside(const LootOrb &orb) {
	if (!orb.m_drawnObject || !orb.m_drawnObject->HasCustomLoot())
		return 0;
	return int(std::ranges::count(orb.m_drawnObject->CustomLootBundle()->Kinds(),
								  MatchObjectDefinition::TryGetDef(PrefabDB::kPrefabName_AlarmBonus_0)));
}

void SpawnForStars() {
	for (int starGoal : GetAwardingStarGoals(GetStarCount()))
		SpawnFor(starGoal);
}

// The camp may still be loading, so nothing else is stored with it.
void SavePlayer() {
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
}

} // namespace

bool IsEnabled() {
	return BrightmarrowAppConfig::ALARM_BONUSES_ENABLED();
}

bool IsInHome() {
	return Game::InAHomeArea();
}

int GetStarCount() {
	return Game::Instance->CurrentLevel->Data->GoalsCompleteInAllChains();
}

std::vector<Ref<Component_AlarmBonus>> GetAlarmBonusesOnBoard() {
	std::vector<Ref<Component_AlarmBonus>> offers = engine::Scenes::FindAll<Component_AlarmBonus>();
	std::erase_if(offers, [](const Ref<Component_AlarmBonus> &offer) { return !offer->isOnCell(); });
	return offers;
}

std::vector<Ref<LootOrb>> GetAlarmBonusesInsideOrbs() {
	std::vector<Ref<LootOrb>> orbs = engine::Scenes::FindAll<LootOrb>();
	std::erase_if(orbs, [](const Ref<LootOrb> &orb) { return OffersInside(*orb) == 0; });
	return orbs;
}

int GetAlarmBonusCountOnBoard() {
	int count = int(GetAlarmBonusesOnBoard().size());
	for (const Ref<LootOrb> &orb : GetAlarmBonusesInsideOrbs())
		count += OffersInside(*orb);
	return count;
}

Ref<Component_AlarmBonus> GetInGameAlarmBonusWithId(const std::string &id) {
	for (const Ref<Component_AlarmBonus> &offer : GetAlarmBonusesOnBoard())
		if (offer->alarmClock && offer->alarmClock->id == id)
			return offer;
	return nullptr;
}

Alarm GetNextAlarmClock() {
	for (const HwAlarmClock &alarm : alarmClocks)
		if (!IsPurchased(alarm) && !GetInGameAlarmBonusWithId(alarm.id))
			return &alarm;
	return nullptr;
}

bool CanSpawnAlarm() {
	return HasRemainingAlarms() && HasRemainingStarGoals() && GetAlarmBonusCountOnBoard() < ALARM_COUNT;
}

std::vector<int> GetAwardingStarGoals(int stars) {
	int room = ALARM_COUNT - GetAlarmBonusCountOnBoard() - int(purchasedAlarmIds.size());
	std::vector<int> due;
	for (int starGoal : starGoals)
		if (starGoal <= stars && !spawnedStarGoals.contains(starGoal) && int(due.size()) < room)
			due.push_back(starGoal);
	return due;
}

void SpawnFor(int starGoal) {
	spawnedStarGoals.insert(starGoal);
	Ref<DrawnObject> offer = Drop(PrefabDB::kPrefabName_AlarmBonus_0);
	if (offer)
		AudioManager::PlayAt(&AudioManager::SFX_StarImpact, offer->Object());
}

void OnStarCountUpdated() {
	if (IsEnabled() && IsInHome() && CanSpawnAlarm())
		SpawnForStars();
}

void OnEnterHome() {
	if (!IsEnabled() || !CanSpawnAlarm())
		return;
	// Of the counts that were missed, only the highest three still bring an offer.
	for (int starGoal : std::span(starGoals).first(starGoals.size() - 3))
		if (starGoal <= GetStarCount())
			spawnedStarGoals.insert(starGoal);
	SpawnForStars();
}

void OnPurchaseAlarm(const std::string &packID) {
	Alarm alarm = GetAlarmClockWithStoreId(packID);
	purchasedAlarmIds.insert(alarm->id);
	totalSleepReduction = alarm->sleepReduction * int(purchasedAlarmIds.size());
	SavePlayer();
	if (Handover::IsCampAtHand()) {
		if (Ref<Component_AlarmBonus> offer = GetInGameAlarmBonusWithId(alarm->id))
			offer->Get<DrawnObject>()->DestroyDrawnObject();
		Drop(PrefabDB::kPrefabName_AlarmBonus_1);
	} else {
		SaveLoad::AddItemToSavedBringHomeRewards(PrefabDB::kPrefabName_AlarmBonus_1);
	}
	Handover::Garnish([&] { Modal_TimedBonus::Event_PurchaseSuccess(alarm); });
}

void OnAlarmsMerge() {
	totalSleepReduction = MERGED_SLEEP_REDUCTION;
	SavePlayer();
}

} // namespace HwAlarmClockManager
