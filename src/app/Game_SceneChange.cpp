// The game moves between its scenes. What is left behind is saved first; then it waits until everything is stored and
// the next place's content is in memory.

#include "app/Game.h"
#include "app/GameLoader.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Scenes.h"
#include "engine/graphics/Sprite.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventRewardPopupDefinition.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/LevelUtils.h"
#include "social/HwFriendUtils.h"
#include "social/HwUserModel.h"
#include "social/visit/HwCamp.h"
#include "sync/HwSyncManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMapManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <nlohmann/json.hpp>

using engine::CrashReporter::Log;

namespace {

// With the sync store switched off this is false, so a game that keeps its records in plain files
// can still load levels. Switched on, a missing instance counts the same as a lost connection.
bool IsDisconnected() {
	return HwSyncManager::IsEnabled && !(HwSyncManager::Instance && HwSyncManager::Instance->IsConnected());
}

// How many there are of each kind, as JSON.
std::string CountObjects() {
	nlohmann::json counts = nlohmann::json::object();
	for (auto &[kind, objects] : DrawnObject::DrawnObjectLists) {
		// A list may still hold references to objects that are gone, so its size alone would count
		// too many. Kinds with none living are left out of the JSON.
		auto living = std::ranges::count_if(objects, [](const auto &object) { return bool(object); });
		if (living > 0)
			counts[kind->PrefabName] = living;
	}
	return counts.dump();
}

} // namespace

// ---- Requests ----

void Game::LoadLevel(const std::string &levelID) {
	if (IsDisconnected()) {
		Globals::ReportError("Refusing to load level: HwSyncManager is disconnected!");
		Request_LoadWorldMap();
		return;
	}
	PreSceneChange(true);
	LockGoals(true);
	GameState = GameStateID::LoadingLevel;
	engine::Log::Warning("Load Level from XML Started: " + levelID);
	m_nextLevelID = levelID;
	auto *level = LevelDataManager::LevelData.TryGetValue(levelID);
	// An ID without a row counts as no camp here. That only decides the text on the screen; the
	// load goes on.
	bool isCamp = level && (*level)->IsAHomeArea;
	FlushAndLoadScene(SceneID::Scene_Level, isCamp ? ScriptLocalization::Get("Script/Load_EnteringCamp")
												   : ScriptLocalization::Get("Script/Load_EnteringLevel"));
}

// The end of a level is reported only while IsChangingScenes is false, that is, on the first
// request. When a bundle load fails and falls back to here, PreSceneChange has set the flag
// already, and no second end is sent. A camp is reported as CAMP in whatever state it is, any
// other level as LEAVE only while it is being played, so one already won or lost isn't counted as
// left.
void Game::Request_LoadWorldMap() {
	if (CurrentLevel && CurrentLevel->Data && !IsChangingScenes) {
		bool isCamp = CurrentLevel->Data->IsAHomeArea;
		if (isCamp) {
			TellFriendsAboutCamp();
			HwAnalyticsHelper::SendItemListEvent(CountObjects());
		}
		if (isCamp || CurrentLevel->State() == LevelStateID::Playing) {
			LevelUtils::CountDeadLand();
			LevelUtils::EndLevel(CurrentLevel, isCamp ? EnumLevelEndStatus::CAMP : EnumLevelEndStatus::LEAVE);
		}
	}
	Request_LoadWorldMap(true);
}

void Game::Request_LoadWorldMap(bool saveState) {
	// Update_FinishLevelLoad sets EnergyOfEntry to 0 once a level stands, so this matters for an
	// entry that never got so far. It comes before PreSceneChange and thus before the save made
	// there.
	WorldMapManager::ReturnEnergyOfEntry();
	PreSceneChange(saveState);
	LockGoals(false);
	GameState = GameStateID::LoadingWorldMap;
	// The map's pictures are read while the last scene is stored.
	engine::Resources::Get<engine::Sprite>("Island_Level_Home");
	FlushAndLoadScene(SceneID::Scene_WorldMap, ScriptLocalization::Get("Script/Load_FlyingToWorldMap"));
}

// A lost connection leads to the world map even if fallbackToWorld is false. With a connection but
// no camp unlocked, fallbackToWorld decides between the map and a mere report, after which the
// player stays where he is.
void Game::Request_LoadHome(bool fallbackToWorld) {
	WorldMapManager::ReturnEnergyOfEntry();
	if (IsDisconnected()) {
		Globals::ReportError("Refusing to load home: HwSyncManager is disconnected!");
		Request_LoadWorldMap();
	} else if (IsCampUnlocked()) {
		LoadLevel(m_mostRecentHomeID);
	} else if (fallbackToWorld) {
		engine::Log::Info("Cannot load camp, defaulting to world map");
		Request_LoadWorldMap();
	} else {
		Globals::ReportError("Requested to load recent Home level, but m_mostRecentHomeID is an empty string.");
	}
}

void Game::LoadFriendCamp(std::shared_ptr<HwUserModel> user, std::shared_ptr<HwFriendCamp> campData) {
	PreSceneChange(true);
	LockGoals(false);
	GameState = GameStateID::LoadingFriendCamp;
	SetScene(SceneID::SCENE_SWITCH);
	ShowScreenTransition(ScriptLocalization::Get("Script/Load_EnteringCamp"));
	SceneExitCleanup();
	// Unlike the other requests this one doesn't wait for a flush; the switch starts at once. The
	// lambda holds both shared pointers, so the user and the camp data live until the new scene
	// stands.
	StartRoutine(LoadScene(std::string(engine::EnumName(SceneID::Scene_Camp)), [user, campData] {
		if (HwCamp::Instance)
			HwCamp::Instance->LoadCamp(user, campData);
	}));
}

// From here on only the essential files are saved: what is left behind is written as it should stay, and a level that
// was just won would come back.
void Game::PreSceneChange(bool saveState) {
	// What this frame has won on the board is stored with it.
	if (saveState)
		HwEventManager::StorePrizes();
	// Set before the save, for TrySaveLevel_OrResetCompletedLevel reads it to count an exit
	// without an end. Set afterwards, leaving would look like a mere pause.
	IsChangingScenes = true;
	if (saveState)
		SaveCurrentSceneAndPlayerData();
	// Set after the save, for with this flag SaveCurrentSceneAndPlayerData no longer writes the
	// board or the map. SceneChangeCleanup clears both flags when the next scene stands.
	m_hasLeftScene = true;
	EventRewardPopupDefinition::CollectWhatIsLeft();
}

// Goals don't count while a level loads. One request may replace another, so the lock is taken once.
void Game::LockGoals(bool lock) {
	if (lock == m_hasLockedGoals)
		return;
	m_hasLockedGoals = lock;
	if (lock)
		GoalManager::DisableGoalProgression();
	else
		GoalManager::EnableGoalProgression();
}

void Game::TellFriendsAboutCamp() {
	auto me = HwFriendUtils::GetMyProfile();
	// Only a rise is sent. With a profile score of 500, a camp of 450 or 500 points changes
	// nothing, and one of 501 sends the new score together with the dragon power.
	if (!me || me->Score >= CurrentLevel->Points)
		return;
	HwUserModel changed = *me;
	changed.DragonPower = DrawnObject::TotalDragonPower;
	changed.Score = CurrentLevel->Points;
	HwFriendUtils::UpdateMyProfile(changed);
}

// ---- The wait ----

void Game::FlushAndLoadScene(SceneID sceneId, const std::string &loadText) {
	// Nothing is switched here. The target and its text are put aside, and
	// _didReceiveFlushToLoadLevel stays false until the store has answered and, for a level, its
	// bundles have been dealt with. Without a store in use, onFlushed runs before this method
	// returns, so these fields must be set first.
	_isWaitingForFlushToLoadScene = true;
	_didReceiveFlushToLoadLevel = false;
	_loadSceneIdAfterFlush = sceneId;
	_waitingForFlushLoadingText = loadText;
	ShowScreenTransition(loadText);

	// Answers to an earlier request don't open the gate for this one.
	uint32_t request = ++m_sceneRequest;
	// The flush's own result isn't looked at; the change goes on either way. What counts is the
	// number: if request 5 starts while 4 is waiting, the answer to 4 finds m_sceneRequest at 5
	// and does nothing.
	auto onFlushed = [this, request](bool) {
		if (request != m_sceneRequest)
			return;
		if (_loadSceneIdAfterFlush == SceneID::Scene_Level)
			LoadBundlesOfNextLevel();
		else
			_didReceiveFlushToLoadLevel = true;
	};
	if (HwSyncManager *store = HwSyncManager::InUse())
		store->Flush(engine::Callback<bool>(engine::Ref<Game>(this), onFlushed));
	else
		onFlushed(true);
}

void Game::LoadBundlesOfNextLevel() {
	Log("Flush and load scene=" + std::string(engine::EnumName(_loadSceneIdAfterFlush)) + ", level=" + m_nextLevelID);
	SetScreenTransitionProgress(0, "");
	// Both are copied, since the members may belong to a later request by the time the bundles
	// arrive.
	uint32_t request = m_sceneRequest;
	std::string levelID = m_nextLevelID;
	if (Level::IsHomeLevel(levelID)) {
		LoadLevelNonBlocking(levelID, [this, request, levelID](bool) {
			engine::Log::Info("LoadLevelNonBlocking " + levelID + " done");
			if (request == m_sceneRequest)
				_didReceiveFlushToLoadLevel = true;
		});
		return;
	}
	LoadLevelBlocking(levelID, [this, request, levelID](bool isLoaded) {
		engine::Log::Info("LoadLevelBlocking " + levelID + " done: " + (isLoaded ? "True" : "False"));
		if (request != m_sceneRequest)
			return;
		if (isLoaded) {
			_didReceiveFlushToLoadLevel = true;
			return;
		}
		// This is a request of its own and raises m_sceneRequest. The old scene was saved when the
		// level was asked for, so now only the essentials are written.
		Request_LoadWorldMap();
	});
}

void Game::LoadLevelBlocking(const std::string &levelId, engine::Callback<bool> callback) {
	Level::LoadAllRequiredAssetBundlesForLevel(
		levelId, nullptr,
		[this](const AssetBundleProgressEventData &data) {
			if (data.numCachedRemaining > 0)
				SetScreenTransitionProgress(data.progress, data.bundleName);
		},
		[levelId, callback](const std::unordered_map<std::string, AssetBundleHandle> &, const std::string &error) {
			if (!error.empty()) {
				std::string message = "Failed to load all required bundles for level " + levelId + ", error=" + error +
									  " -- return to world map";
				Log(message);
				engine::Log::Error(message);
			}
			callback(error.empty());
		});
}

// The camp opens at once; what isn't there yet has a placeholder.
void Game::LoadLevelNonBlocking(const std::string &levelId, engine::Callback<bool> callback) {
	// Progress and completion can both report that the camp may open. The two lambdas share one
	// flag through the pointer; std::exchange returns its old value, so the first call passes and
	// later ones don't. The answer is true even after an error.
	auto isCalled = std::make_shared<bool>(false);
	auto callOnce = [isCalled, callback] {
		if (!std::exchange(*isCalled, true))
			callback(true);
	};
	Level::LoadAllRequiredAssetBundlesForLevel(
		levelId, nullptr,
		[callOnce](const AssetBundleProgressEventData &data) {
			if (data.numCachedRemaining < 1)
				callOnce();
		},
		[levelId, callOnce](const std::unordered_map<std::string, AssetBundleHandle> &, const std::string &error) {
			if (error.empty()) {
				Log("Finished loading all asset bundles for level=" + levelId);
			} else {
				std::string message = "Failed to load all required bundles for level=" + levelId + ", error=" + error +
									  " -- placeholders will remain";
				Log(message);
				engine::Log::Error(message);
			}
			callOnce();
		});
}

// ---- The switch ----

void Game::LoadCorvaScene(SceneID scene, const std::string &loadText) {
	// The flag is set and cleared within this one call, so it stops a call made from inside it,
	// such as from the cleanup or the scene load.
	if (_isLoadingLevel) {
		engine::Log::Error("Tried to load a level while already loading a level! sceneId=" +
						   std::string(engine::EnumName(scene)));
		return;
	}
	Log("Load scene: " + std::string(engine::EnumName(scene)));
	_isLoadingLevel = true;
	ShowScreenTransition(loadText);
	// This has to come before Scenes::Load. OnSceneLoaded sets the new scene's ID, and the
	// Update_Finish methods and LoadScene take the end of SCENE_SWITCH as the sign that it stands.
	SetScene(SceneID::SCENE_SWITCH);
	SceneExitCleanup();
	engine::Scenes::Load(engine::EnumName(scene));
	_isLoadingLevel = false;
}

// The name is taken by value, because the routine outlives the call and LoadFriendCamp passes a
// temporary string.
engine::Routine Game::LoadScene(std::string sceneName, engine::Callback<> onLoad) {
	engine::Scenes::Load(sceneName);
	co_await engine::Until{[this] { return m_currentScene != SceneID::SCENE_SWITCH; }};
	onLoad();
}

// ---- The screen in between ----

// The transition of the scene's interface; none while the game loads.
static LoadTransition *TheTransition() {
	if (HwCamp::Instance)
		return &*HwCamp::Instance;
	if (WorldMap_UIEventHandler::Exists())
		return &*WorldMap_UIEventHandler::Instance();
	return InLevel_UIEventHandler::Exists() ? &*InLevel_UIEventHandler::Instance() : nullptr;
}

void Game::ShowScreenTransition(const std::string &text) {
	if (LoadTransition *transition = TheTransition())
		transition->ShowLoadTransition(text);
}

void Game::HideScreenTransition() {
	if (LoadTransition *transition = TheTransition())
		transition->HideLoadTransition();
}

void Game::SetScreenTransitionProgress(float progress, const std::string &text) {
	if (LoadTransition *transition = TheTransition()) {
		// A scene's transition got its text from ShowScreenTransition and takes only the number
		// here. The text given to this method is shown by the GameLoader alone.
		transition->SetLoadTransitionProgress(progress);
	} else if (GameLoader::Instance) {
		GameLoader::Instance->SetLoadProgressTo(progress);
		GameLoader::Instance->SetLoadingTextOverride(text);
	}
}
