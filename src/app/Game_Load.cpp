/*
 * Runs the start-up load as one routine, LoadGameData, which yields between frames. It waits for
 * the asset map and then for the core bundles, sets the language, waits for the A/B tests, and
 * calls InitializeNextScript until the load steps are through. At the end m_gameDataLoaded opens
 * the gate in Game::Update. While the core bundles fail, WaitForAssetBundlesToLoad goes round a
 * cycle of remedies and doesn't return.
 */
#include "analytics/abtests/IABTestService.h"
#include "app/Game.h"
#include "app/GameLoader.h"
#include "app/LoadScript.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "cloud/HwCloudSaveManager.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Sprite.h"
#include "engine/log/CrashReporter.h"
#include "engine/log/Log.h"
#include "engine/text/Language.h"
#include "foundation/Globals.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/LanguageManager.h"
#include "foundation/text/LanguageSource.h"
#include "framework/HwServices.h"
#include "framework/IAssetBundleService.h"
#include "framework/bundles/AssetBundleUtility.h"
#include "framework/bundles/AssetMap.h"
#include "framework/store/IPersistencyService.h"
#include "liveops/event/HwEventManager.h"
#include "platform/local/LoopbackServer.h"
#include "play_events/AdjustEvents.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "social/gameserver/HwNakamaCloudService.h"
#include "ui/tips/TomeTip.h"

using engine::NextFrame;
using engine::Seconds;
using engine::Until;
using HwAnalyticsHelper::SendLoadEvent;

namespace {

// How often the core bundles are asked for before something else is tried.
constexpr int TRIES = 3;

// One request for the core bundles.
struct BundleRequest {
	// Needed beside the error, because an empty error means success only once the answer is in.
	bool isAnswered = false;
	std::string error;
};

std::shared_ptr<BundleRequest> RequestCoreBundles() {
	// Shared by the caller and the answer's callback, so the record lives until both have let go
	// of it.
	auto request = std::make_shared<BundleRequest>();
	HwServices::GetAssetBundleService()->LoadAssetBundlesAsync(
		PrefabDB::CoreAssetBundleNames,
		[](const AssetBundleProgressEventData &progress) {
			LoadScript::IncLoadProgress(LoadScriptID::AssetBundles, progress.progress);
		},
		[request](const std::unordered_map<std::string, AssetBundleHandle> &, const std::string &error) {
			request->isAnswered = true;
			request->error = error;
			// Each failed try is recorded, apart from the report that follows a whole failed pass.
			if (!error.empty())
				Globals::RecordException("CoreBundleFail", "Failed to load core asset bundles, reason=" + error);
		});
	return request;
}

void ReportCoreBundles(const char *message) {
	Globals::RecordException("AssetBundleCoreFail", message);
	AssetBundleUtility::LogError(message);
}

// Tells something once for each installation.
template <class F>
void TellOnce(const char *key, F tell) {
	IPersistencyService *store = HwServices::GetDB();
	if (store->GetBool(key))
		return;
	// The mark is stored only after the telling, so a telling that throws leaves the key unset.
	tell();
	store->SetBool(key, true, true);
}

// Gives the name of a language that the game speaks, or the empty text. Any region's English is English.
std::string NameOfLanguage(std::string_view code) {
	// For example "en-AU" is looked up as "en". Codes of other languages are looked up as they
	// are, region and all.
	int index = LanguageSource::IndexOfCode(code.starts_with("en-") ? "en" : code);
	return index < 0 ? "" : LanguageSource::LANGUAGES[index].name;
}

// Tells how the language was chosen. A system language that the game doesn't speak is named by its tag.
void TellLanguage() {
	std::string stored = LanguageManager::StoredLanguageCode();
	std::string supported = NameOfLanguage(engine::SystemLanguage());
	std::string system = supported.empty() ? engine::SystemLanguage() : supported;
	// A valid stored code wins. Otherwise the event is "chose_system" when the system's language
	// is one of the game's, and "fallback" when it isn't; both carry the stored code as it was
	// found.
	if (LanguageManager::IsLanguageCode(stored))
		HwAnalyticsHelper::SendLanguageEvent("chose_saved", NameOfLanguage(stored), system, "");
	else
		HwAnalyticsHelper::SendLanguageEvent(supported.empty() ? "fallback" : "chose_system", stored, system,
											 supported);
}

// The services of this machine write to the player in the game's language.
void TellLocalServices() {
	LoopbackServer::SetSetting("game.language", LanguageManager::CurrentLangaugeCode());
}

} // namespace

engine::Routine Game::LoadGameData() {
	engine::CrashReporter::Log("Load game data - Start");
	// These objects stay off until the load steps are through, and are switched on again below.
	for (engine::Ref<engine::SceneObject> object : _enableAfterLoading)
		object->SetActive(false);
	// Meanwhile the pictures of the board are read: one sprite asks for all that is packed with it.
	for (const char *sprite : {"Highlight_1x1", "Green_Tree_1", "FX_Glow", "Dragon_Crimson_0"})
		engine::Resources::Get<engine::Sprite>(sprite);

	co_await WaitForAssetMapToLoad();
	SendLoadEvent("asset_map_loaded", "4");
	co_await WaitForAssetBundlesToLoad();
	SendLoadEvent("asset_bundles_loaded", "6");

	// Both listeners are added before Initialize, so that a change it announces would reach them
	// too.
	LanguageManager::LanguageChanged.Add(TellLocalServices);
	LanguageManager::LanguageChanged.Add(&Component_Lumo_PremiumCurrencyMenu::FollowLanguage);
	LanguageManager::Initialize();
	TellLanguage();
	// Only begun here. Load step 31 takes up the result, so the reading can go on during the steps
	// before it.
	_audioRequest = engine::Resources::Load<engine::Template>("AudioManager");
	LoadScript::IncLoadProgress(LoadScriptID::ABTest, 1);
	IABTestService *tests = HwServices::GetABTestService();
	// Goes on as soon as no test is being loaded, so a load that ended without a result doesn't
	// hold up the start.
	co_await Until{[tests] { return !tests->IsABTestLoading() || tests->IsABTestLoaded(); }};
	SendLoadEvent("ab_test_loaded", "7");

	std::string times;
	double time = 0;
	// InitializeNextScript raises script itself when a step is done. A step that needs several
	// calls keeps its number, so the events below go out once, on its first call. With last at 0,
	// step 1 counts as new.
	for (int script = 1, last = 0;;) {
		if (script != last) {
			// Reaching step 12 means that steps 1 to 11 are done; reaching 13 means that the saved
			// game has been dealt with.
			if (script == 12)
				SendLoadEvent("core_data_loaded", "8");
			if (script == 13)
				SendLoadEvent("save_migration", "9");
		}
		last = script;
		bool waitOneFrame = false;
		double begin = engine::Clock::Stopwatch();
		bool isComplete = InitializeNextScript(script, waitOneFrame);
		// Adds up the calls of one step without the frames between them. Three calls of 4, 5 and 3
		// ms in step 7 are noted as about 12 under "7:".
		time += engine::Clock::Stopwatch() - begin;
		// Comes true on the call after the last step, so the last step's time has already been
		// noted.
		if (isComplete)
			break;
		if (script != last) {
			times += " " + std::to_string(last) + ":" + Globals::TruncateFloatString(std::to_string(time * 1000), 1);
			time = 0;
		}
		if (waitOneFrame)
			co_await NextFrame{};
	}
	engine::Log::Info("[Game] Load scripts, in ms:" + times);

	for (engine::Ref<engine::SceneObject> object : _enableAfterLoading)
		object->SetActive(true);
	LoadScript::CleanUpAfterLoad();
	MatchObjectDefinition::CleanUpAfterLoad();
	TomeTip::CleanUpAfterLoad();
	SendLoadEvent("all_data_loaded", "10");
	CloudSaveManager->CheckPendingCamp();
	// Game::Update goes on to the game's states from now on, so the clean-up and the check for a
	// pending camp come before it. No wait follows: the rest of the routine runs in one go.
	m_gameDataLoaded = true;

	AdjustEvents::OnLaunch();
	// A second chance for an event that failed in load step 35. Without an error, a missing event
	// is left alone.
	if (!HwEventManager::eventDefinition && HwEventManager::IsEventLoadedWithError())
		HwEventManager::LoadEvent();
	if (CloudSaveManager->isReady() && !CloudSaveManager->isSyncing())
		HwSaveLoad::CloudSavePending();
	TellOnce("no_purchase_mode_state_sent", [] { HwAnalyticsHelper::SendNoPurchaseModeEvent(NoPurchaseModeOn); });
	TellOnce("device_info_event_sent", [] { HwAnalyticsHelper::SendDeviceInfoEvent(); });
	engine::CrashReporter::Log("Load game data - End");
	SendLoadEvent("game_data_load_finish", "11");
	HwAnalyticsHelper::SendAndroidPathEvent();
	if (HwNakamaCloudSave::IsDirty())
		HwNakamaCloudSave::UploadCampAndDragons();
}

engine::Routine Game::WaitForAssetMapToLoad() {
	Globals::RecordKey("ab_download", AssetBundleUtility::IsAssetBundleDownloadEnabled() ? "True" : "False");
	AssetMap::Load();
	// It is there at once, or never: then nothing can be loaded at all.
	if (!HwServices::GetAssetBundleService()->IsReady())
		ShowFatalFailurePopup();
	// After the fatal popup this wait keeps the routine from going on to the bundles.
	co_await Until{[] { return HwServices::GetAssetBundleService()->IsReady(); }};
	LoadScript::IncLoadProgress(LoadScriptID::AssetMap, 1);
}

engine::Routine Game::WaitForAssetBundlesToLoad() {
	// The passes run 0, 1, 2, 0 and so on, each with up to three requests. After pass 0 downloads
	// are switched off, after pass 1 the cache is cleared, and after pass 2 downloads are allowed
	// again. A full round is nine failed requests.
	for (int pass = 0;; pass = (pass + 1) % 3) {
		for (int tries = TRIES; tries > 0; tries--) {
			std::shared_ptr<BundleRequest> request = RequestCoreBundles();
			co_await Until{[request] { return request->isAnswered; }};
			if (request->error.empty()) {
				if (GameLoader::Instance)
					GameLoader::Instance->SetLoadingTextOverride("");
				LoadScript::IncLoadProgress(LoadScriptID::AssetBundles, 1);
				co_return;
			}
			// No pause after the third try, since the remedy below has its own waits.
			if (tries > 1)
				co_await Seconds{1};
		}

		if (pass == 0) {
			ReportCoreBundles("Failed too many times while trying to load core asset bundles. Disabling downloads and "
							  "starting over.");
			AssetBundleUtility::ForceDisableDownloads(true);
			// The map is read anew and waited for after the switch, before the bundles are asked
			// for again.
			AssetMap::Reload();
			co_await WaitForAssetMapToLoad();
			SendLoadEvent("asset_map_loaded_2", "4");
		} else if (pass == 1) {
			ReportCoreBundles(
				"Failed too many times while trying to load core asset bundles after disabling downloads. "
				"Clear cache and try again.");
			co_await Seconds{1};
			AssetBundleUtility::ClearCache();
			co_await Seconds{1};
			AssetMap::Reload();
			co_await WaitForAssetMapToLoad();
			SendLoadEvent("asset_map_loaded_3", "4");
		} else {
			ReportCoreBundles("Completely failed to load core asset bundles.");
			SendLoadEvent("asset_bundles_failed", "4");
			co_await Seconds{5};
			// Puts back what pass 0 switched off, so that the next round starts under the same
			// terms as the first.
			AssetBundleUtility::ForceDisableDownloads(false);
		}
		co_await Seconds{1};
	}
}
