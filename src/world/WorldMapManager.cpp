/*
 * Runs the world map: it gathers the places that have a level, sends pawn and camera to the one
 * that is chosen and opens the level panel for it. Awake fills the list of places that the
 * searches, the clicks and the start-up steps all rely on, so it has to come first. A click goes
 * through LevelClicked to ShowInfoFor, which hands the same active level id to pawn, camera and
 * panel. The id of the most recent level travels through the save data and puts the pawn back
 * where it stood.
 */
#include "world/WorldMapManager.h"

#include "ads_crm/CRMOfferManager.h"
#include "ads_crm/HwCRMOfferHelper.h"
#include "ads_crm/ICRMOfferManagementService.h"
#include "app/Game.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Colliders.h"
#include "engine/widgets/Widget.h"
#include "framework/HwServices.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/records/SaveData_World.h"
#include "social/HwFriendUtils.h"
#include "social/HwUserModel.h"
#include "ui/GuiManager.h"
#include "ui/hud/HudParts.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"
#include "world/CameraManager.h"
#include "world/Component_Lumo_LevelInfoPanel.h"
#include "world/WorldMapLocation.h"
#include "world/WorldMap_UIEventHandler.h"

#include <cmath>

using engine::Ref;

// ---- Set-up ----

// All places are still active here. One without a level is taken away, and nobody hears of it any more.
void WorldMapManager::Awake() {
	for (const Location &location : levelContainer->GetAllBelow<WorldMapLocation>(false))
		if (location->Init())
			worldMapLocations.push_back(location);
	// try_emplace keeps the first place for an id. A later one with the same id stays in the list
	// but is not reached through these tables.
	for (const Location &location : worldMapLocations) {
		worldMapLocationById.try_emplace(location->m_levelID, location);
		worldMapLocationByActiveId.try_emplace(location->ActiveLevelID(), location);
	}
	// Needs a loop of its own: a child may come later in the list than its parent, so the table of
	// ids must be complete first. A child level that has no place on the map is left out without a
	// report.
	for (const Location &location : worldMapLocations)
		for (const engine::Def<LevelData> &child : location->m_regularLevelData->Children)
			if (auto found = worldMapLocationById.find(child->LevelID); found != worldMapLocationById.end())
				location->m_unlockList.push_back(found->second);
}

void WorldMapManager::Start() {
	Ref<WorldMap_UIEventHandler> hud = WorldMap_UIEventHandler::Instance();
	bool hasBegun = IsLevelCompleted(hud->IvrosLevel->m_levelID);
	// While the pawn is hidden, MovePawnTo does nothing, so until this level is completed a click
	// moves only the camera.
	markerPawn->SetActive(hasBegun);
	SetShown(hud->IvrosLevelArrow, !hasBegun);
	// The camera springs back into this box.
	cameraManager->bounds = boundsCollider->WorldBounds();
	// The camp counts as new while its marker is shown and its level has no HomeStats yet. The
	// null checks must stay in front of what they guard.
	bool isCampNew = hud->CampLevelMarker && hud->CampLevelMarker->IsActive() && hud->Location_Home &&
					 !hud->Location_Home->m_regularLevelData->HomeStats;
	SetShown(hud->CampUIButtonArrow, isCampNew);
	InitGrubbetTowers();
	StartRoutine(ShowLevelCompletion());
	if (const std::string &won = Game::Instance->m_levelIDJustCompletedForFirstTime; !won.empty())
		HwCRMOfferHelper::RequestLevelCompletedOffer(won);
}

void WorldMapManager::Update() {
	CheckForGrubbetTowerTap();
}

// ---- Places ----

WorldMapManager::Location WorldMapManager::GetLocationForLevelID(const std::string &levelID) const {
	// Either id of a place finds it, the regular one or that of its challenge level. The first
	// match in the list wins and an unknown id gives null, so MovePawnTo and MoveCameraTo need an
	// id that is on the map.
	for (const Location &location : worldMapLocations)
		if (location->m_levelID == levelID || (location->HasChallengeLevel() && location->m_challengeLevelID == levelID))
			return location;
	return nullptr;
}

// Progress is measured from left to right: the place with the greatest x is the furthest, leaving
// out test levels and secret places. With places at x 2, 7 and 9 and the last one locked,
// onlyUnlocked gives the one at 7, otherwise the one at 9. At equal x the earlier in the list
// stays, and without a candidate the result is null.
WorldMapManager::Location WorldMapManager::FindFurthest(bool onlyUnlocked) const {
	Location furthest;
	for (const Location &location : worldMapLocations) {
		if ((onlyUnlocked && location->Locked()) || location->ActiveLevelData()->IsTest || location->IsSecret())
			continue;
		if (!furthest || location->Object()->Position().x > furthest->Object()->Position().x)
			furthest = location;
	}
	return furthest;
}

WorldMapManager::Location WorldMapManager::GetHighestUnlockedLevel() const {
	return FindFurthest(true);
}

bool WorldMapManager::HasCompletedLevelPath() const {
	// Locked places count here, so this asks about the real end of the path. A map without a
	// candidate is not completed.
	Location last = FindFurthest(false);
	return last && last->ActiveLevelData()->EverCompleted();
}

bool WorldMapManager::IsLevelCompleted(const std::string &levelID) {
	engine::Def<LevelData> level = LevelDataManager::LevelData[levelID];
	return level && level->EverCompleted();
}

// Reports a missing child and leaves it to the caller to skip it. The parent serves only the
// message and may be null.
bool WorldMapManager::VerifyChildLocation(Location child, Location parent) {
	if (!child)
		GuiManager::ErrorMessage("Level Unlock is null in m_unlocks list for: " + (parent ? parent->Name() : ""));
	return bool(child);
}

void WorldMapManager::DEBUG_SHOW_ALL_LOCATIONS() {
	for (const Location &location : worldMapLocations) {
		location->Object()->SetActive(true);
		location->UpdateElementVisibility();
	}
}

// ---- The pawn and the view ----

void WorldMapManager::MovePawnTo(float x, float y) {
	if (markerPawn->IsActive())
		Tween::MoveTo(markerPawn, "WorldPawnMoveToLevel", true, k_newLevelSlideOutAndPawnMoveSeconds, x, y);
}

void WorldMapManager::MovePawnTo(const std::string &levelID) {
	engine::Vec3 place = GetLocationForLevelID(levelID)->Object()->Position();
	MovePawnTo(place.x, place.y);
}

void WorldMapManager::TeleportPawnTo(const std::string &levelID) {
	Location location = GetLocationForLevelID(levelID);
	// An id that has no place on this map leaves the pawn where it is.
	if (!location)
		return;
	engine::Vec3 place = location->Object()->Position();
	// The pawn keeps its own z, so its depth against the map does not change.
	markerPawn->SetPosition({place.x, place.y, markerPawn->Position().z});
}

void WorldMapManager::MoveCameraTo(const std::string &levelID) {
	engine::Vec3 place = GetLocationForLevelID(levelID)->m_originalPosition;
	float panelWidth = WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript->CameraScreenOffsetWidthMarker->Width();
	// The panel covers the right side, hence the negative delta there. On a screen 1000 pixels
	// wide with a panel of 300, the place ends up at x 350, the middle of the free 700.
	cameraManager->SwoopTo(place.x, place.y, 0, -std::trunc(GuiManager::GuiPixelsToScreenPixels(panelWidth)), 0, 0);
}

// Each axis is checked alone and z is ignored: an offset of (0.04, 0.04) still counts as being
// there, (0.06, 0) does not.
bool WorldMapManager::IsPawnAtLocation(Location location) const {
	engine::Vec3 way = markerPawn->Position() - location->Object()->Position();
	return std::abs(way.x) <= 0.05f && std::abs(way.y) <= 0.05f;
}

void WorldMapManager::PositionMarkerPawnAtMostRecentLevel() {
	if (!mostRecentLevelId.empty())
		TeleportPawnTo(mostRecentLevelId);
}

// Who comes from the camp is shown where the way goes on.
void WorldMapManager::ForcePawnToMostRecentLevel() {
	// With the furthest place completed there is nowhere further to send the pawn, so it stays at
	// the camp.
	if (HasCompletedLevelPath())
		return;
	// This goes by where the pawn stands, so InitFromSaveData must have placed it before.
	for (const Location &location : worldMapLocations)
		if (location->IsCamp() && IsPawnAtLocation(location))
			JumpToHighestUnlockedLevel();
}

void WorldMapManager::JumpToHighestUnlockedLevel() {
	if (Location location = GetHighestUnlockedLevel())
		ShowInfoFor(location);
}

// ---- Choosing a level ----

void WorldMapManager::LevelClicked(Location location) {
	LevelClicked(location->ActiveLevelID());
}

void WorldMapManager::LevelClicked(const std::string &levelID) {
	Ref<WorldMap_UIEventHandler> hud = WorldMap_UIEventHandler::Instance();
	// An arrow that points at a level has done its work once that level is clicked.
	if (hud->IvrosLevel && hud->IvrosLevel->m_levelID == levelID) {
		SetShown(hud->IvrosLevelArrow, false);
	} else if (hud->Location_Home && hud->Location_Home->m_levelID == levelID) {
		SetShown(hud->CampLevelArrow, false);
		SetShown(hud->CampUIButtonArrow, false);
	}
	// The first click opens the panel and notes the time. Another one within k_DOUBLE_CLICK_TIME,
	// while the panel still shows that level, plays it. A slower one does nothing and does not
	// renew the time.
	if (!hud->LevelInfoPanelScript->IsShowingFor(levelID)) {
		lastClickTime = engine::Clock::Now();
		ShowInfoFor(GetLocationForLevelID(levelID));
	} else if (engine::Clock::Now() - lastClickTime <= k_DOUBLE_CLICK_TIME) {
		hud->LevelInfoPanelScript->PlayLevelButtonClicked();
	}
}

void WorldMapManager::ShowInfoFor(Location location) {
	std::string levelID = location->ActiveLevelID();
	MovePawnTo(levelID);
	MoveCameraTo(levelID);
	WorldMap_UIEventHandler::Instance()->LevelInfoPanelScript->ShowForLevel(levelID);
	PlaySelectSound(location);
}

void WorldMapManager::PlaySelectSound(const Location &location) {
	if (!AudioManager::Exists())
		return;
	Ref<AudioManager> audio = AudioManager::Instance();
	if (location->IsSecret())
		audio->Play(audio->SFX_SelectSecretLevel);
	else
		audio->Play(audio->SFX_Bundle_PageFlipSound, BundlePlayTypeID::Random);
}

// ---- Saving, and the first moment here ----

std::shared_ptr<SaveData_Map_World> WorldMapManager::GetSaveDataObject() {
	auto data = std::make_shared<SaveData_Map_World>();
	data->m_cameraData = Instance()->cameraManager->GetSaveDataObject();
	data->m_mostRecentLevelID = Instance()->mostRecentLevelId;
	return data;
}

void WorldMapManager::InitFromSaveData(const SaveData_Map_World &data) {
	Ref<WorldMapManager> map = Instance();
	// Without camera data the camera stays as the scene has set it.
	if (data.m_cameraData)
		map->cameraManager->InitFromSaveData(*data.m_cameraData);
	// The id must be set before the pawn is placed, since the placing reads it.
	map->mostRecentLevelId = data.m_mostRecentLevelID;
	map->PositionMarkerPawnAtMostRecentLevel();
}

void WorldMapManager::TellFriendsAboutBestLevel() const {
	auto me = HwFriendUtils::GetMyProfile();
	Location highest = GetHighestUnlockedLevel();
	// Sends an update only when the best level differs from the one in the profile. Both sides use
	// m_levelID, so a switch to the challenge level of the same place is no change.
	if (!me || !highest || highest->m_levelID == me->BestLevelId)
		return;
	HwUserModel changed = *me;
	changed.BestLevelId = highest->m_levelID;
	HwFriendUtils::UpdateMyProfile(changed);
}

void WorldMapManager::OnWorldFinishedLoading() {
	if (MusicManager::Exists())
		MusicManager::Instance()->TryStartOrContinueTrack();
	ForcePawnToMostRecentLevel();
	TellFriendsAboutBestLevel();
	// Music, pawn and profile come before this check, so they do not wait for the services. Only
	// the offers and the login counter need them.
	if (!HwServices::isReady())
		return;
	HwServices::GetCRMOfferService()->LoadOffers();
	CRMOfferManager::Instance().UpdateLoginCounter();
	HwServices::GetCRMOfferService()->ShowOffer("");
}

void WorldMapManager::Describe(engine::Description<WorldMapManager> &d) {
	d.Field("cameraManager", &WorldMapManager::cameraManager);
	d.Field("boundsCollider", &WorldMapManager::boundsCollider);
	d.Field("markerPawn", &WorldMapManager::markerPawn);
	d.Field("levelContainer", &WorldMapManager::levelContainer);
	d.Field("levelLootChest", &WorldMapManager::levelLootChest);
	d.Operation("JumpToHighestUnlockedLevel", &WorldMapManager::JumpToHighestUnlockedLevel);
	d.Operation("DEBUG_SHOW_ALL_LOCATIONS", &WorldMapManager::DEBUG_SHOW_ALL_LOCATIONS);
}
REGISTER_COMPONENT(WorldMapManager)
