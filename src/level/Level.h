#pragma once

#include "engine/core/Ref.h"
#include "foundation/values/Ranges.h"
#include "foundation/values/Timer.h"
#include "framework/IAssetBundleService.h"
#include "level/LevelStateID.h"

#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

class Cell;
class DrawnObject;
class Goal;
class LevelData;
class LootTable;
class MapData;
class Monster;
struct SaveData_BringHome;
struct SaveData_DrawnObject;
struct SaveData_Goal;
struct SaveData_HomeStats;
struct SaveData_Level;
enum class FogGroupID;
template <class K, class V>
class UberDictionary;

// The level that is being played: an ordinary one, the camp, a live event or a challenge. It is built from its map and
// its save, runs through playing, winning and losing, and keeps points, time and what is saved of it.
class Level : public engine::Referable {
public:
	static constexpr float k_resetDelayAfterUnsummon = 2;
	static constexpr float k_defeat_pauseBeforeDefeatBanner = 6;
	static constexpr float k_defeat_pauseBeforeCameraFade = 5;
	static constexpr float k_defeat_cameraFade = 5;
	static constexpr float k_win_pauseBeforeHealDeadLand = 2;
	static constexpr float k_win_pauseBetweenHeals = 0.2f;
	static constexpr float k_win_unsummonDelay = 1;
	static constexpr float k_win_pauseBeforeLevelCompleteBanner = 2.5f;
	static constexpr float k_win_displayLevelBannerFor = 1.5f;
	static constexpr float k_win_delayBeforeEachStar = 0.6f;
	static constexpr float k_win_pointsPreSpeedBonusDelay = 0.2f;
	static constexpr float k_win_qualityStampDelay = 0.15f;
	static constexpr float k_win_newRecordStampDelay = 0.2f;
	static constexpr int k_winSpawn_minEmptyTilesToLeave = 5;
	static constexpr int k_soundSkipFrameCount = 20;

	static inline bool UnlockedAnyCamps = false;
	static inline std::optional<Timer> TimeUntilCanReplayDiscoverySound;
	// Tuning, from the sheet "_Data_Globals".
	static inline std::optional<RangeF> s_speedBonusPointsMutliplierRange;
	static inline float s_winDeadTileRestorePointsMult = 0;

	// ---- Without a level ----

	// Builds a level from its map and its save, and makes it the game's current one. None, with a report, when that
	// fails.
	static engine::Ref<Level> Load(const std::string &levelID);
	static bool Exists(const std::string &levelID);
	static bool IsHomeLevel(std::string_view levelID);
	static std::string GetLevelResourceName(std::string_view levelID);
	static std::vector<std::string> GetAdditiveMapResourceNames(std::string_view levelID);
	static bool NeedsMigrationForPremiumLand(const std::string &levelID);
	static bool DoesSaveFileHasPremiumLand(const std::string &levelID);
	static bool LevelSaveFileExists(const std::string &levelID);
	static std::shared_ptr<SaveData_Level> LoadSaveFileWithID(const std::string &levelID);
	// The version of the map that the level was saved with, or -1 without a save.
	static int GetSaveFileMapVersion_IfSaveExists(const std::string &levelID);
	static int GetMostCurrentMapVersionNumber(const std::string &levelID);
	static bool IsSaveFileMapVersionCurrent(const std::string &levelID);
	static void DeleteSaveFileAndBackup(const std::string &levelID);

	static engine::Ref<DrawnObject>
	CreateLevelLootOrb(const std::vector<std::shared_ptr<SaveData_DrawnObject>> &objects);
	static void DropLevelLootOrb(engine::Ref<DrawnObject> orb);

	// Everything that the level will show is in memory when the result comes: first what its map needs, then the rest.
	static void LoadAllRequiredAssetBundlesForLevel(const std::string &levelID, AssetBundleProgressEvent preProgress,
													AssetBundleProgressEvent progress, AssetBundlesLoadedEvent result);
	static void LoadPrerequisiteAssetBundlesForLevel(const std::string &levelID, AssetBundleProgressEvent progress,
													 AssetBundlesLoadedEvent result);
	static std::set<std::string> GetPrerequisiteAssetBundlesForLevel(const std::string &levelID);
	static std::set<std::string> GetRequiredAssetBundlesForLevel(const std::string &levelID);
	static std::set<std::string> GetRequiredAssetsForLevel(const std::string &levelID);

	// ---- Play ----

	void LoadComplete_StartPlaying();
	bool ShowLevelStartTipAndStartMusic();
	void TomeTipFinishedShowing();
	void StartMusic();
	// Plays one frame, in whatever state the level is.
	void Update();
	bool ShouldSimulateLevel() const;
	void SetState(LevelStateID state);
	void SetSpecialState(SpecialStateID state) { m_specialStateID = state; }
	void JustLoaded_ButRewardsComplete_ExitToWorld();
	// Goes on with a win that was saved before the player had chosen what to take home.
	void JustLoaded_ResumeWin();
	bool AllowGoalProgress() const;
	void UpdatePointsCount(int delta, bool bonus = false);
	void BringHomeMenuDone();
	void PuzzleChallengeLevelComplete_LockInLevelStats(bool won);

	LevelStateID State() const { return m_state; }
	LevelCompleteStateID CompletedState() const { return m_completedState; }
	LevelDefeatedStateID DefeatedState() const { return m_defeatedState; }
	const Timer &PlayerTime() const { return m_playerTime; }
	const Timer &SessionDuration() const { return m_sessionDuration; }
	const UberDictionary<FogGroupID, engine::Def<Goal>> &FogGoals() const;
	bool IsHomeLevel() const { return IsHomeLevel(ID); }
	bool ReloadIntoLevelAllowed() const { return !RewardsSavedToFile && !LevelComplete; }
	bool HasSaveFile() const { return LevelSaveFileExists(ID); }

	std::shared_ptr<SaveData_Level> GetSaveDataObject() const;
	// The statistics of a camp. None, after a report, for any other level.
	std::shared_ptr<SaveData_HomeStats> GetHomeStatsSaveDataObject();

	std::string ID;
	std::string m_filePath;
	engine::Def<LevelData> Data;
	// The score, which is never below 0.
	int Points = 0;
	bool LoadComplete = false;
	// Whether the things that the player takes home from this win are saved.
	bool RewardsSavedToFile = false;
	bool LevelComplete = false;
	// Whether this win's chest is in its slot already. The take-home menu puts it there when it opens.
	bool VictoryChestCollected = false;

	LevelStateID m_state = LevelStateID::NONE;
	LevelCompleteStateID m_completedState = LevelCompleteStateID::NONE;
	LevelDefeatedStateID m_defeatedState = LevelDefeatedStateID::NONE;

private:
	// What Load does, once the level is the game's current one.
	void Build(const std::string &levelID);
	void InitWithSaveFileData(const SaveData_Level &data);
	void LoadSaveFileIntoMemoryIfExists();
	void MigrateCampForPremiumLand(const MapData &map);
	void AdditivelyLoadLand(MapData &map);
	void TryInitLevelGoal(const SaveData_Goal &data);
	void BringHomeItems_CheckForAndDrop();
	void BringHomeItems_Drop(const SaveData_BringHome &data);

	void AutoSaveTick();
	bool ShouldAutoSave() const;
	void AutoSave();
	void UniversalUpdates();
	void Update_Playing();
	void Update_Complete();
	void Update_Defeat();
	void Update_Resetting();
	bool Update_Instant_UnSummonAll();

	void Defeat_ReturnToWorldMap();
	void LockInEnd();
	// Dragons that the player brought along.
	static std::vector<engine::Ref<Monster>> GuestsFromHome();
	static void FadeMusicOut(float seconds);

	// The steps of a win
	void Win_Enter();
	void Win_HideOtherInterface();
	void SetValidDecayedObjects();
	void Win_PauseBeforeHealDeadLand();
	void Win_HealDeadLand();
	void Win_BringDeadThingsToLife();
	void SetToSpawnLifeOnEmptyTilesState();
	void Win_CreateLifeOnEmptyTiles();
	void SetToUnsummonDelayState();
	void Win_UnSummon();
	void Win_LevelWinBanner();
	void Win_PauseBeforeLevelStatsScreen();
	void Win_StarTally();
	void Win_ShowScoreUIChunk();
	void Win_PointsTally();
	void Win_TickScoreUp();
	void Win_CheckForHighScore();
	void Win_Continue();
	void Win_ReturnToWorldMap();
	void LevelComplete_LockInLevelStats();
	void LevelComplete_LockInAnyProgressRewards();

	StarTallyStateID m_starTallyState = StarTallyStateID::NONE;
	PointsTallyStateID m_pointsTallyState = PointsTallyStateID::NONE;
	ResettingStateID m_resettingState = ResettingStateID::NONE;
	SpecialStateID m_specialStateID = SpecialStateID::NONE;
	Timer m_stateDelay{1.0f};
	// These two count up.
	Timer m_playerTime{0.0f};
	Timer m_sessionDuration{0.0f};
	bool m_startedMusic = false;
	float autoSaveElapsed = 0;

	Timer m_uiTickUpTime{0.5f};
	WinStampTierID m_scoreStamp = WinStampTierID::NONE;
	std::vector<engine::Ref<Cell>> m_deadCells;
	std::vector<engine::Ref<DrawnObject>> m_decayedObjects;
	std::vector<engine::Ref<Monster>> m_monstersToUnSummon;
	engine::Def<LootTable> m_winSpawnTable;
	int m_winSpawnLifeOnEmptyTilesUntilThisManyRemain = 0;
	int m_drawsWithoutNewLife = 0;
	int soundSkipper = k_soundSkipFrameCount;
};
