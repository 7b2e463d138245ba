#pragma once

#include "engine/core/Vector.h"
#include "foundation/Singleton.h"

#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

class CameraManager;
class Component_GrubbetTower;
class Component_LevelLootChest_InWorld;
class Component_Lumo_UITransition;
class LevelData;
class WorldMapLocation;
struct SaveData_Map_World;
namespace engine {
class BoxCollider;
class Template;
} // namespace engine

// The map of all levels: its places, the pawn on the one that was chosen last, the way into a level, and the grubbets'
// towers.
class WorldMapManager : public Singleton<WorldMapManager> {
public:
	using Location = engine::Ref<WorldMapLocation>;
	using Tower = engine::Ref<Component_GrubbetTower>;
	// The towers of one type, in the order in which they fall.
	using Towers = std::vector<Tower>;
	using TowerCounts = std::map<std::string, int>;

	static constexpr float k_newLevelSlideOutAndPawnMoveSeconds = 0.75f;
	static constexpr float k_DOUBLE_CLICK_TIME = 0.6f;
	static constexpr float k_LEVEL_COMPLETION_DELAY = 1.5f;
	static constexpr const char *k_campLevelID = "Level_Home";
	// The types of towers, as a level's "Grubbet Tower ID" names them.
	static constexpr const char *k_campTower = "camp";
	static constexpr const char *k_rewardsTower = "levelrewards";
	static constexpr const char *k_starTower = "star";
	static constexpr const char *k_mirtTower = "mirt";

	// Towers aren't saved: this counts the tower of every level that was won as destroyed.
	static void Init();
	// Counts them again after a win, and the level's tower then waits for its taps. The last one that guards the chest
	// gives it to the player in the write that counts the win.
	static void RefreshTowerActiveState();
	static bool IsMirtRescued();
	void InitGrubbetTowers();
	void ShowArrowsOverActiveTowers();
	engine::Ref<engine::SceneObject> ShowArrowOnTower(Tower tower);
	int GetRemainingTowers(const std::string &type) const;
	bool AreAllTowersDestroyed(const std::string &type) const { return GetRemainingTowers(type) <= 0; }
	// How many towers of the type have fallen, as in "1/3".
	std::string GetTowersDestroyedProgress(const std::string &type) const;
	bool isWorldMapV2CampUnlocked() const { return AreAllTowersDestroyed(k_campTower); }
	// Sends a pulse to the next tower of the type, from the level whose win strikes it.
	void ShootGrubbetTowerPulse(const std::string &type);
	void CheckForGrubbetTowerTap();
	void OnGrubbetTowerTap(Tower tower);
	void ShowIvroQuestBubble();
	void OnIvroHudTap();

	// The place that holds this level, be it the ordinary one or the challenge.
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
	// What coming back into a level will cost that the player leaves now, to go on there or to start over.
	static int GetEnergyCostOfReturn(const LevelData &level, bool startsOver);
	// What the entry under way has cost. When the player gets to the map or the camp instead, they get it back, above
	// the cap if need be; once the level stands, it is spent.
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
	// Does nothing, for the competitions that had a leaderboard are no more.
	void ChecksForEventType2Leaderboard() {}

	static void Describe(engine::Description<WorldMapManager> &d);

	engine::Ref<CameraManager> cameraManager;
	engine::Ref<engine::BoxCollider> boundsCollider;
	engine::Ref<engine::SceneObject> markerPawn;
	engine::Ref<engine::SceneObject> levelContainer;
	Towers campGrubbetTowers;
	Towers chestGrubbetTowers;
	Towers starGrubbetTowers;
	Towers mirtGrubbetTowers;
	engine::Ref<Component_LevelLootChest_InWorld> levelLootChest;
	engine::Ref<engine::SceneObject> mirtsShip;
	engine::Ref<engine::Template> friendNodePrefab;
	engine::Ref<engine::Template> towerArrowPrefab;
	engine::Ref<engine::Template> towerPulsePrefab;
	engine::Ref<engine::Template> towerTapPrefab;
	engine::Ref<engine::Template> towerPulseHitPrefab;
	engine::Ref<engine::Template> campUnlockPrefab;
	engine::Ref<engine::Template> mirtRescuePrefab;

	// The towers below a type's destroyed count are gone, and the others below its active count take taps. Both counts
	// outlive the map.
	static inline TowerCounts grubbetTowersActiveByType;
	static inline TowerCounts grubbetTowersDestroyedByType;
	std::map<std::string, Towers> grubbetTowers;

	std::vector<Location> worldMapLocations;
	std::unordered_map<std::string, Location> worldMapLocationById;
	std::unordered_map<std::string, Location> worldMapLocationByActiveId;
	// When a tap last opened the level's panel, in scaled seconds.
	double lastClickTime = 0;
	// The level of that tap. The panel may have turned to another since, and one tap there is no second one.
	std::string m_lastClickedLevel;
	std::string mostRecentLevelId;
	bool IsCampHealing = false;

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	void SwellTouchedPlace();
	// What a win has changed on the map, once the player is here.
	engine::Routine ShowLevelCompletion();
	Location FindFurthest(bool onlyUnlocked) const;
	void ShowInfoFor(Location location);
	void TellFriendsAboutBestLevel() const;
	void AskForFriends();
	// Puts the pictures of the friends whose best level this is at its place.
	void PlaceFriends(const std::string &levelID, const std::vector<std::string> &pictures);
	static void PlaySelectSound(const Location &location);

	int CountTowers(const std::string &type) const;
	Tower TowerAt(const std::string &type, int index) const;
	// The guide says again what he is saying.
	void FollowLanguage();
	engine::Routine ShowArrowsLater();
	engine::Routine ShootPulse(engine::Vec2 source, Tower tower);
	static engine::Routine ShowEffect(engine::Ref<engine::Template> effect, engine::Vec3 place, float seconds);
	static void StoreChainedChest();
	engine::Routine DestroyTower(Tower tower);
	engine::Routine UnlockCamp();
	engine::Routine FlyChest();
	engine::Routine RescueMirt(engine::Vec3 towerPosition);
	engine::Routine UnlockQuests();

	engine::RoutineHandle m_delayedArrows;
};
