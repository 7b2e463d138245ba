// The events of the start, of saving, of buttons, of the cloud and of friends.

#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "engine/text/Strings.h"
#include "platform/Device.h"
#include "play_events/EventBuilder.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/HwSaveLoad.h"
#include "sync/HwSyncManager.h"

namespace HwAnalyticsHelper {

namespace {

// WordFor gives the empty text for a scene without an entry here. The entry for Scene_Level covers
// levels outside a home, because GetCurrentScreenId answers "in_camp" for a home before it looks
// here.
constexpr std::pair<SceneID, const char *> SCREEN_WORDS[] = {{SceneID::APP_LOADER, "app_loader"},
															 {SceneID::GAME_LOADER, "game_loader"},
															 {SceneID::SCENE_SWITCH, "scene_switch"},
															 {SceneID::Scene_Level, "in_game"},
															 {SceneID::Scene_WorldMap, "map"}};

// When the run's first "load" event was sent, in milliseconds since the app started.
int64_t s_firstLoadTime = 0;

} // namespace

std::string GetCurrentScreenId() {
	// Game::Instance must exist by the time this is called.
	SceneID scene = Game::Instance->m_currentScene;
	// The scene is tested first, so the question about the home area is asked only inside a level
	// scene.
	return scene == SceneID::Scene_Level && Game::InAHomeArea() ? "in_camp" : WordFor(SCREEN_WORDS, scene);
}

void SendUIEvent(const std::string &screen, const std::string &button) {
	// The keys stand in the opposite order to the parameters: the button comes first, as "type".
	EventBuilder("ui").Add("type", button).Add("screen", screen).addCommonFields().Send();
}

void SendLoadEvent(const std::string &type, const std::string &step) {
	// The fraction of a millisecond is dropped: 12.3456 seconds become 12345.
	auto now = int64_t(engine::Clock::RealNow() * 1000);
	// Zero means that no load event has been timed yet. If the first call comes at 1500 it sends a
	// timeDelta of 0, and one at 4200 then sends 2700.
	if (s_firstLoadTime == 0)
		s_firstLoadTime = now;
	// Loading events also come before there is a player to describe, so the common fields are
	// asked for only once the game is loaded.
	EventBuilder("load")
		.Add("type", type)
		.Add("step", step)
		.Add("timeDelta", now - s_firstLoadTime)
		.addCommonFields(Game::IsLoaded())
		.Send();
}

void SendSaveEvent(const std::string &type) {
	EventBuilder("save").Add("type", type).addCommonFields(Game::IsLoaded()).Send();
}

void SendInitEvent(const std::string &type) {
	EventBuilder event("init");
	// Arguments are worked out before Add is entered, so without this early return the save files
	// would be looked up and counted even with no service to tell.
	if (!event.Service())
		return;
	event.Add("type", type)
		.Add("has_db_file", HwSaveLoad::HasDbFile())
		.Add("sync_man_enabled", HwSyncManager::IsEnabled)
		.Add("binary_count", HwSaveLoad::GetBinaryFileCount())
		.addCommonFields(Game::IsLoaded())
		.Send();
}

void SendLoadFailedEvent(const std::string &levelID) {
	EventBuilder("load_failed").Add("level", levelID).addCommonFields().Send();
}

void SendLanguageEvent(const std::string &type, const std::string &savedLanguage, const std::string &systemLanguage,
					   const std::string &supportedLanguage) {
	EventBuilder("language")
		.Add("type", type)
		.Add("saved_lang", savedLanguage)
		.Add("system_lang", systemLanguage)
		.Add("supported_lang", supportedLanguage)
		.Send();
}

void SendAssetBundleEvent(const std::string &bundle, const std::string &source, bool success) {
	// The words are written out in lower case on purpose of the key's format: passing the bool
	// itself would pick the overload that sends "True" or "False".
	EventBuilder("asset_bundle_download")
		.Add("bundle_id", bundle)
		.Add("source", source)
		.Add("success", success ? "true" : "false")
		.Send();
}

void SendDeviceInfoEvent() {
	EventBuilder event("device_info");
	if (!event.Service())
		return;
	// Read once and kept, since seven of the keys below come from it.
	Device::GraphicsInfo graphics = Device::Graphics();
	event.Add("deviceName", Device::Model())
		.Add("graphicsDeviceName", graphics.name)
		.Add("graphicsDeviceType", graphics.type)
		.Add("graphicsDeviceVendor", graphics.vendor)
		.Add("graphicsDeviceVersion", graphics.version)
		.Add("graphicsMemorySize", graphics.megabytes)
		.Add("graphicsMultiThreaded", graphics.isMultiThreaded)
		.Add("graphicsShaderLevel", graphics.shaderLevel)
		.Add("processorCount", Device::ProcessorCount())
		.Add("processorType", Device::ProcessorType())
		.Add("systemMemorySize", Device::MemoryInMegabytes())
		.addCommonFields()
		.Send();
}

void SendAndroidPathEvent() {
	EventBuilder event("storage_path");
	if (!event.Service())
		return;
	// The folder is the sole key; no common fields follow it.
	event.Add("p", engine::Files::DataFolder()).Send();
}

void SendLinkIdEvent(const std::string &type, const std::string &id) {
	EventBuilder("link_id").Add("type", type).Add("linked_id", id).addCommonFields(Game::IsLoaded()).Send();
}

void SendCloudSaveEvent(const std::string &type, const std::string &screen, const std::string &details,
						bool withCommonFields) {
	// Empty details move the common fields up: they begin at the third key instead of the fourth.
	EventBuilder("fb_cloud_funnel")
		.Add("type", type)
		.Add("screen", screen)
		.AddIfGiven("details", details)
		.addCommonFields(withCommonFields)
		.Send();
}

void SendCloudMigrateEvent(const std::string &deviceID, const std::string &socialNetworkID) {
	EventBuilder("cloud_migrate")
		.Add("device_id", deviceID)
		.Add("facebook_id", socialNetworkID)
		.addCommonFields()
		.Send();
}

void SendFriendsEvent(const std::string &type, const std::string &backendUserID, const std::string &friendTag) {
	EventBuilder("friends")
		.Add("type", type)
		.Add("tarnquill_id", backendUserID)
		.Add("add_friend_type", friendTag)
		.addCommonFields()
		.Send();
}

void SendFriendInviteEvent(const std::string &type, const std::vector<std::string> &invitedIDs) {
	// The ids become one text, so "a" and "b" are sent as "a, b". The key is there for an empty
	// list too.
	EventBuilder("friends_invite")
		.Add("type", type)
		.Add("invited_user_fb_id", engine::Join(invitedIDs, ", "))
		.addCommonFields()
		.Send();
}

void SendProfileEvent(const std::string &name) {
	EventBuilder("profile").Add("name", name).addCommonFields().Send();
}

void SendNicknameEvent(const std::string &nickname) {
	EventBuilder("nickname").Add("nickname", nickname).addCommonFields().Send();
}

} // namespace HwAnalyticsHelper
