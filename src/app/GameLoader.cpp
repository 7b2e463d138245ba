/*
 * Runs the loading screen until the game's data are there, then sends the player on. Update first
 * waits for the services, then changes the waiting text at intervals, and once Game::IsLoaded
 * holds it calls LoadLevelOrWorld instead. That picks the level that the player left or the world
 * map. Progress and override texts come in through the public setters.
 */
#include "app/GameLoader.h"

#include "app/Game.h"
#include "app/player/SaveLoad.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/log/HwStartupLogging.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "world/camera/CameraManager.h"

namespace {

// Having the event's level isn't enough: the event must also be the current one and live right
// now.
bool IsLiveEvent(const std::string &levelID) {
	std::shared_ptr<HwEventDefinition> event = HwEventManager::eventDefinition;
	return event && event->GetLevelId() == levelID && event->GetEventState() == HwEventDefinition::EventState::Live;
}

} // namespace

void GameLoader::Awake() {
	Instance = this;
	m_progressBarContainer->SetActive(true);
	if (m_debugLoadText)
		m_debugLoadText->Object()->SetActive(false);
	m_loadProgressBar->SetValue(0);
}

void GameLoader::Start() {
	SaveLoad::GameRecompiled_SAVE_DISABLED = false;
}

void GameLoader::Update() {
	if (Game::IsLoaded()) {
		LoadLevelOrWorld();
		return;
	}
	if (!HwServices::isReady())
		return;
	// Counts real time, so the text keeps changing at its pace even if game time is slowed or
	// stopped.
	m_loadingTextTimer.Update(engine::Clock::RealDelta());
	if (!m_loadingTextTimer.Done())
		return;
	// The texts come from the localisation bundle. Until it is loaded the label shows dots, one
	// more each time: "...." first, then ".....".
	if (HwServices::GetAssetBundleService()->IsAssetBundleLoaded(PrefabDB::k_localisationBundle)) {
		int text = Globals::RandomInt(0, s_loadingTexts - 1);
		SetLoadingText(ScriptLocalization::Get("LoadText/Load_" + std::to_string(text)));
	} else {
		_waitingForServicesString += ".";
		SetLoadingText(_waitingForServicesString);
	}
	m_loadingTextTimer.Reset();
}

void GameLoader::OnDestroy() {
	Instance = nullptr;
}

// Back to where the player was, if that place is still as they left it; else to the map.
void GameLoader::LoadLevelOrWorld() {
	// Update comes here in each frame once the data are loaded, but the choice may be made only
	// once.
	if (m_loadTriggered)
		return;
	m_loadTriggered = true;

	Game &game = *Game::Instance;
	const std::string levelID = game.GamePreviouslyExitedOnLevelID;
	auto *row = levelID.empty() ? nullptr : LevelDataManager::LevelData.TryGetValue(levelID);
	if (row && *row) {
		const LevelData &level = **row;
		// An ordinary level passes at once, an event's level only while its event is live.
		// Otherwise the player goes to the map and the save file stays untouched.
		if (level.EventType == EventTypeID::NONE || IsLiveEvent(levelID)) {
			// A level without a save file can be loaded too. Only a file of another map version
			// stands in the way.
			if (!Level::LevelSaveFileExists(levelID) || Level::IsSaveFileMapVersionCurrent(levelID)) {
				HwAnalyticsHelper::SendLoadEvent("load_into_level", "12");
				game.LoadLevel(levelID);
				return;
			}
			// The home's save is kept even when it is outdated, for it holds the player's camp.
			// Any other level's outdated save is deleted together with its backup. Both cases go
			// on to the map.
			if (level.IsAHomeArea)
				Globals::ReportError("Either the home area was not present, or it was an outdated version. Either "
									 "way, we will not delete the save file or backup if either exist.");
			else
				Level::DeleteSaveFileAndBackup(levelID);
		}
	}
	game.GamePreviouslyExitedOnLevelID.clear();
	HwAnalyticsHelper::SendLoadEvent("load_into_world", "12");
	game.Request_LoadWorldMap();
}

void GameLoader::SetLoadProgressTo(float progress) {
	m_loadProgressBar->SetValue(progress);
	// Progress may be set many times, but the event is sent once, at the first value above 0.
	if (progress > 0 && !didSendIndicatorEvent) {
		didSendIndicatorEvent = true;
		HwAnalyticsHelper::SendLoadEvent("indicator_init", "5");
	}
}

void GameLoader::SetLoadingText(const std::string &text) {
	if (m_loadingTextOverride.empty())
		m_loadingText->SetText(text);
}

// Writes the label directly, since SetLoadingText would hold back while an override stands. An
// empty text also blanks the label until the next SetLoadingText.
void GameLoader::SetLoadingTextOverride(const std::string &text) {
	m_loadingTextOverride = text;
	m_loadingText->SetText(text);
}

bool GameLoader::UseAspect16x9() {
	engine::Ref<engine::Camera> camera = CameraManager::Camera();
	// A 16:9 screen has 1.78 and passes the cutoff of about 1.68, while 16:10 with 1.6 gets the
	// 4:3 layout. So does a call without a camera.
	return camera && camera->Aspect() >= m_aspectCutoffFor16x9;
}

void GameLoader::Describe(engine::Description<GameLoader> &d) {
	d.Field("debugText", &GameLoader::m_debugLoadText);
	d.Field("bar", &GameLoader::m_loadProgressBar);
	d.Field("barContainer", &GameLoader::m_progressBarContainer);
	d.Field("text", &GameLoader::m_loadingText);
	d.Field("startupLabels", &GameLoader::HwStartupLoggingUI_);
}
REGISTER_COMPONENT(GameLoader)
