#pragma once

#include "engine/core/Vector.h"
#include "foundation/NotBuilt.h"
#include "foundation/Singleton.h"

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class CameraManager;
class Component_Lumo_UITransition;
class WorldMapLocation;
struct SaveData_Map_World;
namespace engine {
class BoxCollider;
}

// The map of all levels: its places, the pawn on the one that was chosen last, and the way into a level.
class WorldMapManager : public Singleton<WorldMapManager> {
public:
	using Location = engine::Ref<WorldMapLocation>;

	static constexpr float k_newLevelSlideOutAndPawnMoveSeconds = 0.75f;
	static constexpr float k_DOUBLE_CLICK_TIME = 0.6f;
	static constexpr float k_LEVEL_COMPLETION_DELAY = 1.5f;

	// The towers; they also exist without a map. There are none yet.
	static void Init() { NotBuilt("world map"); }
	static void RefreshTowerActiveState() { NotBuilt("world map"); }
	void InitGrubbetTowers() { NotBuilt("world map"); }
	bool CheckForGrubbetTowerTap() {
		NotBuilt("world map");
		return false;
	}

	// By the ordinary or the challenge level.
	Location GetLocationForLevelID(const std::string &levelID) const;
	void LevelClicked(Location location);
	void LevelClicked(const std::string &levelID);
	void MovePawnTo(const std::string &levelID);
	void MovePawnTo(float x, float y);
	void TeleportPawnTo(const std::string &levelID);
	void MoveCameraTo(const std::string &levelID);
	Location GetHighestUnlockedLevel() const;
	void JumpToHighestUnlockedLevel();
	bool HasCompletedLevelPath() const;
	bool IsPawnAtLocation(Location location) const;
	void ForcePawnToMostRecentLevel();
	void PositionMarkerPawnAtMostRecentLevel();
	static bool IsLevelCompleted(const std::string &levelID);

	// False when the player stays: too little energy, or the level has changed since it was saved.
	static bool
	TryEnterLevelAndChargeProperEnergyCost(const std::string &levelID, bool addToBackStack,
										   engine::Ref<Component_Lumo_UITransition> transitionToHide = nullptr,
										   Location location = nullptr);
	// What entering costs now, as panel and entry both see it.
	static int GetEnergyCost(const std::string &levelID);
	// What the entry under way has cost. When its level can't be loaded, the player gets it back, above the cap if need
	// be; once the level stands, it is spent.
	static inline int EnergyOfEntry = 0;
	static void ReturnEnergyOfEntry();

	static std::shared_ptr<SaveData_Map_World> GetSaveDataObject();
	static void InitFromSaveData(const SaveData_Map_World &data);
	void OnWorldFinishedLoading();
	static void TryShowRewardsDialog();
	void TryShowRatingsDialog_AndClearLevelJustWonID();
	bool CheckForTomeTip(const std::string &levelID);
	void TriggerLocationChildrenAppearance(Location completedLocation, bool isTipShowing);
	void DEBUG_SHOW_ALL_LOCATIONS();
	static bool VerifyChildLocation(Location child, Location parent);
	// The competitions are no more.
	void ChecksForEventType2Leaderboard() {}
	void ShowIvroQuestBubble() { NotBuilt("world map"); }

	static void Describe(engine::Description<WorldMapManager> &d);

	engine::Ref<CameraManager> cameraManager;
	engine::Ref<engine::BoxCollider> boundsCollider;
	engine::Ref<engine::SceneObject> markerPawn;
	engine::Ref<engine::SceneObject> levelContainer;
	engine::Ref<engine::SceneObject> levelLootChest;

	std::vector<Location> worldMapLocations;
	std::unordered_map<std::string, Location> worldMapLocationById;
	std::unordered_map<std::string, Location> worldMapLocationByActiveId;
	// Scaled seconds.
	double lastClickTime = 0;
	std::string mostRecentLevelId;
	bool IsCampHealing = false;

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	// What a win has changed on the map, once the player is here.
	engine::Routine ShowLevelCompletion();
	Location FindFurthest(bool onlyUnlocked) const;
	void ShowInfoFor(Location location);
	void TellFriendsAboutBestLevel() const;
	static void PlaySelectSound(const Location &location);
};
