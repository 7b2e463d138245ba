#pragma once

#include "engine/core/Ref.h"
#include "engine/core/Routine.h"
#include "engine/core/Vector.h"
#include "engine/time/DateTime.h"
#include "foundation/values/Ranges.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

class DrawnObject;
class ExcelRow;
class ExcelTextDatabase;
class LootTable;
class MatchObjectDefinition;
struct SaveData_DailyQuest;

// One row of the quests' sheet: something that the merchant may ask for.
struct DailyQuestData {
	explicit DailyQuestData(const ExcelRow &cells);

	std::string questId;
	// The numbers of levels won at which it is on offer, without the upper end.
	RangeI levelRange;
	int weight = 0;
	std::string requestedItemId;
	// How many of it he may ask for. Both ends are included.
	RangeI requestItemCount;
	std::string rewardLootID;
	engine::Def<LootTable> rewardLootTable;
	int rewardItemCount = 0;
	// From 0 to 1.
	float bonusChance = 0;
	std::string bonusLootID;
	engine::Def<LootTable> bonusLootTable;
	int bonusItemCount = 0;
};

// What the merchant asks for now, and what he pays.
struct DailyQuestActiveInfo {
	std::string questId;
	std::string questTextKey;
	std::string requestedItemId;
	int requestedItemCount = 0;
	int collectedItemCount = 0;
	std::string rewardedItemId;
	int rewardItemCount = 0;
	// In percent.
	float bonusChance = 0;
	std::string bonusItemId;
	int bonusItemCount = 0;
};

// All that the game keeps of the merchant's quests: the one under way, and what decides on the next.
struct DailyQuest {
	int numOfTimesPlayerEnteredCamp = 0;
	int numOfQuestsCompleted = 0;
	bool isEnabled = false;
	bool hasFeature = true;
	bool playerHasLookedAtQuest = false;
	// In UTC; 1970 is never.
	engine::DateTime lastRefreshTime = engine::DateTime::FromUnixSeconds(0);
	std::optional<DailyQuestActiveInfo> activeQuestInfo;
	std::string previousQuestId;
};

// The travelling merchant's request of the day. From the player's second entry on he moors at the camp, asks for some
// things of one kind, and pays with a rucksack. Each new quest also brings a new stock to his shop. It all counts on
// the device's clock, and changes only when the camp is entered.
class DailyQuestManager {
public:
	using Kind = engine::Def<MatchObjectDefinition>;

	static constexpr const char *DATA_FILE_NAME = "_Data_DailyQuests";
	static constexpr int DAILY_QUEST_CAMP_ENTRY_REQUIREMENT = 2;
	static constexpr engine::Vec3 k_MirtSpawnPoint{5.6f, 5.9f, 0};
	static const std::vector<std::string> QUEST_TEXT_KEYS;

	// It has no quests to choose from; the player's load replaces it.
	DailyQuestManager();
	explicit DailyQuestManager(const ExcelTextDatabase &sheet);
	DailyQuestManager(const ExcelTextDatabase &sheet, const SaveData_DailyQuest &data);
	SaveData_DailyQuest GetSaveDataObject() const;

	// With `forceSpawn` the camp has no ship, and one comes with a new quest, due or not.
	void OnEnterCamp(bool forceSpawn);
	// The ship was tapped: the quest's dialog opens.
	void OnTap();
	void OnQuestPopupOpen();
	// Sends as many of the things that are still missing to the ship as the camp has.
	void CollectAvailableItemsFromCamp();
	// Pays for a quest whose things have all arrived, and does nothing before.
	void CompleteQuest();

	bool IsEnabled() const { return quest.isEnabled; }
	bool CanEnable() const;
	void Enable() { quest.isEnabled = true; }
	bool HasQuest() const { return quest.activeQuestInfo.has_value(); }
	int GetNumOfHelp() const { return quest.numOfQuestsCompleted; }
	static engine::Ref<DrawnObject> GetShip();
	// None for a kind that the game no longer has.
	static Kind GetItemDefinition(const std::string &objId);

	bool ShouldRefresh() const;
	engine::DateTime GetNextRefreshTime() const;
	// Until the next refresh, and below 0 once that is due. With the clock set back it is the smallest span there is.
	engine::TimeSpan GetTimeRemaining() const;
	std::string GetTimeRemainingFormatted() const;

	bool ShouldShowNotLookedIndicator() const { return !quest.playerHasLookedAtQuest; }
	bool ShouldShowProgressIndicator() const { return quest.playerHasLookedAtQuest; }
	bool ShouldShowCollectItemsButton() const;
	bool ShouldShowCompleteQuestButton() const { return HasQuest() && IsCompleted(); }
	// A quest whose things have all arrived, and whose dialog can still be opened.
	bool IsRewardWaiting() const;

	// These two are none without a quest.
	Kind GetRequestedItemDefinition() const;
	Kind GetRewardItemDefinition() const;

	// The rest needs a quest, and throws without one.
	bool IsCompleted() const { return GetCollectedItemCount() >= GetRequestItemCount(); }
	int GetRequestItemCount() const { return Active().requestedItemCount; }
	int GetCollectedItemCount() const { return Active().collectedItemCount; }
	int GetRewardItemCount() const { return Active().rewardItemCount; }
	// Neither of these two counts what is on its way to the ship.
	int GetRemainingItemCount() const;
	int GetCountOfRequestedItemAvailableInCamp() const;
	// In whole percent.
	int GetBonusChance() const;
	// The text's name in the table of translations.
	std::string GetQuestText() const { return "Script/" + Active().questTextKey; }
	std::string GetRequestedItemName() const;
	std::string GetRewardItemName() const;
	int GetRequestedItemLevel() const;
	int GetRewardItemLevel() const;
	std::string GetRequestItemPrefab() const;
	std::string GetRewardItemPrefab() const;

	DailyQuest quest;
	std::vector<engine::Def<DailyQuestData>> allData;
	std::map<std::string, engine::Def<DailyQuestData>> dataById;

private:
	using Rows = std::vector<engine::Def<DailyQuestData>>;

	const DailyQuestActiveInfo &Active() const { return quest.activeQuestInfo.value(); }
	static void SpawnShip();
	// The clock starts anew in any case. Without any rows there is no quest then, and one whose reward waits stays.
	void ChooseNewQuest();
	Rows QuestsOnOffer() const;
	static engine::Def<DailyQuestData> GetRandomQuest(const Rows &pool);
	bool ThrowDiceForBonus() const;
	// False for a thing that is dead, or that somebody else has taken.
	static bool CanBeGiven(const DrawnObject &thing);
	void CollectItems(int count, engine::Ref<DrawnObject> ship, const std::vector<engine::Ref<DrawnObject>> &objs,
					  float delay);
	static engine::Routine FlyToShip(engine::Ref<DrawnObject> thing, engine::Ref<DrawnObject> ship, float delay);
	void OnItemArrived(engine::Ref<DrawnObject> thing, engine::Vec3 place);

	// The things that were given and have not arrived yet.
	std::vector<engine::Ref<DrawnObject>> m_underWay;
};
