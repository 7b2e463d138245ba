// How the ship comes to the camp, and how its quest is chosen.

#include "board/kinds/LootTable.h"
#include "board/object/DrawnObject.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "engine/core/SceneObject.h"
#include "engine/random/RandomStream.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/values/HwDate.h"
#include "level/LevelDataManager.h"
#include "liveops/quest/Component_DailyQuest_Ship.h"
#include "liveops/quest/DailyQuestManager.h"
#include "play_events/HwAnalyticsHelper.h"

#include <algorithm>

using engine::Def;
using engine::Ref;

namespace {

// The upper end of the range is left out, so 10 names give an index from 0 to 9.
std::string AnyOf(const std::vector<std::string> &names) {
	return names.empty() ? "" : names.at(size_t(engine::SecondRandom().Range(0, int(names.size()))));
}

} // namespace

const std::vector<std::string> DailyQuestManager::QUEST_TEXT_KEYS = {
	"Daily_Quest_Giver_Intro_01", "Daily_Quest_Giver_Intro_02", "Daily_Quest_Giver_Intro_03",
	"Daily_Quest_Giver_Intro_04", "Daily_Quest_Giver_Intro_05", "Daily_Quest_Giver_Intro_06",
	"Daily_Quest_Giver_Intro_07", "Daily_Quest_Giver_Intro_08", "Daily_Quest_Giver_Intro_09",
	"Daily_Quest_Giver_Intro_10"};

void DailyQuestManager::OnEnterCamp(bool forceSpawn) {
	namespace Shop = Component_Lumo_TimedShopMenu;
	quest.numOfTimesPlayerEnteredCamp++;
	// A flight begun before this entry no longer finds its thing in the list when it ends, and so
	// doesn't count it towards the quest.
	m_underWay.clear();
	if (IsEnabled() && !forceSpawn) {
		// The stock changes together with the quest. Until a refresh is due, the shop gets its
		// saved items back.
		if (!ShouldRefresh())
			return Shop::LoadItemsForSmartTimedShopFromSave();
		ChooseNewQuest();
		return Shop::GenerateItemsForSmartTimedShop();
	}
	// A forced ship has to pass this too, even if the quests were enabled long ago.
	if (!CanEnable())
		return;
	Enable();
	SpawnShip();
	ChooseNewQuest();
	Shop::GenerateItemsForSmartTimedShop();
	if (HasQuest())
		HwAnalyticsHelper::SendDailyQuestEvent(Active().questId, "visible");
}

void DailyQuestManager::SpawnShip() {
	Ref<DrawnObject> ship = DrawnObject::Create(PrefabDB::kPrefabName_DailyQuest_Ship);
	if (!ship)
		return;
	ship->SetRootPosition(k_MirtSpawnPoint);
	if (Ref<Component_DailyQuest_Ship> view = ship->Get<Component_DailyQuest_Ship>())
		view->SpawnAnimation();
}

void DailyQuestManager::ChooseNewQuest() {
	// The time is set before the early returns, so a waiting reward or an empty sheet also starts
	// a new period.
	quest.lastRefreshTime = HwDate::UtcNow();
	if (IsRewardWaiting())
		return;
	if (HasQuest()) {
		HwAnalyticsHelper::SendDailyQuestEvent(Active().questId, "time_out");
		// The ID must be copied before the reset, and QuestsOnOffer reads it further down to avoid
		// a repeat.
		quest.previousQuestId = Active().questId;
		quest.activeQuestInfo.reset();
	}
	quest.playerHasLookedAtQuest = false;
	if (allData.empty())
		return;
	// There is at least one row here, so the draw has something to return. Its values are copied
	// into the quest, with the chance turned into percent: 0.25 becomes 25.
	Def<DailyQuestData> row = GetRandomQuest(QuestsOnOffer());
	// Every kind of a reward's table is as likely as the others, whatever its chance there.
	quest.activeQuestInfo = {.questId = row->questId,
							 .questTextKey = AnyOf(QUEST_TEXT_KEYS),
							 .requestedItemId = row->requestedItemId,
							 .requestedItemCount = row->requestItemCount.Random(),
							 .rewardedItemId = AnyOf(row->rewardLootTable->GetAllLoots()),
							 .rewardItemCount = row->rewardItemCount,
							 .bonusChance = row->bonusChance * 100,
							 .bonusItemId = AnyOf(row->bonusLootTable->GetAllLoots()),
							 .bonusItemCount = row->bonusItemCount};
}

// The same quest comes twice in a row only when there is no other.
DailyQuestManager::Rows DailyQuestManager::QuestsOnOffer() const {
	int levelsWon = LevelDataManager::GetNumLevelsWon();
	Rows pool = allData;
	std::erase_if(pool, [&](Def<DailyQuestData> row) { return !row->levelRange.Contains(levelsWon); });
	// IDs are unique in `allData`, so this removes one row at most and can't empty a pool of two
	// or more.
	if (pool.size() > 1 && !quest.previousQuestId.empty())
		std::erase_if(pool, [&](Def<DailyQuestData> row) { return row->questId == quest.previousQuestId; });
	// When no range fits the player's level, the first row of the sheet steps in, even if it was
	// the previous quest. `allData` must not be empty here, which ChooseNewQuest has checked.
	return pool.empty() ? Rows{allData.front()} : pool;
}

Def<DailyQuestData> DailyQuestManager::GetRandomQuest(const Rows &pool) {
	int total = 0;
	for (Def<DailyQuestData> row : pool)
		total += row->weight;
	// Each row owns as many rolls as its weight. With weights 3, 1 and 6 the roll is 0 to 9: a 4
	// falls to 1, then to 0, then below 0 at the third row. A row of weight 0 leaves the roll as
	// it was and isn't picked here.
	int roll = engine::SecondRandom().Range(0, total);
	for (Def<DailyQuestData> row : pool) {
		roll -= row->weight;
		if (roll < 0)
			return row;
	}
	return pool.front();
}
