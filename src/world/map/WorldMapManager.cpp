/*
 * Gathers the places of the map when it wakes, links each to those that its win opens, and then
 * finds places by level, moves the pawn between them and saves where the player was. The searches
 * all run over the one list that Awake fills, so they find nothing before it. The static save
 * methods go through Instance() and need the map to exist. In each frame Update looks for taps on
 * towers and lets the place under the finger or mouse swell.
 */
#include "world/map/WorldMapManager.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Template.h"
#include "engine/input/Colliders.h"
#include "foundation/Reports.h"
#include "level/LevelData.h"
#include "level/LevelDataManager.h"
#include "save/records/SaveData_World.h"
#include "ui/motion/Tween.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"
#include "world/map/WorldMapLocation.h"
#include "world/towers/Component_GrubbetTower.h"
#include "world/towers/Component_LevelLootChest_InWorld.h"

#include <cmath>

using engine::Ref;

// ---- Set-up ----

// All places are still active here. One without a level is taken away, and nobody hears of it any more.
void WorldMapManager::Awake() {
	for (const Location &location : levelContainer->GetAllBelow<WorldMapLocation>(false))
		if (location->Init())
			worldMapLocations.push_back(location);
	for (const Location &location : worldMapLocations) {
		// When two places share an ID, try_emplace keeps the first and ignores the later one.
		worldMapLocationById.try_emplace(location->m_levelID, location);
		// The active ID is read once, at this moment. A challenge that is won later doesn't change
		// the key.
		worldMapLocationByActiveId.try_emplace(location->ActiveLevelID(), location);
	}
	// This needs a pass of its own, because a child may stand later in the list than its parent.
	// Children that have no place on this map are passed over.
	for (const Location &location : worldMapLocations)
		for (const engine::Def<LevelData> &child : location->m_regularLevelData->Children)
			if (auto found = worldMapLocationById.find(child->LevelID); found != worldMapLocationById.end())
				location->m_unlockList.push_back(found->second);
}

void WorldMapManager::Update() {
	CheckForGrubbetTowerTap();
	SwellTouchedPlace();
}

void WorldMapManager::SwellTouchedPlace() {
	Ref<engine::SceneObject> pressed = InputManager::Lumo_TouchedObject();
	// A press goes before a hover. The object found may be a part deep inside the place, so the
	// place is looked for above it.
	Ref<engine::SceneObject> touched = pressed ? pressed : InputManager::Lumo_MouseHoveredObject();
	if (Location place = touched ? touched->GetAbove<WorldMapLocation>() : nullptr)
		place->SwellUnderTouch(bool(pressed));
}

// ---- Places ----

WorldMapManager::Location WorldMapManager::GetLocationForLevelID(const std::string &levelID) const {
	// Both IDs are compared, so a level is found whether or not it is the one in force. The test
	// for a challenge keeps an empty ID from matching a place that has none.
	for (const Location &location : worldMapLocations)
		if (location->m_levelID == levelID ||
			(location->HasChallengeLevel() && location->m_challengeLevelID == levelID))
			return location;
	return nullptr;
}

// Furthest means the greatest x: of places at 10, 40 and 25 the one at 40 is taken. On a tie the
// earlier in the list stays, and the result is null when no place qualifies.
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
	// Locked places count too, so the path isn't complete while its last place is still closed.
	// The level in force there decides, which may be the challenge.
	Location last = FindFurthest(false);
	return last && last->ActiveLevelData()->EverCompleted();
}

bool WorldMapManager::IsLevelCompleted(const std::string &levelID) {
	engine::Def<LevelData> level = LevelDataManager::LevelData[levelID];
	// A lookup that yields nothing counts as not completed.
	return level && level->EverCompleted();
}

// Only reports a missing child. The caller has to skip it when this returns false.
bool WorldMapManager::VerifyChildLocation(Location child, Location parent) {
	if (!child)
		Globals::ReportError("Level Unlock is null in m_unlocks list for: " + (parent ? parent->Name() : ""));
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
	// An inactive pawn gets no tween and stays where it is.
	if (markerPawn->IsActive())
		Tween::MoveTo(markerPawn, "WorldPawnMoveToLevel", true, k_newLevelSlideOutAndPawnMoveSeconds, x, y);
}

void WorldMapManager::MovePawnTo(const std::string &levelID) {
	// The ID must belong to a place on the map, for the result is used untested. TeleportPawnTo
	// also takes an unknown ID and then leaves the pawn alone.
	engine::Vec3 place = GetLocationForLevelID(levelID)->Object()->Position();
	MovePawnTo(place.x, place.y);
}

void WorldMapManager::TeleportPawnTo(const std::string &levelID) {
	Location location = GetLocationForLevelID(levelID);
	if (!location)
		return;
	engine::Vec3 place = location->Object()->Position();
	// The pawn keeps its own z, so a jump doesn't change its depth against the islands.
	markerPawn->SetPosition({place.x, place.y, markerPawn->Position().z});
}

bool WorldMapManager::IsPawnAtLocation(Location location) const {
	engine::Vec3 way = markerPawn->Position() - location->Object()->Position();
	// Each axis is tested by itself: 0.04 off in both still counts as there, 0.06 off in one
	// doesn't. Z is left out because the pawn has a depth of its own.
	return std::abs(way.x) <= 0.05f && std::abs(way.y) <= 0.05f;
}

void WorldMapManager::PositionMarkerPawnAtMostRecentLevel() {
	if (!mostRecentLevelId.empty())
		TeleportPawnTo(mostRecentLevelId);
}

// Who comes from the camp is shown where the way goes on.
void WorldMapManager::ForcePawnToMostRecentLevel() {
	// Once the last place is completed, the pawn may stay at the camp.
	if (HasCompletedLevelPath())
		return;
	for (const Location &location : worldMapLocations)
		if (location->IsCamp() && IsPawnAtLocation(location))
			JumpToHighestUnlockedLevel();
}

void WorldMapManager::JumpToHighestUnlockedLevel() {
	// With no unlocked place to go to, nothing happens.
	if (Location location = GetHighestUnlockedLevel())
		ShowInfoFor(location);
}

// ---- Saving ----

std::shared_ptr<SaveData_Map_World> WorldMapManager::GetSaveDataObject() {
	auto data = std::make_shared<SaveData_Map_World>();
	// The camera manager makes its own part of the record, and InitFromSaveData hands the same
	// part back to it.
	data->m_cameraData = Instance()->cameraManager->GetSaveDataObject();
	data->m_mostRecentLevelID = Instance()->mostRecentLevelId;
	return data;
}

void WorldMapManager::InitFromSaveData(const SaveData_Map_World &data) {
	Ref<WorldMapManager> map = Instance();
	// A record may lack the camera's part, and then the view stays as it is.
	if (data.m_cameraData)
		map->cameraManager->InitFromSaveData(*data.m_cameraData);
	// The ID has to be stored before the pawn is placed, since the next call reads it. An empty
	// one leaves the pawn where it stands.
	map->mostRecentLevelId = data.m_mostRecentLevelID;
	map->PositionMarkerPawnAtMostRecentLevel();
}

// The list of places and the two maps by ID aren't named here, for Awake fills them from
// levelContainer.
void WorldMapManager::Describe(engine::Description<WorldMapManager> &d) {
	d.Field("cameraManager", &WorldMapManager::cameraManager);
	d.Field("boundsCollider", &WorldMapManager::boundsCollider);
	d.Field("markerPawn", &WorldMapManager::markerPawn);
	d.Field("levelContainer", &WorldMapManager::levelContainer);
	d.Field("levelLootChest", &WorldMapManager::levelLootChest);
	d.Field("campGrubbetTowers", &WorldMapManager::campGrubbetTowers);
	d.Field("chestGrubbetTowers", &WorldMapManager::chestGrubbetTowers);
	d.Field("starGrubbetTowers", &WorldMapManager::starGrubbetTowers);
	d.Field("mirtGrubbetTowers", &WorldMapManager::mirtGrubbetTowers);
	d.Field("mirtsShip", &WorldMapManager::mirtsShip);
	d.Field("friendNodePrefab", &WorldMapManager::friendNodePrefab);
	d.Field("towerArrowPrefab", &WorldMapManager::towerArrowPrefab);
	d.Field("towerPulsePrefab", &WorldMapManager::towerPulsePrefab);
	d.Field("towerTapPrefab", &WorldMapManager::towerTapPrefab);
	d.Field("towerPulseHitPrefab", &WorldMapManager::towerPulseHitPrefab);
	d.Field("campUnlockPrefab", &WorldMapManager::campUnlockPrefab);
	d.Field("mirtRescuePrefab", &WorldMapManager::mirtRescuePrefab);
	d.Operation("OnIvroHudTap", &WorldMapManager::OnIvroHudTap);
	d.Operation("JumpToHighestUnlockedLevel", &WorldMapManager::JumpToHighestUnlockedLevel);
	d.Operation("DEBUG_SHOW_ALL_LOCATIONS", &WorldMapManager::DEBUG_SHOW_ALL_LOCATIONS);
}
REGISTER_COMPONENT(WorldMapManager)
