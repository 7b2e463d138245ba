/*
 * Reduces the state of the game to a map from names to numbers, so that two moments can be
 * compared. FiguresNow counts the live objects while the camp is open and the stored camp
 * otherwise, and StoredFigures counts what has been stored. Both use the same keys, so a rule in
 * the Count for a live thing needs its twin in the Count for a stored record. Both drop zeros at
 * the end, so a figure of zero equals one that was never set.
 */
#include "whole_game/Figures.h"

#include "ads_crm/crm/CRMRedeemHandlers.h"
#include "ads_crm/crm/CRMRedeemPopupQueue.h"
#include "analytics/InnerMetrics.h"
#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/text/Json.h"
#include "foundation/Globals.h"
#include "framework/HwServices.h"
#include "framework/store/IPersistencyService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/goals/Goal.h"
#include "level/land/Component_FilledWithDeath.h"
#include "liveops/chests/VictoryChestManager.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_Discoveries.h"
#include "save/records/SaveData_InnerMetrics.h"
#include "save/records/SaveData_Level.h"
#include "save/records/SaveData_OwnedMonsters.h"
#include "save/records/SaveData_PlayerData.h"
#include "support/Journey.h"
#include "sync/HwSyncManager.h"
#include "whole_game/Notebook.h"

#include <nlohmann/json.hpp>

#include <cstdlib>

using engine::Def;
using engine::Ref;

namespace WholeGame {

namespace {

// ---- A thing, as it lies there and as it is stored ----

void Count(Figures &figures, const SaveData_Constructible &site) {
	// One that was sped up has a second left.
	bool isNearlyDone = site.m_timeLeft.m_timeLeft <= 1;
	// The seconds left are not in the key, so a site gives the same figure until its last second.
	// With 30 s left it counts under its plain name, with 0.5 s as nearly done.
	figures["camp/site of " + site.m_targetPrefabName + (isNearlyDone ? ", nearly done" : "")]++;
}

void Count(Figures &figures, const SaveData_DrawnObject &record) {
	const std::string &name = record.m_prefabName;
	Def<MatchObjectDefinition> kind = record.Definition();
	if (record.m_exists_monsterData) {
		figures["dragons/" + std::to_string(record.m_guid) + ", " + name]++;
		// The live Count doesn't look at what a dragon carries. There such a thing counts only if
		// CountCamp finds it in its lists.
		if (record.m_monsterData.m_exists_carryObject)
			Count(figures, *record.m_monsterData.m_carryObject);
		return;
	}
	figures["camp/" + name]++;
	// Contents count as if they lay in the camp. A chest with two flowers gives one chest and two
	// flowers, and when they have come out of it only the chest is missing.
	if (record.m_exists_customLootBundle) {
		for (const std::string &inside : record.m_customLootData.m_lootPrefabNames)
			figures["camp/" + inside]++;
		for (const auto &inside : record.m_customLootData.m_instanceLoot)
			Count(figures, *inside);
	}
	figures["camp/paid " + name] += record.m_onTapCostPaid;
	// A record whose kind is unknown still counts, but without taps and harvests.
	if (kind && kind->NumTaps.Max != 0)
		figures["camp/taps of " + name] += record.m_tapsLeft;
	if (kind && kind->HarvestIsExhaustible())
		figures["camp/harvests of " + name] += record.m_harvestChargesLeft;
	if (record.m_exists_constructible)
		Count(figures, record.m_constructibleData);
	if (record.m_exists_monsterHome)
		figures["camp/asleep"] += int64_t(record.m_monsterHomeComponent.m_sleeperGuids.size());
}

// What a used-up thing leaves when it has gone.
void CountSuccessor(Figures &figures, DrawnObject &thing) {
	DeathReasonID reason = thing.m_deathReason;
	if (reason != DeathReasonID::LifeTimedOut && reason != DeathReasonID::HarvestedAway &&
		reason != DeathReasonID::Tapped)
		return;
	std::vector<std::string> kinds;
	if (Def<LootTable> loot = thing.Definition->DeathLootTable())
		loot->AddPossibleKinds(kinds);
	// With one possible kind the successor already counts as that kind, so the figure can stay the
	// same when it appears. With several the outcome is open, so they share a key named after the
	// dying thing. With none, nothing is counted.
	if (kinds.size() == 1)
		figures["camp/" + kinds[0]]++;
	else if (!kinds.empty())
		figures["camp/what comes of " + thing.Definition->PrefabName]++;
}

void Count(Figures &figures, Ref<DrawnObject> thing, const MatchObjectDefinition &kind) {
	const std::string &name = kind.PrefabName;
	// What has no place in a save is left out, or the live count would show things that the stored
	// one can't have.
	if (!kind.Saves || thing->IsFlyingToUI() || !thing->HasSavablePosition())
		return;
	// This comes before the test for dragons, so a dying dragon doesn't count as owned.
	if (thing->IsDying())
		return CountSuccessor(figures, *thing);
	if (thing->IsAMonster()) {
		// The key must be spelled as in the Count for records, which writes m_guid as a plain
		// number.
		figures["dragons/" + thing->GUID_String() + ", " + name]++;
		return;
	}
	figures["camp/" + name]++;
	if (thing->HasCustomLoot()) {
		for (const std::string &inside : thing->CustomLootBundle()->PrefabLoot)
			figures["camp/" + inside]++;
		for (const auto &inside : thing->CustomLootBundle()->InstanceLoot)
			Count(figures, *inside);
	}
	figures["camp/paid " + name] += thing->m_onTapCostPaid;
	if (kind.NumTaps.Max != 0)
		figures["camp/taps of " + name] += thing->m_tapsLeft;
	if (kind.HarvestIsExhaustible())
		figures["camp/harvests of " + name] += thing->m_harvestChargesLeft;
	if (thing->Constructible)
		Count(figures, thing->Constructible->GetSaveDataObject());
	if (thing->m_homeComponent)
		figures["camp/asleep"] += int64_t(thing->Home()->Sleepers.size());
}

// ---- The camp ----

void CountCamp(Figures &figures) {
	for (const auto &[kind, things] : DrawnObject::DrawnObjectLists)
		for (Ref<DrawnObject> thing : things)
			if (thing)
				Count(figures, thing, *kind);
	// A thing that has just been made may not be in the lists yet. Initialised ones are skipped
	// here, so that none counts twice.
	for (Ref<DrawnObject> thing : DrawnObject::Newborns)
		if (thing && !thing->m_initialized && thing->Object()->IsActive()) {
			Def<MatchObjectDefinition> kind = thing->Definition;
			// Before it is initialised its definition may still be unset, so its name is tried. If
			// that names no kind, the thing isn't counted.
			if (!kind)
				kind = MatchObjectDefinition::TryGetDef(thing->Name());
			if (kind)
				Count(figures, thing, *kind);
		}
	for (Ref<Cell> cell : Board::Instance()->AllCells)
		if (Ref<Component_FilledWithDeath> death = cell ? cell->DeathComponent() : nullptr)
			figures["camp/dead land"] += death->DeadEnoughToSave();
	// A goal done three times and complete gives 4. CountStoredCamp adds up the same two values,
	// so the two must change together.
	for (Def<Goal> goal : Journey::Current()->Data->AllStarGoals())
		figures["camp/goal " + goal->LocalID] = goal->TimesDoneSoFar + goal->Complete();
}

void CountStoredCamp(Figures &figures) {
	if (auto camp = HwSaveLoad::LoadLevelData(PlaceOfPlay())) {
		for (const auto &record : camp->m_drawnObjectsData)
			Count(figures, *record);
		for (const SaveData_Cell &cell : camp->m_boardData->m_cellsData)
			figures["camp/dead land"] += cell.m_exists_deathComponent;
		for (const SaveData_Goal &goal : camp->m_goals)
			figures["camp/goal " + goal.m_localID] = goal.m_timesDoneSoFar + goal.m_completed;
	}
	// Elsewhere the dragons of the camp stay there.
	if (auto dragons = PlaceOfPlay() == Globals::k_homeLevelID ? HwSaveLoad::LoadMonsters() : nullptr)
		for (const auto &[guid, record] : dragons->OwnedMonsters)
			Count(figures, *record);
}

// ---- All else ----

void Count(Figures &figures, const SaveData_PlayerData &player) {
	figures["purse/gems"] = player.m_premium;
	figures["purse/coins"] = player.m_emblems;
	figures["purse/stone"] = player.m_stone;
	figures["purse/energy"] = player.m_energy;
	figures["purse/room for coins"] = player.m_cap_emblems;
	figures["purse/room for stone"] = player.m_cap_stone;
	if (player.m_shopSaveData) {
		const SaveData_Shop &shop = *player.m_shopSaveData;
		for (const std::string &id : shop.UnlocksActivatedByPlayer)
			figures["purse/unlocked " + id]++;
		for (const std::string &id : shop.HardCoinIDsPurchased)
			figures["purse/paid " + id]++;
		for (const std::string &id : shop.PurchasedProgressionDupes)
			figures["purse/doubled " + id]++;
		for (const auto &item : shop.ShopLimitedItems)
			figures["purse/bought " + item->m_prefabId] += item->m_totalPurchased;
		for (const auto &item : shop.SmartTimedShopEntries)
			figures["purse/bought from the merchant " + item->m_timedShopId] += item->m_timesPurchased;
	}
	if (player.m_permaCostIncs)
		for (const auto &[tag, dearer] : player.m_permaCostIncs->PermaIncrements)
			figures["purse/dearer " + tag] = dearer;
	// A chest whose unlocking starts moves from one key to another, so two figures change by one.
	// Empty slots are skipped.
	for (const SaveData_VictoryChest &chest : player.victoryChestsInventory)
		if (chest.m_chestPrefabName != VictoryChestVO::k_Empty)
			figures["purse/waiting " + chest.m_chestPrefabName + (chest.m_hasStartedUnlocking ? ", started" : "")]++;
	figures["purse/daily chests"] = player.totalDailyChestsReceived;
	if (player.m_dailyQuestData) {
		figures["purse/quests"] = player.m_dailyQuestData->numOfQuestsCompleted;
		if (player.m_dailyQuestData->hasActiveQuest)
			figures["purse/given for " + player.m_dailyQuestData->questId] =
				player.m_dailyQuestData->collectedItemCount;
	}
}

// Without those that lie on the camp's board already.
void CountWaiting(Figures &figures, size_t taken) {
	// With five waiting and two taken, entries 2, 3 and 4 count. This holds only as long as the
	// list is taken from its front, in order.
	if (auto waiting = HwSaveLoad::HasGameData(HwSaveLoad::BRING_HOME) ? HwSaveLoad::LoadBringHomeData() : nullptr)
		for (size_t i = taken; i < waiting->m_drawnObjectsData.size(); i++)
			Count(figures, *waiting->m_drawnObjectsData[i]);
}

void Count(Figures &figures, const std::vector<std::string> &eggs, const SaveData_ObjectDefState &kinds,
		   const SaveData_InnerMetrics &metrics) {
	for (const std::string &egg : eggs)
		figures["purse/banked " + egg]++;
	for (const std::string &name : kinds.m_justDiscoveredItems)
		figures["purse/unread " + name]++;
	figures["purse/purchases"] = metrics.NumPurchasesMade;
}

void CountGifts(Figures &figures) {
	auto count = [](const char *key) {
		return int64_t(engine::TryReadJson(HwServices::GetDB()->GetString(key, "[]")).size());
	};
	// Owed are the gifts that have arrived but aren't stored, and those in the popup queue. With 5
	// sent, 3 arrived, 2 stored and 1 queued, 3 - 2 + 1 = 2 are owed and 3 count as taken. A key
	// that isn't there reads as an empty list.
	int64_t owed = count(CRMServiceRedeemGiftImpl::ARRIVED) -
				   HwServices::GetDB()->GetInt(CRMServiceRedeemGiftImpl::STORED) + count(CRMRedeemPopupQueue::KEY);
	figures[GIFTS_TAKEN] = Notebook::Number(GIFTS_SENT) - owed;
}

// Also while it is being left, for it is stored then.
bool IsInCamp() {
	// The order matters, as Current() is used only once the place is known to be the camp. Until
	// the load is complete the board may not be whole, so the stored camp counts instead.
	return Game::GameState == GameStateID::InLevel && Journey::Place() == PlaceOfPlay() &&
		   Journey::Current()->LoadComplete;
}

} // namespace

std::string PlaceOfPlay() {
	const char *place = std::getenv("PLACE");
	return place ? place : Globals::k_homeLevelID;
}

Figures FiguresNow() {
	Figures figures;
	if (IsInCamp()) {
		CountCamp(figures);
		CountWaiting(figures, SaveLoad::RewardsTakenHome);
	} else {
		CountStoredCamp(figures);
		CountWaiting(figures, 0);
	}
	Count(figures, *SaveData_PlayerData::GetSaveDataObject());
	Count(figures, HwEggBankManager::GetEggNames(), *SaveData_ObjectDefState::GetSaveDataObject(),
		  InnerMetrics::Data());
	CountGifts(figures);
	// Adding 0, as for a thing on which nothing was paid, still makes an entry. Without this step
	// two maps could differ in entries that mean nothing.
	std::erase_if(figures, [](const auto &figure) { return figure.second == 0; });
	return figures;
}

Figures StoredFigures() {
	Figures figures;
	CountStoredCamp(figures);
	CountWaiting(figures, 0);
	if (auto player = HwSaveLoad::LoadPlayerData())
		Count(figures, *player);
	auto kinds = HwSaveLoad::LoadObjectStates();
	auto metrics = HwSaveLoad::LoadMetrics();
	// Eggs, discoveries and purchases count together or not at all. If either record can't be
	// loaded, the eggs are left out too.
	if (kinds && metrics)
		Count(figures, HwSyncUtils::TryDeserializeTexts(HwSyncManager::Instance->GetGameState(HwSaveLoad::EGG_BANK), 0),
			  *kinds, *metrics);
	CountGifts(figures);
	std::erase_if(figures, [](const auto &figure) { return figure.second == 0; });
	return figures;
}

} // namespace WholeGame
