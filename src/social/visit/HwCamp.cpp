// A visit begins and ends, and what the visitor can do meanwhile.

#include "social/visit/HwCamp.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "framework/HwServices.h"
#include "level/land/Sea.h"
#include "play_events/HwAnalyticsHelper.h"
#include "save/records/SaveData_Level.h"
#include "social/HwFriendUtils.h"
#include "social/ISocialModuleFriendService.h"
#include "social/gamebackend/QDSocialRecords.h"
#include "social/ui/Component_Lumo_CampProfilePic.h"
#include "social/visit/HwFriendCamp.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"

using engine::Ref;
using engine::ToText;

namespace {

constexpr SaveData_Camera FIRST_VIEW{{7.10374f, 12.29979f, -10}, 8.104266f};
constexpr float SECONDS_TO_MUSIC = 2;

} // namespace

// The screen of the way here stays until the camp stands.
void HwCamp::Awake() {
	Instance = this;
	// Keeps LateUpdate from driving input and camera before there is a camp; LoadCamp enables the
	// component again once everything stands.
	SetEnabled(false);
	ShowLoadTransition(ScriptLocalization::Get("Script/Load_EnteringCamp"));
}

// The order of steps matters. Everything after the first two lines reads user or friendCampData.
// LoadTiles fills ground and visibleIndices, which the dead land, the fog, the camera bounds, the
// sea and the dragons' flights depend on. SetUpCamera sets the bounds that the sea is then given.
void HwCamp::LoadCamp(std::shared_ptr<HwUserModel> i_user, std::shared_ptr<HwFriendCamp> i_campData) {
	user = std::move(i_user);
	friendCampData = std::move(i_campData);
	HideLoadTransition();
	ShowHeader();

	LoadTiles();
	LoadDeadLand();
	LoadFog();
	for (const auto &record : friendCampData->level->m_drawnObjectsData)
		LoadObject(*record);
	for (const auto &record : ChooseDragons(*friendCampData->monsters))
		LoadDragon(*record);
	SetUpCamera();
	// A square counts as ground where the grid holds a cell. Squares under fog hold none, so they
	// answer false like open water.
	m_sea->Surround(*friendCampData->map, CameraManager::Instance->bounds,
					[cells = ground](int x, int y) { return bool(cells.Get({x, y})); });

	SetEnabled(true);
	if (MusicManager::Exists())
		MusicManager::Instance()->StopTrack();
	StartRoutine(StartMusic());
	AudioManager::Play(&AudioManager::SFX_Moon_RewardObtained);
	HwAnalyticsHelper::SendFriendsEvent("visit", user->TarnquillId, user->Tag);
}

engine::Routine HwCamp::StartMusic() {
	co_await engine::Seconds{SECONDS_TO_MUSIC};
	// The manager is looked up again, because it may have gone during the wait.
	if (MusicManager::Exists())
		MusicManager::Instance()->StartTrack();
}

void HwCamp::QuitCamp() {
	Game::Instance->Request_LoadHome(false);
	if (MusicManager::Exists()) {
		MusicManager::Instance()->StopTrack();
		MusicManager::Instance()->StartTrack();
	}
}

// ---- The view ----

void HwCamp::SetUpCamera() {
	CameraManager &camera = *CameraManager::Instance;
	camera.InitFromSaveData(FIRST_VIEW);
	InputManager::allowDrag = false;
	camera.zoomMin = CameraManager::k_zoomNarrowest_InLevel;
	camera.zoomMax = CameraManager::k_zoomWidest_InLevel;
	camera.residualDragTime = CameraManager::s_residualDragTimesPerScene.at(SceneID::Scene_Level);
	camera.bounds = GetBounds(ground.dimensions.x, ground.dimensions.y);
	// These two calls come last so that they work with this camp's zoom limits and bounds, not
	// with those of the scene before.
	camera.CheckForZoom();
	camera.StayInBounds();
}

// Each side of the box comes from another corner of the grid: left from (0, height), bottom from
// (0, 0), right from (width, 0) and top from (width, height). The box is then built from its
// middle: a lower corner of (-4, 0) and a size of (10, 6) give the middle (1, 3). The huge depth
// keeps z from limiting anything.
engine::Bounds HwCamp::GetBounds(int width, int height) const {
	auto corner = [this](int x, int y) { return iso.GetPosition2D(HwIndex{x, y}.ToVector2()); };
	engine::Vec2 lower{corner(0, height).x, corner(0, 0).y};
	engine::Vec2 size = engine::Vec2{corner(width, 0).x, corner(width, height).y} - lower;
	return engine::Bounds::Around(engine::Vec3(lower + size * 0.5f), engine::Vec3(size, 999999));
}

// The game leaves these steps to the camp while it is here.
void HwCamp::LateUpdate() {
	InputManager::LateUpdate_PlayingState();
	CameraManager::Instance->LateUpdate_Custom();
	// Comes last, after the camera step has had its chance to use this frame's input.
	InputManager::FinalUpdate();
}

// ---- The host ----

void HwCamp::ShowHeader() {
	nameLabel->SetText(user->CampName);
	scoreLabel->SetText(ToText(user->Score));
	starsLabel->SetText(ToText(user->StarCount));
	dragonPowerLabel->SetText(ToText(user->DragonPower));
	photoImage->Init(user->ProfilePicUrl);
	ShowInviteMarkers();
}

void HwCamp::ShowInviteMarkers() {
	// The type of the model decides who is a stranger, not a flag: any user that isn't a Friend
	// counts as one. For a friend both markers are hidden.
	bool isStranger = !std::dynamic_pointer_cast<HwUserModel::Friend>(user);
	inviteButton->SetActive(isStranger);
	inviteSent->SetActive(isStranger && HwServices::GetFriendService()->HasInviteBeenSent(user));
}

void HwCamp::InviteFriendFromCamp() {
	// The markers change at once, without waiting for the server. If the invitation fails,
	// ShowInviteMarkers works them out afresh from what the service knows.
	inviteButton->SetActive(false);
	inviteSent->SetActive(true);
	// Holds the host rather than the camp, so it still works when the visitor has left before the
	// answer comes. The failure callback touches this camp's widgets and is therefore handed over
	// together with a Ref to the camp.
	auto onSent = [host = user](std::shared_ptr<HwFriendRequestModel>) {
		AudioManager::Play(&AudioManager::SFX_Friend_AddFriend);
		HwAnalyticsHelper::SendFriendsEvent("add_friend", host->TarnquillId, host->Tag);
	};
	auto onFailure = [this] {
		HwFriendUtils::ShowGenericError();
		ShowInviteMarkers();
	};
	HwServices::GetFriendService()->InviteFriend(user, QDSocialGBSModuleConsts::FriendSources::IN_GAME, onSent,
												 {Ref<HwCamp>(this), onFailure});
}

void HwCamp::OnReportClicked() {
	auto host = std::dynamic_pointer_cast<HwUserModel::Friend>(user);
	// A stranger gives a null host and so isn't built in, which means strangers can be reported as
	// well as real friends.
	bool isBuiltIn = host && host->ProfileType == HwUserModel::Friend::BUILT_IN;
	if (!isBuiltIn && BrightmarrowAppConfig::FRIEND_REPORTING_ENABLED())
		HwFriendUtils::ShowBlockOrReportUserPopup(user, HwFriendUtils::GetDefaultBlockAction(user));
}

// The strings are the names a template sets the fields by, and they needn't match the members:
// "sea" fills m_sea. Renaming a member must leave its string alone.
void HwCamp::Describe(engine::Description<HwCamp> &d) {
	d.Field("photoImage", &HwCamp::photoImage);
	d.Field("dragonPowerLabel", &HwCamp::dragonPowerLabel);
	d.Field("scoreLabel", &HwCamp::scoreLabel);
	d.Field("starsLabel", &HwCamp::starsLabel);
	d.Field("nameLabel", &HwCamp::nameLabel);
	d.Field("inviteButton", &HwCamp::inviteButton);
	d.Field("inviteSent", &HwCamp::inviteSent);
	d.Field("reportButton", &HwCamp::reportButton);
	d.Field("sea", &HwCamp::m_sea);
	d.Field("LoadTransitionScreen", &HwCamp::LoadTransitionScreen);
	d.Field("LoadTransitionLabel", &HwCamp::LoadTransitionLabel);
	d.Field("LoadTransitionProgressBar", &HwCamp::LoadTransitionProgressBar);
	d.Field("LoadTransitionProgressLabel", &HwCamp::LoadTransitionProgressLabel);
	d.Operation("QuitCamp", &HwCamp::QuitCamp);
	d.Operation("InviteFriendFromCamp", &HwCamp::InviteFriendFromCamp);
	d.Operation("OnReportClicked", &HwCamp::OnReportClicked);
	d.Operation("OpenDragonBook", &HwCamp::OpenDragonBook);
	d.Operation("CloseDragonBook", &HwCamp::CloseDragonBook);
}
REGISTER_COMPONENT(HwCamp)
