#pragma once

#include "engine/core/Vector.h"
#include "foundation/assets/PrefabRef.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/FogGroupID.h"
#include "foundation/values/Ranges.h"
#include "level/ChallengeLevelData.h"
#include "level/EventTypeID.h"
#include "level/goals/GoalChainID.h"

#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class EnemyScenarioDefinition;
class ExcelRow;
class Goal;
class MatchObjectDefinition;
class WindLoot;
struct SaveData_HomeStats;
struct SaveData_LevelStats;
namespace engine {
class Template;
}

// One row of the table of levels: all that is fixed about a level or camp, and how the player has done there.
class LevelData {
public:
	using Goals = std::vector<engine::Def<Goal>>;
	using Kind = engine::Def<MatchObjectDefinition>;

	static constexpr const char *k_NUMBER_SIGN = "{#}";
	static constexpr float StartZoomMultiplierIf4x3 = 1.267f;

	// Tuning, from the sheet "_Data_Globals".
	static inline float k_goodTimeMultForDefaultBestTime = 0;
	static std::string k_levelProgressReward2;
	static std::string k_levelProgressReward3;
	static inline int k_baseWinsToReward1 = 0;
	static inline int k_baseWinsToReward2 = 0;
	static inline int k_baseWinsToReward3 = 0;
	static inline int k_winRequirementIncrement = 0;
	static inline std::optional<RangeI> k_countRangePerNormalFreeItem;
	static inline float k_chanceOfFreeEggChest = 0;
	static inline float k_chanceOfFreeEggVaultInsteadOfChest = 0;

	LevelData() = default;
	// Reads the level's row, and the player's statistics from their save.
	explicit LevelData(const ExcelRow &row);

	void LoadSaveFileData();
	void InitWithSaveFileData(const SaveData_LevelStats &data);
	void NoSaveFile_SetDefaults();
	std::shared_ptr<SaveData_LevelStats> GetSaveDataObject() const;
	void TryLoadHomeStats();
	// Links the level with those that it unlocks. All rows must be there.
	void PostLoadProcess();

	// ---- Goals ----

	void TryVerifyUniqueLocalID_AndAddToGoalIDMap(engine::Def<Goal> goal);
	void AddChainGoal(engine::Def<Goal> goal);
	// The goals of one chain, in their order. A level without that chain has none.
	Goals GoalChain(GoalChainID chain) const;
	Goals GoalChainA() const { return GoalChain(GoalChainID::A); }
	Goals GoalChainB() const { return GoalChain(GoalChainID::B); }
	Goals GoalChainC() const { return GoalChain(GoalChainID::C); }
	bool HasGoalChainA() const { return GoalChainCountA() > 0; }
	bool HasGoalChainB() const { return GoalChainCountB() > 0; }
	bool HasGoalChainC() const { return GoalChainCountC() > 0; }
	bool HasAnyGoalChains() const { return GoalChainTotalCount() > 0; }
	int GoalChainCountA() const { return int(GoalChainA().size()); }
	int GoalChainCountB() const { return int(GoalChainB().size()); }
	int GoalChainCountC() const { return int(GoalChainC().size()); }
	int GoalChainTotalCount() const { return GoalChainCountA() + GoalChainCountB() + GoalChainCountC(); }
	static int CountCompleteGoalsInList(const Goals &goals);
	int GoalsCompleteInChainA() const { return CountCompleteGoalsInList(GoalChainA()); }
	int GoalsCompleteInChainB() const { return CountCompleteGoalsInList(GoalChainB()); }
	int GoalsCompleteInChainC() const { return CountCompleteGoalsInList(GoalChainC()); }
	int GoalsCompleteInAllChains() const {
		return GoalsCompleteInChainA() + GoalsCompleteInChainB() + GoalsCompleteInChainC();
	}
	bool HasUncompletedGoals(GoalChainID chain) const;
	void PutNextChainGoalIntoStarSlot(const Goals &chain);
	void TryUpdateActiveGoalSetIfChainsExist();
	Goals AllStarGoals() const;

	// ---- Stars ----

	int MaxStars() const;
	int GetNumStarGoalsComplete() const;
	int GoalsCompleteTotal() const { return GetNumStarGoalsComplete(); }
	int GoalsCompleteInCurrentStarSet() const { return CountCompleteGoalsInList(ActiveStarGoals); }
	int ChallengeStars() const;
	int CombinedStarTotal() const;
	int DisplayStars() const;
	int TimesPlayed() const { return TimesWon + TimesLost; }
	bool EverCompleted() const { return TimesWon > 0; }

	// ---- Progress rewards ----

	bool HasProgressRewards() const { return !IsAHomeArea && !LevelProgressReward1.empty(); }
	int GetTotalWinsNeededForThisProgressReward() const;
	int GetWinsNeededForNextReward() const {
		return GetTotalWinsNeededForThisProgressReward() - TimesWonSinceLastReward;
	}
	int GetProgressToProgressReward() const { return TimesWonSinceLastReward; }
	float GetProgressPercentToProgressReward() const;
	// Rewards come in rounds of three. This is the place of the next one, from 1 to 3.
	int GetCurrentProgressRewardNumber() const { return NumProgressRewardsCollected % 3 + 1; }
	std::string GetProgressRewardPrefabName() const;
	std::string GetProgressRewardPrefab() const { return GetProgressRewardPrefabName(); }

	// ---- Names ----

	std::string LevelBanner() const;
	std::string NameOnMapOverride() const;
	const std::string &M_LocKey_OnMap() const {
		return m_locKey_nameOnMapOverride.empty() ? m_locKey_levelBanner : m_locKey_nameOnMapOverride;
	}
	std::string NameOnMap() const;
	std::string DoLevelNameAndBannerSubstitutions(std::string_view text) const;
	const std::string &LevelChainNumberString() const { return LevelChainNumber; }

	// ---- What it is ----

	bool IsEventLevel() const { return EventType != EventTypeID::NONE; }
	bool IsEventLevel_Type1_ResourceCollection() const { return EventType == EventTypeID::Type1_ResourceCollection; }
	bool IsEventLevel_Type2_ScorePuzzle() const { return EventType == EventTypeID::Type2_ScorePuzzle; }
	bool IsALevel() const { return !IsAHomeArea; }
	bool HasWinCondition() const { return !LevelCompletion_PrefabName.empty(); }
	bool HasEnemyScenario() const { return bool(EnemyScenario); }
	bool HasTimedChests() const { return !TimedChests_BasicSize.empty() && !TimedChests_BigSize.empty(); }
	bool HasFreeRewards() const { return bool(FreeRewardEgg); }
	bool HasPickAndChooseRewards() const { return FreeReward_Chance1 && FreeRewardEgg; }
	bool HasTomeTip() const { return !TomeTipID.empty(); }
	bool HasGrubbetTower() const { return !GrubbetTowerID.empty(); }
	bool HasStartCameraVars() const { return StartCameraVars.has_value(); }

	const std::string &GoalRewardPrefab() const { return _goalRewardPrefabRef.Name(); }
	Kind GetRandomEggRewardDef() const;
	engine::Ref<engine::Template> GetRandomEggReward() const;
	int GetMapLocationDeadLevel() const;
	void PlayLevelCompleteSound() const;

	// The stage of the challenge that is played next. None when all are won.
	const ChallengeLevelData *GetChallengeV2Data() const;
	bool IsValidChallengeIndex(int index) const;
	float GetChallengeTimeLimit(int index) const;
	Kind GetChallengeReward(int index) const;
	int GetChallengeRewardDupeCost(int index) const;

	// ---- From the sheet ----

	std::string LevelID;
	int MapVersion = 0;
	std::string LevelChainNumber;
	// So many objects of this kind win the level.
	std::string LevelCompletion_PrefabName;
	int LevelCompletion_PrefabAmount = 0;
	int MusicTrackIndex = 0;
	std::string m_locKey_levelBanner;
	std::string m_locKey_nameOnMapOverride;
	bool IsAHomeArea = false;
	bool IsChallenge = false;
	bool IsSecret = false;
	bool IsTest = false;
	bool Saves = true;
	bool StartsVisible = false;
	// The names of the level's own loot tables begin with it.
	std::string LevelLootPrefix;
	int EnergyCost = 0;
	std::string TomeTipID;
	bool ShowArrowOnTomeTip = false;
	std::string LevelStartTipID;
	std::vector<std::string> m_levelUnlockIDs;
	EventTypeID EventType = EventTypeID::NONE;
	std::string GrubbetTowerID;
	int LevelCompleteSoundIndex = 0;
	PrefabRef _goalRewardPrefabRef;
	std::vector<std::string> ShopTags;
	// How fast a good, a great and an epic win are, in seconds.
	float TimeTarget_Good = 0;
	float TimeTarget_Great = 0;
	float TimeTarget_Epic = 0;
	int ScoreTarget_Good = 0;
	int ScoreTarget_Great = 0;
	int ScoreTarget_Epic = 0;
	std::optional<std::array<ChallengeLevelData, 3>> ChallengeData;
	std::optional<ChallengeLevelData> ChallengeData_Version1;
	float ChallengeTimeLimitSecondsPurchase = 60;
	// Where the view starts, and with which zoom. A zoom of 0 for 4:3 screens is worked out from the other one.
	std::optional<engine::Vec3> StartCameraVars;
	float StartZoom4x3Override = 0;
	engine::Def<EnemyScenarioDefinition> EnemyScenario;
	std::shared_ptr<WindLoot> WindLootData;
	// The kinds of its victory chests, from the first tier to the third.
	std::vector<std::string> TimedChests_BasicSize;
	std::vector<std::string> TimedChests_BigSize;
	Kind FreeRewardEgg;
	Kind RareRewardEgg;
	Kind FreeCoin1;
	std::optional<RangeI> FreeCoin_CountRange;
	Kind FreeReward_Chance1;
	Kind FreeReward_Chance2;
	Kind PremiumReward;
	float PremiumRewardChance = 0;
	bool CreationLootDisabled = false;
	Kind EliteReward_Nest;
	Kind ExaltedReward_Nest;
	int MaxFreeLoot = 0;
	std::string LevelProgressReward1;

	// ---- The player's statistics ----

	int MaxStarsAchieved = 0;
	int HighScore = 0;
	int TimesWon = 0;
	int TimesLost = 0;
	// The seconds of the fastest win, or 0 before there is one.
	float BestTime = 0;
	int TimesWonSinceLastReward = 0;
	int NumProgressRewardsCollected = 0;
	// Exits from a game that wasn't finished. Each makes the next entry dearer.
	int TimesExitedWithoutEnd = 0;
	std::string RewardPrefabNameEarned;
	std::shared_ptr<SaveData_HomeStats> HomeStats;

	// ---- Goals and neighbours on the map ----

	// The goals that have a star in the HUD now.
	Goals ActiveStarGoals;
	// Only camps and event levels have chains.
	UberDictionary<GoalChainID, Goals> ChainGoals{"ChainGoals", "LevelData"};
	UberDictionary<std::string, engine::Def<Goal>> AllGoalsIDMap{"ChainGoalIDMap", "LevelData"};
	UberDictionary<FogGroupID, engine::Def<Goal>> FogGoals{"FogGoals", "LevelData"};
	std::vector<engine::Def<LevelData>> Children;
	std::vector<engine::Def<LevelData>> Parents;
};
