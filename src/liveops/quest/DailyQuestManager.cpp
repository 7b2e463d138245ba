/*
 * Builds the merchant's quest state from the sheet and the save, writes it back into a save
 * record, and answers what others ask about it. The constructors build on one another: the feature
 * switch comes first, then the rows that can pay, then the saved state. Most answers are worked
 * out from `quest` at each call. The counts of things also look at the camp's live object lists
 * and at `m_underWay`, and the times are measured from the last refresh.
 */
#include "liveops/quest/DailyQuestManager.h"

#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/MakeDef.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/sheets/ExcelTextDatabase.h"
#include "foundation/values/HwDate.h"
#include "framework/BrightmarrowAppConfig.h"
#include "liveops/event/HwEventDefinition.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/records/SaveData_Retention.h"

#include <algorithm>
#include <cmath>

using engine::Ref;
using engine::TimeSpan;
using Kind = DailyQuestManager::Kind;

namespace {

// An empty table has to be refused by itself, because all_of is true for no kinds at all. A single
// unknown kind refuses the whole table. ChooseNewQuest relies on this when it uses both tables of
// a row unchecked.
bool YieldsKinds(engine::Def<LootTable> table) {
	std::vector<std::string> kinds;
	if (table)
		table->AddPossibleKinds(kinds);
	return !kinds.empty() && std::ranges::all_of(kinds, [](const std::string &kind) {
		return bool(DailyQuestManager::GetItemDefinition(kind));
	});
}

TimeSpan RefreshPeriod() {
	return TimeSpan::FromHours(BrightmarrowAppConfig::MIRT_REFRESH_TIME());
}

// The result refers to the live list and not to a copy, so it can change as things come and go. A
// kind without a list gets the shared empty one, and callers need no check for null.
const DrawnObject::DrawnObjects &ObjectsOf(Kind kind) {
	static const DrawnObject::DrawnObjects s_none;
	const DrawnObject::DrawnObjects *objects = kind ? DrawnObject::DrawnObjectLists.TryGetValue(kind) : nullptr;
	return objects ? *objects : s_none;
}

} // namespace

// ---- The sheet and the save ----

DailyQuestData::DailyQuestData(const ExcelRow &cells)
	: questId(cells["Quest ID"].String()), levelRange(cells["Level Range"].RangeI().value_or(RangeI())),
	  weight(cells["Weight"].Int32()), requestedItemId(cells["Requested Item ID"].String()),
	  requestItemCount(cells["Requested Amount Range"].RangeI().value_or(RangeI())),
	  rewardLootID(cells["Reward 1 ID"].String()), rewardLootTable(Globals::TryGetLoot(rewardLootID)),
	  rewardItemCount(cells["Reward 1 Amount"].Int32()), bonusChance(cells["Bonus Chance"].Float()),
	  bonusLootID(cells["Bonus Reward ID"].String()), bonusLootTable(Globals::TryGetLoot(bonusLootID)),
	  bonusItemCount(cells["Bonus Reward Amount"].Int32()) {}

DailyQuestManager::DailyQuestManager() {
	quest.hasFeature = BrightmarrowAppConfig::DAILY_QUEST_ENABLED();
}

DailyQuestManager::DailyQuestManager(const ExcelTextDatabase &sheet) : DailyQuestManager() {
	for (const ExcelRow &cells : sheet.Rows) {
		engine::Def<DailyQuestData> row = MakeDef<DailyQuestData>(cells);
		// Of two rows with the same ID the first one stays, as emplace doesn't overwrite. Both
		// containers therefore hold the same rows, and `allData` keeps them in the order of the
		// sheet.
		if (!YieldsKinds(row->rewardLootTable) || !YieldsKinds(row->bonusLootTable))
			Globals::ReportError("The daily quest " + row->questId + " lacks a loot table, and is left out.");
		else if (!dataById.emplace(row->questId, row).second)
			Globals::ReportError("The daily quest " + row->questId + " stands twice in its sheet.");
		else
			allData.push_back(row);
	}
}

DailyQuestManager::DailyQuestManager(const ExcelTextDatabase &sheet, const SaveData_DailyQuest &data)
	: DailyQuestManager(sheet) {
	// This overrides the app's config, which the default constructor has read: a player with saved
	// quest data keeps the feature. The saved `hasFeature` isn't read here.
	quest.hasFeature = true;
	quest.numOfTimesPlayerEnteredCamp = data.numOfTimesPlayerEnteredCamp;
	quest.numOfQuestsCompleted = data.numOfQuestsCompleted;
	quest.isEnabled = data.isEnabled;
	quest.playerHasLookedAtQuest = data.playerHasLookedAtQuest;
	quest.previousQuestId = data.previousQuestId;
	quest.lastRefreshTime = HwDate::Mend(HwDate::FromSavedFileTime(data.lastRefreshTime));
	// The quest is restored from its own saved values and not looked up in `dataById`, so it
	// outlives a change to its row. The values are matched by position and must follow the order
	// of the fields in DailyQuestActiveInfo.
	if (data.hasActiveQuest)
		quest.activeQuestInfo = {data.questId,
								 data.questTextKey,
								 data.requestedItemId,
								 data.requestedItemCount,
								 data.collectedItemCount,
								 data.rewardedItemId,
								 data.rewardItemCount,
								 data.bonusChance,
								 data.bonusItemId,
								 data.bonusItemCount};
}

SaveData_DailyQuest DailyQuestManager::GetSaveDataObject() const {
	SaveData_DailyQuest data;
	data.numOfTimesPlayerEnteredCamp = quest.numOfTimesPlayerEnteredCamp;
	data.numOfQuestsCompleted = quest.numOfQuestsCompleted;
	data.isEnabled = quest.isEnabled;
	data.hasFeature = quest.hasFeature;
	data.playerHasLookedAtQuest = quest.playerHasLookedAtQuest;
	data.lastRefreshTime = quest.lastRefreshTime.FileTime();
	data.previousQuestId = quest.previousQuestId;
	data.hasActiveQuest = HasQuest();
	if (!HasQuest())
		return data;
	const DailyQuestActiveInfo &active = *quest.activeQuestInfo;
	data.questId = active.questId;
	data.questTextKey = active.questTextKey;
	data.requestedItemId = active.requestedItemId;
	data.requestedItemCount = active.requestedItemCount;
	// Only things that have arrived are counted. Those still on their way are missing again after
	// a load.
	data.collectedItemCount = active.collectedItemCount;
	data.rewardedItemId = active.rewardedItemId;
	data.rewardItemCount = active.rewardItemCount;
	data.bonusChance = active.bonusChance;
	data.bonusItemId = active.bonusItemId;
	data.bonusItemCount = active.bonusItemCount;
	return data;
}

// ---- The clock ----

bool DailyQuestManager::CanEnable() const {
	// OnEnterCamp raises the counter before it asks, so the second entry already meets a
	// requirement of 2.
	return quest.numOfTimesPlayerEnteredCamp >= DAILY_QUEST_CAMP_ENTRY_REQUIREMENT && quest.hasFeature;
}

// A default DailyQuest supplies the mark for never, which is due whatever the clock says.
// Otherwise more than the whole period must have passed. A clock set back gives a negative span,
// and so no refresh.
bool DailyQuestManager::ShouldRefresh() const {
	return quest.lastRefreshTime == DailyQuest().lastRefreshTime ||
		   HwDate::UtcNow() - quest.lastRefreshTime > RefreshPeriod();
}

engine::DateTime DailyQuestManager::GetNextRefreshTime() const {
	return quest.lastRefreshTime + RefreshPeriod();
}

TimeSpan DailyQuestManager::GetTimeRemaining() const {
	TimeSpan passed = HwDate::UtcNow() - quest.lastRefreshTime;
	// With a period of 24 hours, 5 hours passed leave 19, and 25 leave -1. Without the first case,
	// a clock set back by 2 hours would promise 26.
	return passed <= TimeSpan() ? TimeSpan(INT64_MIN) : RefreshPeriod() - passed;
}

std::string DailyQuestManager::GetTimeRemainingFormatted() const {
	return HwEventDefinition::FormatTimeSpan(GetTimeRemaining());
}

// ---- What is asked for and paid ----

Kind DailyQuestManager::GetItemDefinition(const std::string &objId) {
	const Kind *kind = MatchObjectDefinition::Definitions.TryGetValue(objId);
	return kind ? *kind : nullptr;
}

Kind DailyQuestManager::GetRequestedItemDefinition() const {
	return HasQuest() ? GetItemDefinition(Active().requestedItemId) : nullptr;
}

Kind DailyQuestManager::GetRewardItemDefinition() const {
	return HasQuest() ? GetItemDefinition(Active().rewardedItemId) : nullptr;
}

// This and the five getters below use the definition unchecked, so the kind must still exist as
// well as the quest.
std::string DailyQuestManager::GetRequestedItemName() const {
	return GetRequestedItemDefinition()->Name();
}

std::string DailyQuestManager::GetRewardItemName() const {
	return GetRewardItemDefinition()->Name();
}

int DailyQuestManager::GetRequestedItemLevel() const {
	return GetRequestedItemDefinition()->VisibleLevel;
}

int DailyQuestManager::GetRewardItemLevel() const {
	return GetRewardItemDefinition()->VisibleLevel;
}

std::string DailyQuestManager::GetRequestItemPrefab() const {
	return GetRequestedItemDefinition()->PrefabName;
}

std::string DailyQuestManager::GetRewardItemPrefab() const {
	return GetRewardItemDefinition()->PrefabName;
}

// A half goes to the even number.
int DailyQuestManager::GetBonusChance() const {
	// 12.5 becomes 12, and 13.5 becomes 14. The dice for the bonus use the unrounded chance.
	return int(std::lrint(Active().bonusChance));
}

void DailyQuestManager::OnQuestPopupOpen() {
	// Both indicators hang on this one flag, so setting it swaps them. ChooseNewQuest clears it
	// again.
	quest.playerHasLookedAtQuest = true;
	HwAnalyticsHelper::SendDailyQuestEvent(Active().questId, "click");
}

// ---- What the camp has ----

Ref<DrawnObject> DailyQuestManager::GetShip() {
	const DrawnObject::DrawnObjects &ships = ObjectsOf(GetItemDefinition(PrefabDB::kPrefabName_DailyQuest_Ship));
	return ships.empty() ? nullptr : ships.front();
}

// CollectItems sets a given thing to ReservedByEnemy, which isn't among these states. That keeps
// it from being counted or given a second time.
bool DailyQuestManager::CanBeGiven(const DrawnObject &thing) {
	switch (thing.State()) {
	case MatchStateID::Idle:
	case MatchStateID::SwoopingToCell:
	case MatchStateID::SwoopingToOffGridLocation:
	case MatchStateID::PostSwoopStillSelected:
		return !thing.Dead();
	default:
		return false;
	}
}

int DailyQuestManager::GetRemainingItemCount() const {
	// A thing that dies on its way stops counting and is missing again. With 5 asked for, 2
	// arrived and 1 flying, 2 remain; if the flying one dies, 3 do.
	auto isComing = [](const Ref<DrawnObject> &thing) { return thing && !thing->IsDying(); };
	return GetRequestItemCount() - GetCollectedItemCount() - int(std::ranges::count_if(m_underWay, isComing));
}

// The widget asks in every frame, so the count ends once it has enough.
int DailyQuestManager::GetCountOfRequestedItemAvailableInCamp() const {
	int missing = GetRemainingItemCount();
	int count = 0;
	for (const Ref<DrawnObject> &thing : ObjectsOf(GetRequestedItemDefinition())) {
		// The test comes before each thing, so the result can't exceed what is missing: with 2
		// missing and 7 in the camp it is 2. With nothing missing it is 0.
		if (count >= missing)
			break;
		count += thing && CanBeGiven(*thing);
	}
	return count;
}

bool DailyQuestManager::ShouldShowCollectItemsButton() const {
	// HasQuest must come first, since the other two throw without a quest.
	return HasQuest() && !IsCompleted() && GetCountOfRequestedItemAvailableInCamp() > 0;
}

bool DailyQuestManager::IsRewardWaiting() const {
	// The two kinds are checked because ChooseNewQuest keeps a quest for as long as this is true.
	// A finished quest whose kinds are gone would otherwise block every later one.
	return ShouldShowCompleteQuestButton() && GetRequestedItemDefinition() && GetRewardItemDefinition();
}
