#pragma once

#include "creatures/Being.h"
#include "creatures/dragons/DragonIntent.h"
#include "creatures/dragons/MonsterStateID.h"

#include <string>
#include <vector>

class MonsterDefinition;
enum class HomeEnterReasonID;
struct SaveData_HomeStats;
struct SaveData_Monster;

// A dragon: it picks its own work, obeys the player's finger, and in the camp tires and sleeps. The board holds it
// while it is here; OwnedMonsterManager remembers it across levels.
//
// The acts of a dragon lie in source files of their own: Life, Choice, Work, Homes and Orders.
class Monster : public Being {
public:
	using Dragons = std::vector<engine::Ref<Monster>>;

	static constexpr float k_chanceOfDragonGreeting = 0.3f;
	static constexpr const char *k_dragonNameBaseLocKey = "DragonName/Name_";
	static constexpr int k_maxDragonNameIndex = 279;
	static constexpr float k_userDirectedMoveSpeedMultiplier = 5;
	static constexpr float k_wanderChanceIfOverDeadTiles = 0.2f;
	static constexpr float k_relaxChanceWhenBoardTooFullOfMonsters = 0.33f;
	static constexpr float k_buildChanceForNonBuilder = 0.3f;
	// With so many outside, the board counts as crowded.
	static constexpr int k_maxActiveMonsters = 16;
	static inline const RangeF k_idleTimeRange{2.5f, 5.5f};
	static inline const RangeF k_idleTimeRangeJustHarvested{0.5f, 1.5f};

	static inline bool Cheat_AllAutonomyOn = true;
	// All dragons of the level, in the order in which they came. Orders and wakes change these lists: walk a copy.
	static inline Dragons Monsters;
	// The dragons of the level that are not inside a home.
	static inline Dragons ActiveMonsters;
	// All dragons of the level, the fastest builder first.
	static inline Dragons BestBuilders;
	// While a camp loads, the homes say here which dragon is in which of them. Both sides are GUIDs.
	static UberDictionary<uint64_t, uint64_t> LoadingSleeperToHomeGuidMap;
	static UberDictionary<uint64_t, uint64_t> LoadingRelaxerToHomeGuidMap;
	// How many dragons may harvest at once, and how many more the player has earned.
	static inline int s_baseNumConcurrentHarvesters = 0;
	static inline int s_earnedAdditionalConcurrentHarvesters = 0;

	static void Describe(engine::Description<Monster> &d);

	// ---- All dragons ----

	static int NumMonsters() { return int(Monsters.size()); }
	static bool AllMonstersAlseep() { return ActiveMonsters.empty() && TotalDragonPower > 0; }
	static bool IsBoardTooFullOfActiveMonsters() { return WouldBoardBeTooFullOfActiveMonstersWithNMore(0); }
	static bool WouldBoardBeTooFullOfActiveMonstersWithNMore(int n) {
		return n + int(ActiveMonsters.size()) >= k_maxActiveMonsters;
	}
	static int NumConcurrentHarvestersAllowed() {
		return s_baseNumConcurrentHarvesters + s_earnedAdditionalConcurrentHarvesters;
	}
	static int CountNumInState(MonsterStateID state);
	static int GetTotalWorkCapacity();
	static int GetTotalRemainingWorkCapacity();
	// How many kinds of dragon the player has seen.
	static int GetTotalDragonsDiscovered();
	static int TryGetCampTotalStars();
	// Writes the kinds of the three strongest dragons into the record.
	static void SetBestDragons(SaveData_HomeStats &stats);

	// ---- What it is ----

	// The kind of this dragon. It is none for an object whose sheet makes it no dragon.
	engine::Def<MonsterDefinition> MonsterDef() const;
	bool IsActive() const;
	// Whether the dragon belongs to a camp. This has nothing to do with the homes that it sleeps in.
	bool HasAHome() const { return !m_homeLevelID.empty(); }
	bool IsHome() const;
	bool AwayFromHome() const { return HasAHome() && !IsHome(); }
	bool Summoned() const { return AwayFromHome(); }
	// Also true on its way there; HomeCurrentlyInside tells whether it has arrived.
	bool InAHome() const { return MonsterState == MonsterStateID::Sleep || MonsterState == MonsterStateID::Relax; }
	engine::Ref<Enemy> EnemyTarget() const;
	// Outside the camp a dragon never tires.
	bool HasWorkCapacityAvailable() const;
	bool HarvesterCapHit() const;
	bool HarvesterCapForHomeStartHit() const;
	bool IsFreeToBuild() const;
	bool CanInterruptToBuild() const { return Idle() && !InAHome(); }

	// ---- Life ----

	void Awake() override;
	void Update() override;
	void MainInitialization() override;
	// Notes the level that it is in now, also among the owned dragons.
	void InitLevelIDs();
	void DestroyDrawnObject(DeathReasonID deathReason) override;
	using Being::DestroyDrawnObject;
	// Who belongs to a camp flies there by itself.
	bool CanBringHome() const override { return !HasAHome() && Being::CanBringHome(); }
	SaveData_Monster GetMonsterSaveDataObject() const;
	void InitMonsterFromSaveData(const SaveData_Monster &data);
	static void LevelLoadComplete();
	static void Monster_SceneChangeCleanup();
	static void ClearLoadingTables();

	// ---- Its own choice ----

	void MonsterUpdate();
	void ChooseAnAutonomousAction();
	void PickFillerAction();
	bool TryFindHarvestTarget();
	bool TryFindHarvestTarget_FromList(const DrawnObjects &list);
	DrawnObjects GetPotentialEnemyTargets() const;
	engine::Ref<DrawnObject> GetClosestEnemy(const DrawnObjects &list) const { return GetClosest(list); }
	bool CanAutonomouslyAttack(engine::Ref<DrawnObject> target) const;

	// ---- Work ----

	void SetToIdle() override;
	void SetToWander() override;
	// Stops what it does and lets go of what it has reserved. False when that can't be interrupted.
	bool SetToIdleIfInterruptible(bool allowForceDropOfItem);
	static void Save_TryForceAllMonstersToIdle();
	void CarryAndDrop(engine::Ref<DrawnObject> carryObject) override;
	void JustDroppedCarryItem(engine::Ref<DrawnObject> carryItem, bool wasForcedByPlayerInteraction) override;

	void InitiateAttackOn(engine::Ref<DrawnObject> enemy);
	void InitiateBuildOnReservedObject(engine::Ref<DrawnObject> target, AutonomyLevelID autonomyLevel);
	void InitiateHarvestOnReservedObject(engine::Ref<DrawnObject> target, AutonomyLevelID autonomyLevel);
	void InitiateWorkOnObject(engine::Ref<DrawnObject> target, AutonomyLevelID autonomyLevel);
	void FinishHarvest();
	// These leave the state as it is, and bear a target that is gone.
	void StopAttacking();
	void StopBuilding();
	void StopHarvesting();
	void StopWorkingOn();

	void TryUseAWorkCapacity();
	void RefreshWorkCapacity(int bonusEnergy);

	// ---- Homes ----

	bool TrySendToSleep();
	bool TrySendToRelax();
	// A dragon that isn't active is neither seen nor given any frames.
	void SetActiveState(bool active);
	void ExitedHome(bool setToWander, engine::Ref<DrawnObject> homeObject);
	void ForceSleep();
	void TryEjectFromHome();
	static void SetHomeFocus();

	// ---- The player's orders ----

	void Select() override;
	void Deselect() override;
	std::string GetDescriptionForInfoBar() const override;
	bool TryClaimForMatch(engine::Ref<DrawnObject> requesterToIgnore) override;
	bool IsMergeableFromDragonBookUI() const override;
	bool UpdateDragTargetFeedback(engine::Ref<DrawnObject> dropTarget) override;
	void DroppedOnPotentialActionObject(engine::Ref<DrawnObject> potentialTarget,
										bool showFeedbackTextIfAvailable) override;
	void InitiatePlayerDirectedAttackOn(engine::Ref<DrawnObject> target);
	static void TrySendAttackerToTarget(engine::Ref<DrawnObject> target);
	static void TrySendAllAttackersToTarget(engine::Ref<DrawnObject> enemy);
	static void TrySendDragonToInteractWithTarget_FromDoubleTap(engine::Ref<DrawnObject> target);
	static void SendAllAvailableToWorkOn(engine::Ref<DrawnObject> target);
	// These two look for a dragon to send, and interrupt the one that they find. They may find none.
	static engine::Ref<Monster> FindAvailableDragon();
	static engine::Ref<Monster> GetMostEligibleBuilder();

	// ======== Data ========

	int m_workCapacityLeft = 0;
	// The actions that the dragon had after its last refill.
	int m_workCapacityInitial = 0;
	MonsterStateID MonsterState = MonsterStateID::Idle;
	// The name is stored with its quotation marks. It is empty for a dragon that has none.
	std::string FirstName;
	// The time that going into a home takes.
	Timer m_monsterStateDelay{1};
	float m_harvestSecondsLeft = 0;
	// The camp that it belongs to; empty for a dragon that has never been in one.
	std::string m_homeLevelID;
	std::string m_currentLevelID;
	DragonIntent m_userCampIntent;
	// The time that one action at a monument takes.
	Timer m_workOnTimer{0.5f};
	// The bar over the harvested thing that fills while the harvest goes on.
	engine::Ref<Component_ProgressMeter> _meter;

private:
	void JustBorn();
	void TryShowGreeting();
	void TryAddExtraActionsOnBeingHatched();
	void InitMonsterFromSaveData_TryRestoreSleepingOrRelaxingState();

	void MonsterUpdate_Idle();
	void MonsterUpdate_Attack();
	void MonsterUpdate_Harvest();
	void MonsterUpdate_Build();
	void MonsterUpdate_WorkOn();
	void MonsterUpdate_SleepOrRelax(HomeEnterReasonID reason);
	bool TryChooseHarvest();
	void SetOutFor(engine::Ref<DrawnObject> target, MonsterStateID state, AutonomyLevelID autonomyLevel);
	float SpeedToWork() const;
	// Ends the attack or the work that the state names.
	void StopCurrentAction();
	void GiveUp();
	void CancelGoingInside();
	void PlayUserDirectedFeedback();

	// The target that counts this dragon among its attackers. None while the dragon is still closing in.
	engine::Ref<DrawnObject> m_countedAsAttackerOf;
};
