/*
 * Takes the game from its first call to running services, and ends play when the store fails.
 * Awake hooks the game into the engine and starts HwServices, which calls back into
 * postHwServicesInitAwake; there the store, the notifications, the local saves and the cloud saves
 * are set up in turn. waitForCoreBootCompleted is set only after these exist, because
 * OnApplicationPause uses them without a check. A store that fails at the start leads to a popup
 * or to plain files, and an error during play goes through OnSyncError to EndPlay.
 */
#include "ads_crm/ads/HwAds.h"
#include "ads_crm/crm/CRMRedeemPopupQueue.h"
#include "analytics/IAnalyticsService.h"
#include "app/Game.h"
#include "app/LastSave.h"
#include "app/start/Rating.h"
#include "cloud/HwCloudSaveManager.h"
#include "engine/core/AfterCallbacks.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Scenes.h"
#include "engine/log/Log.h"
#include "framework/HwNotifications.h"
#include "framework/HwServices.h"
#include "framework/ServiceLocator.h"
#include "framework/bundles/AssetBundleUtility.h"
#include "framework/timer/ITimerService.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwLocalSaveManager.h"
#include "save/HwSaveLoad.h"
#include "save/OneWrite.h"
#include "sync/HwSyncManagerSQLite.h"
#include "world/map/WorldMap_UIEventHandler.h"

void Game::Awake() {
	Instance = this;
	CRMRedeemPopupQueue_ = std::make_shared<CRMRedeemPopupQueue>();
	// Without startsServices there is an Instance and a popup queue, but no scene hook, no
	// question before quitting and no store.
	if (!startsServices)
		return;
	engine::Scenes::Loaded().Add({this, &Game::OnSceneLoaded});
	engine::Engine::AskBeforeEnd(&LastSave::MayQuit);
	engine::AfterCallbacks.Add(HwSaveLoad::StoreWhatWaits);
	HwSyncManager::SetEnabled(true);
	StartRatingPackage();
	initializeVeskServices();
}

void Game::initializeVeskServices() {
	// A desktop shows what is made for the phone.
	if (AssetBundleUtility::AutoDetectCurrentPlatform() == AssetBundlePlatform::Undefined)
		AssetBundleUtility::SetAssetBundlePlatform(AssetBundlePlatform::Android);
	HwServices::Init([this] { return postHwServicesInitAwake(); });
}

bool Game::postHwServicesInitAwake() {
	try {
		HwSyncManager::CreateInstance(std::make_shared<HwSyncManagerSQLite>(), this);
		HwSyncManager::Instance->OnSyncErrorEvent.Add({this, &Game::OnSyncError});
	} catch (const std::exception &failure) {
		engine::Log::Exception(failure);
		// A database that exists but can't be opened may hold the player's progress, and plain
		// files would start without it. So the start stops here, and false tells HwServices so.
		if (HwSaveLoad::HasDbFile()) {
			ShowFatalFailurePopup();
			return false;
		}
		// Each record becomes a file of its own.
		HwAnalyticsHelper::SendSaveEvent("fallback_binary");
		HwSyncManager::SetEnabled(false);
	}
	HwSaveDirectory::FixPersistedSaveDirectoryFullPaths();

	Notifications = std::make_shared<HwNotifications>();
	Notifications->ClearAllNotifications();
	Notifications->OnLaunch();

	HwSaveLoad::localManager = std::make_shared<HwLocalSaveManager>(HwSaveDirectory::current());
	CloudSaveManager = std::make_shared<HwCloudSaveManager>();
	HwSaveLoad::cloudManager = CloudSaveManager;
	// CloudSaveManager is assigned before this call, since OnCloudManagerReady uses it whenever
	// the answer comes.
	CloudSaveManager->Initialize({this, &Game::OnCloudManagerReady});
	waitForCoreBootCompleted = true;

	HwAds::Init();
	HwAds::OnRewardedVideoLoaded.Add({engine::Ref<Game>(this), [this] {
										  if (m_currentScene == SceneID::Scene_WorldMap &&
											  WorldMap_UIEventHandler::Exists())
											  WorldMap_UIEventHandler::Instance()->UpdateUI();
									  }});
	HwAnalyticsHelper::SendLoadEvent("game_services_init", "3");
	return true;
}

void Game::OnCloudManagerReady() {
	HwServices::GetTimerService()->UpdateRemoteTime();
	// The cloud may be ready before the game's data is loaded. Then there is nothing to send yet,
	// and the event is left alone too.
	if (!m_gameDataLoaded)
		return;
	if (!CloudSaveManager->isSyncing())
		HwSaveLoad::CloudSavePending();
	if (!HwEventManager::eventDefinition && HwEventManager::ShouldTryLoadEvent())
		HwEventManager::LoadEvent();
}

void Game::ShowFatalFailurePopup() {
	// It also shows when no service has started.
	if (ServiceLocator::Instance().HasService<IAnalyticsService>())
		HwAnalyticsHelper::SendSaveEvent("fatal_error");
	SetEnabled(false);
	if (fatalFailurePopup)
		fatalFailurePopup->SetActive(true);
}

void Game::OnSyncError(const std::string &, const std::string &) {
	HwAnalyticsHelper::SendSaveEvent("sync_error_event");
	// Whoever is leaving hears of it already.
	if (GameState == GameStateID::Error)
		return;
	// What was played is stored whole, for whatever comes after the end of play is stored without its board. On a full
	// disk the store keeps it, and writes it as soon as it can.
	SaveCurrentSceneAndPlayerData();
	// The order matters: the full save needs m_hasLeftScene still false, and EndPlay sets the
	// Error state, in which SaveCurrentSceneAndPlayerData does nothing.
	PreSceneChange(false);
	EndPlay();
	if (fatalFailurePopup)
		fatalFailurePopup->SetActive(true);
}

void Game::EndPlay() {
	SetEnabled(false);
	IsChangingScenes = true;
	GameState = GameStateID::Error;
	// Reports keep the level's name.
	CurrentLevel = nullptr;
	engine::Scenes::Load(engine::EnumName(SceneID::Scene__Error));
}
