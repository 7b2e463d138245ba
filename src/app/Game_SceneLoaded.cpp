// A new scene stands: the game sets it up and goes on.

#include "ads_crm/ads/HwAds.h"
#include "ads_crm/crm/CRMRedeemPopupQueue.h"
#include "ads_crm/crm/ICRMService.h"
#include "app/Game.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/looks/CriticalMassRemoval.h"
#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "creatures/dragons/Monster.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/enemies/EnemyDirector.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/shops/Component_Lumo_BuildMenu.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "engine/core/Routine.h"
#include "engine/core/Scenes.h"
#include "engine/files/Files.h"
#include "engine/log/Log.h"
#include "foundation/Globals.h"
#include "foundation/QDConsts.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwApp.h"
#include "framework/HwServices.h"
#include "framework/HwUtils.h"
#include "framework/store/IPersistencyService.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "level/goals/GoalManager.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "liveops/chests/Component_Lumo_VictoryChestsEntryButton.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/quest/DailyQuestManager.h"
#include "platform/Links.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/LevelUtils.h"
#include "play_events/Track.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_World.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/menus/Component_Lumo_BringHomeMenu.h"
#include "ui/motion/ParticleManager.h"
#include "ui/tips/BouncingArrow.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"
#include "world/map/WorldMapManager.h"

using engine::Ref;

namespace {

constexpr const char *MERCHANTS_SHIP = "Mirt_Ship";
// Set by whoever learns of a newer version. Nobody does so yet.
constexpr const char *FORCE_UPDATE_KEY = "forceUpdate";

void SetCamera(SceneID scene, float zoomMin, float zoomMax, bool isHorizontal, bool isLocked) {
	Ref<CameraManager> camera = CameraManager::Instance;
	if (!camera)
		return;
	// The limits go in before the two checks below, so that these work with the new scene's range
	// and not with the last one's.
	camera->zoomMin = zoomMin;
	camera->zoomMax = zoomMax;
	camera->LockedToHorizontal = isHorizontal;
	camera->isLocked = isLocked;
	camera->residualDragTime = CameraManager::s_residualDragTimesPerScene.at(scene);
	camera->CheckForZoom();
	camera->StayInBounds();
}

// From here on a start leads back to this level. One that can't be loaded never comes so far. The board is stored with
// it, once its enemies are ready. By then the player may have left.
engine::Routine StorePlace() {
	// A scene without an EnemyDirector has nothing to wait for and goes on at once.
	co_await engine::Until{[] { return !EnemyDirector::Exists() || EnemyDirector::Instance()->SetupComplete(); }};
	if (Game::InLevelOrHome() && !Game::IsChangingScenes)
		HwSaveLoad::SaveEssentials();
}

void TryLoadEvent() {
	if (HwEventManager::ShouldTryFetchNewEvent())
		HwEventManager::LoadEvent();
}

} // namespace

void Game::OnSceneLoaded(const std::string &name, int index) {
	// The loader's scene ends here and doesn't count as the first load. Both IDs it passes through
	// are among those for which SaveCurrentSceneAndPlayerData stores nothing.
	if (name == "Scene__GameLoader") {
		m_currentScene = SceneID::APP_LOADER;
		SetScene(SceneID::GAME_LOADER);
		return;
	}
	// The scene's name has to be the name of a SceneID. This ends SCENE_SWITCH, which the
	// Update_Finish methods and LoadScene wait for.
	SetScene(Globals::GetEnumValue<SceneID>(name));
	// Its board went with the scene, so what arrives in this frame must not be placed in it.
	SetLevel(nullptr);
	if (!didFirstSceneLoad) {
		didFirstSceneLoad = true;
		HwAnalyticsHelper::SendLoadEvent("finish", "13");
	}
	engine::Log::Info("Scene finished loading: " + name + " with ID: " + engine::ToText(index));
	TryShowNewVersion();
	TriggeredEventEntryPopup = false;
}

void Game::TryShowNewVersion() {
	if (hasShownUpdateMessage || !HwServices::isReady() || !HwServices::GetDB()->GetBool(FORCE_UPDATE_KEY))
		return;
	std::string running = AppSettings::version();
	// Without a stored live version the running one stands in for it; the two are then equal and
	// no popup comes.
	std::string live = HwServices::GetDB()->GetString(HwAppVersionConsts::LOCAL_DB_LIVE_APP_VERSION, running);
	if (HwUtils::CompareAppVersions(live, running) <= 0)
		return;
	// Set only when the popup is really shown. While the services aren't ready or no update is
	// called for, the next scene load asks again.
	hasShownUpdateMessage = true;
	std::string text = ScriptLocalization::Get("Script/Dialog_Update_NewVersion_Text");
	// Only the first {0} is replaced, and 3 is its length. A translation without it is shown as it
	// is.
	if (size_t at = text.find("{0}"); at != text.npos)
		text.replace(at, 3, ScriptLocalization::Get("Script/Dialog_Update_NewVersion_GoogleStore"));
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   ScriptLocalization::Get("Script/Dialog_Update_NewVersion_Title"), text,
						   ScriptLocalization::Get("Script/Dialog_Update_NewVersion_Button"), true,
						   {this, &Game::OnUpdatePressed}),
					   PopupAdditionMode::STACK);
}

void Game::OnUpdatePressed() {
	Links::Open(QDConsts::GOOGLE_PLAY_LINK());
}

// ---- Cleaning up ----

void Game::SceneExitCleanup() {
	PopupManager::SceneExitCleanup();
	BouncingArrow::SceneExitCleanup();
}

void Game::SceneChangeCleanup() {
	Component_Lumo_BuildMenu::SceneChangeCleanup();
	Component_Lumo_ShopMenu::SceneChangeCleanup();
	Component_Lumo_BringHomeMenu::SceneChangeCleanup();
	Component_Lumo_TimedShopMenu::SceneChangeCleanup();
	Component_Lumo_PremiumCurrencyMenu::SceneChangeCleanup();
	DrawnObject::SceneChangeCleanup();
	CriticalMassRemoval::SceneChangeCleanup();
	Monster::Monster_SceneChangeCleanup();
	Enemy::Enemy_SceneChangeCleanup();
	Globals::GarbageCollect();
	ParticleManager::SceneChangeCleanup();
	MasterObjectMover::Instance().SceneChangeCleanup();
	if (HwServices::isReady())
		HwServices::GetTimerService()->RemoveAllListeners();
	LevelUtils::levelStats.Reset();
	// With both flags cleared, a save writes the whole board or map again, and leaving this scene
	// is reported anew. Until then a save in the new scene stores only the essentials.
	IsChangingScenes = false;
	m_hasLeftScene = false;
}

// ---- A level ----

void Game::Update_FinishLevelLoad() {
	if (m_currentScene != SceneID::Scene_Level)
		return;
	// The cleanup must come before Level::Load. It resets state that all scenes share, such as
	// levelStats, and would otherwise wipe what the new level has just put there.
	SceneChangeCleanup();
	HwEventManager::OnEnterLevel(m_nextLevelID);
	Ref<Level> level = Level::Load(m_nextLevelID);
	m_mostRecentLevelID = m_nextLevelID;
	engine::Log::Info("Load Level Complete.");
	GameState = GameStateID::InLevel;
	InputManager::allowDrag = true;
	SetCamera(SceneID::Scene_Level, CameraManager::k_zoomNarrowest_InLevel,
			  InAnEventArea_Type2_ScorePuzzle() ? CameraManager::k_zoomWidest_InPuzzleEvent
												: CameraManager::k_zoomWidest_InLevel,
			  false, ScrollLockActive());
	// A null level means that the load has failed, and everything below needs one. GameState says
	// InLevel for a moment, until LeaveFailedLevel asks for the world map.
	if (!level) {
		LeaveFailedLevel();
		return;
	}

	// The entry has succeeded, so a later ReturnEnergyOfEntry has nothing to give back. The
	// failure path above leaves before this line and so keeps the amount for Request_LoadWorldMap.
	WorldMapManager::EnergyOfEntry = 0;
	GoalManager::HomeLoaded_RefreshHaveObjectGoals();
	Track::LevelLoadSuccessful(m_nextLevelID);
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->CurrentLevelReady();
	level->LoadComplete_StartPlaying();
	// The lock taken in LoadLevel is released only after LoadComplete_StartPlaying, so that
	// setting up the board doesn't count towards goals.
	LockGoals(false);
	if (level->Data->IsAHomeArea)
		ArriveInCamp();
	Monster::LevelLoadComplete();
	if (HwServices::isReady())
		HwAds::PrepareRewardedVideo();
	if (level->IsHomeLevel())
		TryLoadEvent();
	// The makers send a gift only once. While there is no room to keep it, it is better left with them.
	if (CheckCRMRedeem && HwServices::isReady() && !engine::Files::IsDiskFull())
		HwServices::GetCRMService()->RedeemGift([] {}, [] {});
	StartRoutine(StorePlace(), "StorePlace");
}

void Game::LeaveFailedLevel() {
	// The level is let go first, so nothing called below, including the request for the map, works
	// on a half-loaded one.
	SetLevel(nullptr);
	HwAnalyticsHelper::SendLoadFailedEvent(m_nextLevelID);
	Track::ErrorLoadingLevel(m_nextLevelID);
	Globals::ReportError("Error when loading level: " + m_nextLevelID +
						 ". Returning to world map. If it isn't a camp level, its save will also be deleted.");
	auto *row = LevelDataManager::LevelData.TryGetValue(m_nextLevelID);
	// The overload with a parameter skips the report of a level's end, and false keeps this failed
	// load from being saved. The save file is deleted only after that, and only for an ordinary
	// level: camps, event levels and IDs without a row keep theirs.
	Request_LoadWorldMap(false);
	// What has no row any more may have been a camp.
	if (row && !(*row)->IsAHomeArea && !(*row)->IsEventLevel())
		Level::DeleteSaveFileAndBackup(m_nextLevelID);
}

void Game::ArriveInCamp() {
	// Request_LoadHome leads back to this ID.
	m_mostRecentHomeID = CurrentLevel->ID;
	// Update_FinishLevelLoad has called this already, but with the goals still locked. This call
	// comes after the lock is off.
	GoalManager::HomeLoaded_RefreshHaveObjectGoals();
	CRMRedeemPopupQueue_->OnEnterCamp();
	HwAlarmClockManager::OnEnterHome();
	if (DailyQuestManager_) {
		auto *ship = MatchObjectDefinition::Definitions.TryGetValue(MERCHANTS_SHIP);
		// The argument is true when no ship is on the board: either its kind isn't defined, or no
		// list exists for that kind.
		DailyQuestManager_->OnEnterCamp(!ship || !DrawnObject::DrawnObjectLists.ContainsKey(*ship));
	}
	TellFriendsAboutCamp();
}

// ---- Elsewhere ----

void Game::Update_FinishLoadingWorldMap() {
	// Any scene other than the switch ends the wait, while Update_FinishLevelLoad insists on
	// Scene_Level.
	if (m_currentScene == SceneID::SCENE_SWITCH)
		return;
	SceneChangeCleanup();
	engine::Log::Info("*World Map Load Complete.*");
	GameState = GameStateID::WorldMap;
	InputManager::allowDrag = true;
	SetCamera(SceneID::Scene_WorldMap, CameraManager::k_zoomNarrowest_WorldMap, CameraManager::k_zoomWidest_WorldMap,
			  true, false);
	// The saved state goes in before OnWorldFinishedLoading, which then finds it in place. Without
	// a save the map keeps the state it started with.
	if (std::shared_ptr<SaveData_Map_World> data = HwSaveLoad::LoadWorldMap())
		WorldMapManager::InitFromSaveData(*data);
	if (WorldMapManager::Exists())
		WorldMapManager::Instance()->OnWorldFinishedLoading();
	Component_Lumo_VictoryChestsEntryButton::ShowChestHUD(false);
	if (HwServices::isReady())
		HwAds::PrepareRewardedVideo();
	TryLoadEvent();
}

void Game::Update_FinishLoadingFriendCamp() {
	if (m_currentScene == SceneID::SCENE_SWITCH)
		return;
	// No level is loaded here and nothing is stored. The camp's content comes from
	// HwCamp::LoadCamp, which LoadFriendCamp has left to LoadScene.
	GameState = GameStateID::InFriendCamp;
	SceneChangeCleanup();
}
