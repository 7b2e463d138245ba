#pragma once

#include "ads_crm/ads/HwPlayer.h"
#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/resources/Resources.h"
#include "foundation/ids/GameStateID.h"

#include <memory>
#include <string>
#include <vector>

class CRMRedeemPopupQueue;
class DailyQuestManager;
class HwCloudSaveManager;
class HwNotifications;
class HwUserModel;
class Level;
struct AssetBundleProgressEventData;
struct HwFriendCamp;
struct RemoteAppSettings;
namespace engine {
class Camera;
class Template;
} // namespace engine

// The one app object. It outlives every scene, knows what the player is doing, and is where every feature asks for the
// place that the player is in. It starts the services, loads the data, drives each frame, and moves between scenes.
class Game : public engine::Component {
public:
	// What a merge gives besides its result, and how a chain of merges raises it.
	static constexpr float k_chanceForBonusPointsOnMatch = 0.05f;
	static constexpr float k_chanceIncreasePerChainDepth = 0.25f;
	static constexpr float k_additionalMultiplierPerChainDepthForCreationPoints = 0.8f;
	// After how many unlocked levels the player is asked for a rating, and for the right to notify.
	static constexpr int k_numLevelUnlocksBeforeRatingPrompt = 24;
	static constexpr int k_numLevelUnlocksBeforeNotificationsPrompt_1 = 25;
	static constexpr int k_numLevelUnlocksBeforeNotificationsPrompt_2 = 40;
	// The preference that tells that the quality has been reset once.
	static constexpr const char *PREF_FLAG_RESET = "PerformanceResetDone";

	static inline engine::Ref<Game> Instance;
	static inline GameStateID GameState = GameStateID::GameLoad;
	static inline bool IsChangingScenes = false;
	static inline bool IsShuttingDown = false;
	static inline bool PausedByPlayer = false;

	// What the player has chosen
	static inline bool TutorialOn = true;
	static inline bool NoPurchaseModeOn = false;
	static inline bool TapConfirmSettingOn = false;
	static inline bool CampAutonomyOn = true;
	static inline bool CampMergeRequiresOverlapToInitiate = false;
	static inline bool CampAllowChainReactions = true;
	static inline bool PreferDragonMerge5 = false;
	static inline bool IsOnLowQuality = false;
	// Tells whether the popup about the live event has shown in this scene.
	static inline bool TriggeredEventEntryPopup = false;

	// Where the player is. Away levels are all that are no home: ordinary ones, live events and challenges.
	static bool InAHomeArea();
	static bool InAwayLevel();
	static bool InLevelOrHome();
	static bool InHomeCampArea();
	static bool InAnEventArea();
	static bool InAnEventArea_Type1_ResourceCollection();
	static bool InAnEventArea_Type2_ScorePuzzle();
	static bool InAChallengeArea();
	static bool InWorld() { return GameState == GameStateID::WorldMap; }
	static bool IsLoaded() { return Instance && Instance->m_gameDataLoaded; }
	// Whatever simulates asks this in each frame.
	static bool IsSimulationPaused();
	static bool CanMakePurchase();

	bool ScrollLockActive() const;
	void SetScrollLockActive(bool active) { ScrollLock_SavedState = active; }

	// Sets the level that is being played, or none outside of levels.
	void SetLevel(std::shared_ptr<Level> level);
	void SetScene(SceneID scene);
	// Ends the level, unless it has ended already.
	void LevelCompleted();
	void Defeated();

	// Saving
	void SaveCurrentSceneAndPlayerData(bool syncRemote = false);
	void TrySaveLevel_OrResetCompletedLevel();
	void DeleteCurrentLevelNow();

	// Going somewhere else. What is left behind is saved first.
	void LoadLevel(const std::string &levelID);
	void Request_LoadWorldMap();
	void Request_LoadWorldMap(bool saveState);
	void Request_LoadHome(bool fallbackToWorld);
	bool IsCampUnlocked() const { return !m_mostRecentHomeID.empty(); }
	void LoadFriendCamp(std::shared_ptr<HwUserModel> user, std::shared_ptr<HwFriendCamp> campData);
	void ReloadFromSave();
	void PreSceneChange(bool saveState);
	void FlushAndLoadScene(SceneID sceneId, const std::string &loadText);
	void LoadCorvaScene(SceneID scene, const std::string &loadText);
	engine::Routine LoadScene(std::string sceneName, engine::Callback<> onLoad);
	void LoadLevelBlocking(const std::string &levelId, engine::Callback<bool> callback);
	void LoadLevelNonBlocking(const std::string &levelId, engine::Callback<bool> callback);
	void ShowScreenTransition(const std::string &text);
	void HideScreenTransition();
	void SetScreenTransitionProgress(float progress, const std::string &text);
	void SceneExitCleanup();
	void SceneChangeCleanup();
	void OnUpdatePressed();

	// The end of a run that can't go on
	void ShowFatalFailurePopup();
	void OnSyncError(const std::string &errorCode, const std::string &errorMessage);
	// Leaves the scene for an empty one. Nothing is saved from there.
	void EndPlay();

	// The back key, leaving, and what the player is asked now and then
	static bool AndroidBackButtonOrESCPressed();
	void Quit();
	void AndroidQuitConfirmed();
	void TryAskForNotificationPermission();
	bool TryShowRatingDialog();
	void ShowPreRateDialog();
	void Event_ContactUsTapped();
	void Event_EmailNegativeFeedbackRequested();

	// What the makers have set at the game backend. Nothing asks for it in this edition.
	void updateRemoteApplicationSettings();
	void onUpdateRemoteApplicationSettingsSuccess(const RemoteAppSettings &settings);

	// Runs one load script, and gives true when all have run. `waitOneFrame` asks for a frame before the next.
	bool InitializeNextScript(int &scriptCount, bool &waitOneFrame);
	void LoadGameState(engine::Callback<bool> callback);

	static void Describe(engine::Description<Game> &d);

	engine::Ref<Level> CurrentLevel;
	SceneID m_currentScene = SceneID::GAME_LOADER;
	SceneID m_previousScene = SceneID::APP_LOADER;
	std::string m_nextLevelID;
	std::string m_mostRecentHomeID;
	std::string m_mostRecentLevelID;
	std::string GamePreviouslyExitedOnLevelID;
	std::string m_levelIDJustCompletedForFirstTime;
	std::string m_levelJustWon;
	// Whether the current level's save is deleted when the player leaves it.
	bool DeleteCurrentLevel = false;
	bool m_gameDataLoaded = false;
	bool didFirstSceneLoad = false;

	bool NotificationPermissionPromptShown_1 = false;
	bool NotificationPermissionPromptShown_2 = false;
	bool ShowingObjectInfoBar = true;
	bool ScrollLock_SavedState = true;
	bool hasShownUpdateMessage = false;
	// Whether the game asks the service for gifts after each load of a level.
	bool CheckCRMRedeem = true;

	HwPlayer player;
	std::shared_ptr<HwCloudSaveManager> CloudSaveManager;
	std::shared_ptr<HwNotifications> Notifications;
	std::shared_ptr<DailyQuestManager> DailyQuestManager_;
	std::shared_ptr<CRMRedeemPopupQueue> CRMRedeemPopupQueue_;

	engine::Ref<engine::SceneObject> fatalFailurePopup;
	engine::Ref<engine::Camera> UIVFX_Camera;
	// These objects stay switched off until the data is loaded.
	std::vector<engine::Ref<engine::SceneObject>> _enableAfterLoading;
	// Set on the loading screen. A game that stands beside a lone board has no services.
	bool startsServices = false;

private:
	struct Script;
	struct Scripts;

	void Awake() override;
	void Update() override;
	void LateUpdate() override;
	void OnApplicationPause(bool paused) override;
	void OnApplicationQuit() override;

	void initializeVeskServices();
	bool postHwServicesInitAwake();
	void OnCloudManagerReady();
	void ShutdownTasks();

	engine::Routine LoadGameData();
	engine::Routine WaitForAssetMapToLoad();
	engine::Routine WaitForAssetBundlesToLoad();
	void LoadSavedGameState();
	void FinishSavedGameState(bool isLoaded, const char *failure);
	void Update_FinishLevelLoad();
	void Update_FinishLoadingWorldMap();
	void Update_FinishLoadingFriendCamp();
	void OnSceneLoaded(const std::string &name, int index);
	void TryShowNewVersion();
	void LoadBundlesOfNextLevel();
	void LockGoals(bool lock);
	void LeaveFailedLevel();
	void ArriveInCamp();
	void TellFriendsAboutCamp();
	void Update_AndroidBackButtonPress();

	std::shared_ptr<Level> m_level;
	bool m_gameDataStartedLoading = false;
	bool waitForCoreBootCompleted = false;
	engine::Resources::Request<engine::Template> _audioRequest;
	bool _didStartGameDataLoad = false;
	bool _didFinishGameDataLoad = false;
	bool _didFailGameDataLoad = false;
	// A scene change waits until everything is saved and loaded.
	bool _isWaitingForFlushToLoadScene = false;
	bool _didReceiveFlushToLoadLevel = false;
	std::string _waitingForFlushLoadingText;
	SceneID _loadSceneIdAfterFlush = SceneID::APP_LOADER;
	bool _isLoadingLevel = false;
	// Counts the requests, so that an answer to an earlier one is known.
	uint32_t m_sceneRequest = 0;
	// Whether the scene being left has been saved for good, so that nothing may be saved over it.
	bool m_hasLeftScene = false;
	bool m_hasLockedGoals = false;
};
