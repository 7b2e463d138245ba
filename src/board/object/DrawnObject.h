#pragma once

#include "board/grid/MetaCell.h"
#include "board/kinds/CategoryID.h"
#include "board/object/AutonomyLevelID.h"
#include "board/object/DeathReasonID.h"
#include "board/object/MatchStateID.h"
#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/SceneHelperIDs.h"
#include "foundation/values/Timer.h"
#include "save/TimeStamp.h"
#include "ui/motion/RenderQueueModifierID.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace engine {
class AudioClip;
class Renderer;
class Template;
} // namespace engine

class Being;
class Component_BaseAnimTween;
class Component_Constructible;
class Component_DragMomentum;
class Component_FilledWithDeath;
class Component_Lumo_DrawnObjectIcon;
class Component_MonsterHome;
class Component_ObjectContainer;
class Component_ObjectLabel;
class Component_ProgressMeter;
class Component_ProjectileLauncher;
class Component_Spawner;
class Enemy;
class Level;
class LootBundle;
class LootOrb;
class Monster;
class TapsLeft_Visualizer;
class WorkableOn;
struct SaveData_DrawnObject;

// How a gain of dragon power is announced.
enum class DragonPowerHeadlineStyleID { SpecificToEveryDragon, OverallDelta };

// A thing on the board: an item, an egg, a chest, a building, a loot orb, a creature. It binds a scene object to its
// kind, stands on a footprint or free, and can be dragged, tapped, harvested and merged.
//
// Its scene object is the lowest of three: the root carries the place in the world, below it hangs what animations
// move, and below that the object itself. The class is one, but its acts lie in source files of their own.
class DrawnObject : public engine::Component {
public:
	using DrawnObjects = std::vector<engine::Ref<DrawnObject>>;
	using DrawnObjectHandler = engine::Callback<engine::Ref<DrawnObject>>;
	using DeathComponentAddedDelegate =
		engine::Callback<engine::Ref<DrawnObject>, engine::Ref<Component_FilledWithDeath>>;
	using DeathComponentRemovedDelegate = engine::Callback<engine::Ref<DrawnObject>>;

	// How a picture of an object sits in the interface.
	struct IconOptions {
		engine::Ref<Component_Lumo_DrawnObjectIcon> container;
		RenderQueueModifierID renderQueueModifier = RenderQueueModifierID::FRONT;
		SortOrderTransferTypeID sortOrderRemapType = SortOrderTransferTypeID::CollapseToZ;
		bool anchorToBottomOfBounds = false;
		bool removeParticleSystems = false;
		bool changeSortingLayer = true;
	};

	// How objects swoop and fly. A ratio is the share of the rest of the way that they cover in 1/60 s; a tolerance is
	// in world units.
	static constexpr float k_SwoopDistanceRatioToCoverPer60thSecond = 0.125f;
	static constexpr float k_SwoopDistanceTolerance = 0.01f;
	static constexpr float k_SwoopForceCompleteTolerance = 0.15f;
	static constexpr float k_FlyToUISpeed_ScreenCoveredPerSecond = 1.5f;
	static constexpr float k_MatchSwoopDistanceRatioToCoverPer60thSecond = 0.2f;
	static constexpr float k_CarryObjectSize = 0.4f;
	static constexpr uint64_t k_NO_GUID = 0;
	static constexpr bool k_requireDoubleTapToActivate = false;
	static constexpr float k_timeToShrinkAndDie = 0.5f;
	static constexpr float k_minDynamicMeterWidth = 100;
	static constexpr float k_secondsToTimeoutHPMeter = 6;
	static constexpr float k_secondsTimeoutAfterTapToActivateBeforeDoubleTapSendsDragon = 2.5f;
	static constexpr float k_MIN_SHRINK_SCALE_FROM_TAP_AND_HARVEST = 0.5f;

	// Live objects of the current scene, by what others look for.
	static UberDictionary<engine::Def<MatchObjectDefinition>, DrawnObjects> DrawnObjectLists;
	static UberDictionary<uint64_t, engine::Ref<DrawnObject>> GuidMap;
	static UberDictionary<CategoryID, DrawnObjects> CategoryObjects;
	static DrawnObjects Harvestables;
	static DrawnObjects OffGridObjects;
	static DrawnObjects Buildables;
	static DrawnObjects Stealables;
	static DrawnObjects EnemyBreakables;
	// What dragons may break, without the objects that stand on dead land.
	static DrawnObjects LivingDragonBreakables;
	// Objects that were made since the last save. They join the lists above one frame later.
	static DrawnObjects Newborns;

	static inline int TotalDragonPower = 0;
	static inline DragonPowerHeadlineStyleID DragonPowerHeadlineStyle = DragonPowerHeadlineStyleID::OverallDelta;
	// The GUID that the next object gets. It is saved with the player.
	static inline uint64_t s_guidCounter = 1;
	static inline uint64_t s_highestGuidFound = 0;
	static std::unordered_map<std::string, std::string> halloweenEventItemsToNormalItems;
	static inline engine::Ref<engine::SceneObject> s_dropTargetHighlight;
	static inline engine::Ref<DrawnObject> s_dropTargetMostRecentTarget;

	static engine::Event<engine::Ref<DrawnObject>> OnMergeStart;
	static engine::Event<engine::Ref<DrawnObject>> OnBecomeAlive;
	static engine::Event<engine::Ref<DrawnObject>> OnObjectSpawn;
	static engine::Event<engine::Ref<DrawnObject>> OnObjectDestroy;

	static void Describe(engine::Description<DrawnObject> &d);

	// ---- What it is ----

	uint64_t GUID() const { return m_guid; }
	const std::string &GUID_String() const { return m_guidString; }
	engine::Ref<engine::SceneObject> Root() const { return m_root; }
	engine::Ref<engine::SceneObject> LocalPositionAnimTarget() const { return m_localPositionAnimTarget; }
	engine::Ref<engine::Renderer> Renderer() const;
	engine::Ref<Component_BaseAnimTween> BaseAnimComponent() const { return m_baseAnimComponent; }
	bool Selected() const { return m_selected; }
	MatchStateID MatchState() const { return _matchState; }
	MatchStateID State() const { return _matchState; }
	static engine::Ref<Level> CurrentLevel();

	engine::Ref<Monster> AsMonster() const;
	engine::Ref<Enemy> AsEnemy() const;
	engine::Ref<Being> AsBeing() const;
	bool IsAMonster() const;
	bool IsAnEnemy() const;
	bool IsABeing() const;

	bool HasCategory(CategoryID category) const;
	bool HasSameMetaCellSizeAs(engine::Ref<DrawnObject> other) const;
	bool RequiresCellPlacement() const;
	void SetDefinition(engine::Def<MatchObjectDefinition> definition);
	void SetDefinition(std::string_view prefabName);
	static int GetObjectCountOfType(engine::Def<MatchObjectDefinition> definition);
	// Whether it still exists. Reports a component that is gone.
	static bool Verify(const engine::Ref<DrawnObject> &object);
	// Compares the places of two objects in the collection book. The answer is below 0 when this one comes first.
	virtual int CompareTo(const DrawnObject &other) const;
	std::string ToString() const;

	// ---- State ----

	void SetMatchState(MatchStateID state);
	bool Idle() const { return _matchState == MatchStateID::Idle; }
	bool IsDying() const;
	bool IsFlyingToUI() const;
	bool IsInASelectableState() const;
	bool IsInADraggableState() const;
	bool InTappableState() const;
	bool IsInASellableState(bool ignoreSellable) const;
	bool IsInAKillableState() const;
	bool BeingIsAttackable() const;
	bool CanSpawnObjectsRightNow() const;
	bool CanDieFromTimeoutRightNow() const;
	bool ShouldCheckForSpriteFlip() const;
	bool CanLoseLifetimeRightNow() const;

	bool Dead() const;
	bool OnAnyDeadCell() const;
	bool HasTapsAvailable() const;
	bool HasCustomLoot() const;
	bool HasUsers() const { return !m_users.empty(); }
	bool HasDragonAttackers() const { return m_numDragonAttackers > 0; }
	bool HasLabel() const;
	bool HasProgressMeter() const { return bool(m_meter); }
	bool Highlighted() const { return bool(m_highlight); }
	bool HasActiveTimers() const;
	// Its own kind, and the kinds of all that it holds.
	std::vector<engine::Def<MatchObjectDefinition>> KindsThatGoWithIt() const;
	// What can't be sold can't be sold in a bag or an orb either.
	bool IsSellable() const;
	int SellValue() const;
	void SetDynamicSellValue(int coinAmount);
	bool OnTapRequiresPayment() const;
	bool WasUnlockedWithGems() const;
	float Strength() const;
	void SetStrength(float strength);
	engine::Ref<Component_MonsterHome> Home() const;
	// The bag of loot that it carries. An object without one gets an empty bag.
	std::shared_ptr<LootBundle> CustomLootBundle();
	void SetCustomLootBundle(std::shared_ptr<LootBundle> bundle) { m_customLootBundle = std::move(bundle); }

	// ---- Place ----

	// The place of its root.
	float X() const;
	float Y() const;
	float Z() const;
	engine::Vec2 Position2D() const;
	// The place where it is drawn, which is the root's and what animations add.
	float DrawnX() const;
	float DrawnY() const;
	engine::Vec3 DrawnObjectPosition() const;
	engine::Vec2 DrawnObjectPosition2D() const;
	engine::Vec3 PositionTopCenter() const;
	engine::Vec3 DrawnPivotOffsetFromCenter() const;
	engine::Vec3 DrawnCenter() const;
	// The size of its picture in world units.
	float Width() const;
	float Height() const;
	float HalfWidth() const;
	float HalfHeight() const;
	bool AtOriginalLocalTransform() const;

	void SetRootPosition(engine::Vec2 pos);
	void SetRootPosition(engine::Vec3 pos);
	void SetRootPosition(float x, float y) { SetRootPosition(engine::Vec2{x, y}); }
	// Sets the depth as well, which the others leave alone.
	void SetRootPosition(float x, float y, float z);
	void SetDrawnPosition(engine::Vec3 pos);
	void SetLocalRootPosition(engine::Vec2 pos);
	void SetLocalRootPosition(engine::Vec3 pos);
	void SetLocalRootPosition(float x, float y) { SetLocalRootPosition(engine::Vec2{x, y}); }
	void SetLocalRootPosition(float x, float y, float z);
	void SetLocalPosition(float x, float y, float z);
	void MoveRootPosition(engine::Vec2 movementVector);
	void MoveRootPositionAtSpeedInDirection(engine::Vec2 movementVector, float speed);
	void MoveRootTowardAtSpeed(engine::Vec2 destination, float speed);
	void MoveRootToward_WithRubberBand(engine::Vec2 destination, float ratioOfDistanceToCoverPerFrame, float maxSpeed);
	void MoveOffGridObjInBoundsIfNeeded();
	void RestoreLocalPositionScaleRotation();
	void RestoreLocalRotation();
	void RestoreLocalScale();
	void ScaleRestingScale(float scaleAmount);
	void SetLocalScaleToXOnLargestSide(float largestSideTargetSize);
	bool Intersects(engine::Ref<DrawnObject> target) const;
	engine::Ref<DrawnObject> GetClosest(const DrawnObjects &objs) const;

	// What the player holds is drawn in front of what it hovers over.
	static constexpr float k_heldZPush = 0.01f;
	// Puts it into the depth that belongs to its place.
	void UpdateZ(bool forceUpdate);
	float GetProperZDepth() const;
	void Tween_MoveTo_Root_OnCompleteCallback();

	// ---- Registries ----

	void SetGuid();
	void ResetToNewGuid();
	void AddToGuidMap();
	static engine::Ref<DrawnObject> TryGetFromGuidMap(uint64_t guid);
	void AddToCategoryLists();
	void RemoveFromCategoryLists();
	static void SceneChangeCleanup();
	static void LogAdhoc(std::string_view message);

	// ---- Life ----

	void Awake() override;
	void Start() override { MainInitialization(); }
	void Update() override;
	void LateUpdate() override;
	void OnDestroy() override;

	// Prepares the object. It runs once: on the first frame, or earlier when somebody needs the object before.
	virtual void MainInitialization();
	void InitLocalDataFromDefinition_Universal();
	void InitLocalDataFromDefinition_InLevel();
	bool Init_TryTakePlace();
	void Init_TrySatisfyGoals();
	void TriggerObjSpawnEvent() { OnObjectSpawn.Fire(this); }
	// Its frame steps run only while it is awake.
	virtual void WakeUp(bool stayAwakeOnIdle);
	virtual void Sleep();
	void Update_Idle();
	void Update_LifetimeAndTimers();
	void Update_Dying();
	void RefreshShrinkScaleFromTapOrHarvest();

	// Starts the shrinking that ends in its removal.
	bool TrySetToSetToDying(DeathReasonID deathReason, bool instakillOverride = false,
							float shrinkSeconds = k_timeToShrinkAndDie);
	void TriggerDeathLootTableAndKillMe();
	virtual void DestroyDrawnObject(DeathReasonID deathReason);
	// Destroys the object for the reason that it has already.
	void DestroyDrawnObject() { DestroyDrawnObject(m_deathReason); }
	// Destroys the object without telling anyone.
	void DestroyDrawnObject_Immediate() { DestroyDrawnObject_Immediate(m_deathReason); }
	void DestroyDrawnObject_Immediate(DeathReasonID reason);
	void DestroyComponent();
	engine::Ref<DrawnObject> DestroyAndReplaceWith(engine::Def<MatchObjectDefinition> definitionOfObjectToCreate,
												   bool wasConstructed);
	void CleanUpProjectiles();

	// Called when dead land reaches the object, and when it leaves it.
	void TryAddDeathComponents();
	void TryRemoveDeathComponents();
	void NeighborCellJustRevived(engine::Ref<Cell> neighborNowLiving);

	// ---- Creation ----

	static constexpr float k_particleZPush = -0.5f;

	// Makes a new object from the name of its kind. Gives none when that fails.
	static engine::Ref<DrawnObject> Create(std::string_view prefabName,
										   engine::Ref<engine::Template> particles = nullptr,
										   float particleZPush = k_particleZPush);
	// These find a place for it as well. On a full board they give the loot orb that holds it.
	static engine::Ref<DrawnObject> CreateInFreeCell(std::string_view prefabName,
													 engine::Ref<engine::Template> particles, bool shakeCamera,
													 bool allowLootOrb, bool useSearchCenter, engine::Vec3 searchCenter,
													 float particleZPush = k_particleZPush, bool forceLootOrb = false);
	static engine::Ref<DrawnObject> CreateAtPointAndSwoopToFreeCell(std::string_view prefabName,
																	engine::Vec2 creationPoint);
	static engine::Ref<DrawnObject>
	CreateAtPointAndSwoopToFreeCell(std::string_view prefabName, engine::Vec2 creationPoint,
									engine::Ref<LootOrb> lootOrb, engine::Ref<engine::Template> particles,
									bool shakeCamera, float particleZPush = k_particleZPush);
	static engine::Ref<DrawnObject>
	CreateAndSwoopAndSetCustomLootBundle(std::string_view prefabName, engine::Vec2 creationPoint,
										 std::string_view lootPrefabName, engine::Ref<engine::Template> particles,
										 bool shakeCamera, float particleZPush = k_particleZPush);

	// Pictures of an object, without any life of their own.
	static engine::Ref<DrawnObject>
	CreateIcon_ForLumo(std::string_view prefabName, engine::Ref<Component_Lumo_DrawnObjectIcon> container,
					   bool anchorToBottomOfBounds, bool removeParticleSystems = false,
					   RenderQueueModifierID renderQueueModifier = RenderQueueModifierID::FRONT,
					   bool changeSortingLayer = true,
					   SortOrderTransferTypeID sortOrderRemapType = SortOrderTransferTypeID::CollapseToZ);
	static engine::Ref<DrawnObject> CreateIcon_ForLumo(std::string_view prefabName, const IconOptions &options);
	static engine::Ref<DrawnObject> CreateIcon_ForInWorld(std::string_view prefabName);
	void InitAsIcon(const IconOptions &options);
	void InitAsDrawOnly();
	void InitAsKeyhole();
	void DestroyDrawnObject_UI_Icon();

	// Placeholders for kinds whose template isn't there yet.
	static engine::Ref<DrawnObject> CreateTemporaryObject(std::string_view requestedPrefabName, int width, int height,
														  engine::Def<MatchObjectDefinition> originalDefinition);
	engine::Ref<DrawnObject> SwapWithOriginal();
	void SetAsTemporary(std::string_view requestedPrefabName, engine::Def<MatchObjectDefinition> temporaryDefinition,
						engine::Def<MatchObjectDefinition> originalDefinition);
	static bool CanCreateObjectPrefab(std::string_view prefabName);
	static bool ShouldSpawnIntoLootOrb(std::string_view prefabName);
	static engine::Def<MatchObjectDefinition> GetTemporaryObjectDef(int width, int height);
	static std::string GetDimensionSuffix(int width, int height);
	void AttachParticles(engine::Ref<engine::Template> particles, float zPush);

	// ---- Decorations ----

	void TryInitTapVisualizer();
	void TryGiveCreationPoints();
	void DropBonusPoints();
	void TryCreateChainBonusEssence();
	void TryAddLock();
	void TryRemoveLock(bool playUnlockVFXandAudio);
	bool IsLockedStarterBundleObject() const;
	bool IsLockedTimedBundleChest() const;
	void TryAddTapArrow(bool showEvenIfItemTypeHadArrowBefore);
	void ForceAddTapArrow();
	bool AddArrow(std::string_view prefabName);
	void TryRemoveTapArrow();
	bool TryAddDoubleTapArrow();
	void TryAddWinObjectParticles();
	void TryShowCreationDialog();
	// Shows a text over the object. An empty text takes it away.
	void SetLabel(const std::string &newLabel);
	void ClearLabel() { SetLabel(""); }

	void TryTrackNewDragonPower();
	void ReduceDragonPower();
	bool ShouldCountDragonPower() const;
	void ThrowDragonPowerFloatingText();
	static void AddDragonPower(int amount);
	static void CheatDragonPowerTo(int power);
	static int GetCampDragonPower();
	static int TryGetCampDragonPower_FromSavedHomeStats();

	// ---- Merging: partners ----

	const DrawnObjects &MatchPartners() const { return m_matchPartners; }
	void SetMatchPartners(DrawnObjects partners) { m_matchPartners = std::move(partners); }
	bool IsMatchLeader() const { return m_matchTarget.Get() == this; }
	int NumItemsUsedInMatch() const { return m_matchInputOverflowPast3 - m_matchObjectRemainders + 3; }

	void CheckForMatchPartners();
	void CheckForMatchPartners_CellBased();
	void CheckForMatchPartners_OffGrid();
	void CheckForMatchPartners_OffGridSubroutine();
	bool CheckForEnoughMatchPartnersWithRespectToCell(const MetaCell &metaCell);
	bool EnoughMatchPartners() const;
	bool IsValidInputCategoryMatch(engine::Ref<DrawnObject> other) const;
	virtual bool TryClaimForMatch(engine::Ref<DrawnObject> requesterToIgnore);
	void ReleaseMatchReservation();
	void ClearMatchPartners();
	void AddVisualsToPotentialMatchPartners();
	void AddVisualsAsAMatchPartner(engine::Ref<DrawnObject> master, const MetaCell &masterTargetMetaCell);

	// ---- Merging: the merge ----

	bool TryActivateMatch();
	void SetToMatchingState(engine::Ref<DrawnObject> matchLeaderTarget);
	void TryActivateMatch_TallyMergeOutputs_NormalLevel(int totalMatchInputs);
	void Update_Matching();
	void Update_Matching_CheckForFinaleReadiness();
	void Update_Matching_MatchSlaveUpdate();
	engine::Ref<DrawnObject> Update_Matching_HandleChanceDrops(uint64_t originatorGuid, int originatorDepth,
															   const std::vector<std::string> &outputNames,
															   engine::Vec2 creationPoint);
	void Update_Matching_HandleExcessInputs(uint64_t originatorGuid, int originatorDepth,
											engine::Ref<DrawnObject> mainOutput,
											engine::Def<MatchObjectDefinition> inputDefinition);
	void HandletDragonPowerDeltaForCurrentMatch(engine::Ref<DrawnObject> newObject);
	void MatchCreated_HandleSpecialCelebrations();
	void MatchCreated_CelebrateSpecialObject(engine::Def<MatchObjectDefinition> definitionToCelebrate,
											 const std::string &victoryTextTerm, float zoom, bool addLabelWithItemName);
	static void MatchCreated_UpdateIvroHUD(engine::Ref<DrawnObject> createdObject);
	static void CreateMatchParticlesFor(engine::Ref<DrawnObject> obj);
	void PlayMatchCreatedSound();
	void TreatAsBonusDrop(engine::Ref<DrawnObject> bonusDrop);
	void TryPlayUniqueAppearSound();

	// Lets a new merge result merge on by itself, which is how chains go on.
	void TryChainReactionMatch();
	bool TryFindAndTriggerAnyMerges();

	static bool IsTypeMergeableFromDragonBook(engine::Def<MatchObjectDefinition> definition);
	static int CountMergesForDragonBookPIP();
	virtual bool IsMergeableFromDragonBookUI() const;

	// ---- Drag and drop ----

	// The mover tells it, and an object has nothing to prepare.
	void StartingDrag() {}
	bool Dragging_CanBeMovedMOM() const { return Idle(); }
	void OnDrag(engine::Vec2 dragDelta);
	void UpdateDragOrClickTargetCell(const MetaCell &newTargetCell, bool createGreenArrowFeedback = false,
									 bool expectCurrentTargetMetaCellToBeNull = false,
									 bool forceOccupyNewTargetImmediately = false);
	void PlayerDroppedFromDrag();
	// Settles the object where it belongs, once nobody holds it any more.
	void SettleOnRelease();

	engine::Ref<DrawnObject> GetDropTarget();
	engine::Ref<DrawnObject> GetDropTargetUnder(engine::Vec2 underThisPoint);
	virtual bool UpdateDragTargetFeedback(engine::Ref<DrawnObject> dropTarget);
	virtual void DroppedOnPotentialActionObject(engine::Ref<DrawnObject> potentialTarget,
												bool showFeedbackTextIfAvailable);
	void CheckForDropOnMonsterActionTarget(bool showFeedbackTextIfAvailable);
	void ShowDropTargetHighlight(engine::Ref<DrawnObject> dropTarget, const std::string &infoText);
	void HideDropTargetHighlightAndInfo();
	std::string GetBlueHighlightPrefabName() const;
	bool CheckForDeadDropAutoTapConditions();
	void ShowDeadDropAutoTapTargetFeedback();
	void HideAnyDeadDropAutoTargetFeedback();

	void OccupyMetaCell(const MetaCell &newMetaCell, bool useOverlappingSlot = false);
	void OverlapOccupyMetaCell(const MetaCell &newMetaCell) { OccupyMetaCell(newMetaCell, true); }
	void VacateMetaCell();
	// The footprint that a save gives it. Over a partner it has none of its own, and goes back to its last one.
	MetaCell PlaceToSave();
	bool TryOccupyTargetCell();
	bool TryOverlapOccupyTargetCell();
	bool TryOccupyTargetMetaCellByPushingOccupants();
	void TryOccupyTargetMetaCellByPushingOccupants_OtherwiseInvalidPlacementDrop();
	void ForcePushHomelessObjectToNewLocationOrOrb(const MetaCell &nearCell);
	void InvalidPlacementDrop();
	// Packs the object into a new loot orb. False when no orb could be made.
	bool GoIntoLootOrb();
	void ClearCurrentPushList();
	void UpdatePushListForNewTargetMetaCell();
	void AddToPushList(engine::Ref<DrawnObject> newPushedObj, const MetaCell &pushZone);
	void RemoveFromPushList(int atIndex);
	bool TrySwapObjectWith_OrMatchOverlap(engine::Ref<DrawnObject> obj);
	bool SwapMetaCellsWith(engine::Ref<DrawnObject> obj);

	// A creature picks the object up, and puts it down again.
	void YouAreBeingCarried(engine::Ref<DrawnObject> carrier);
	void BeDroppedFromCarry(const MetaCell &targetMetaCell);
	void YouAreGoingToBeDroppedIntoLootOrbFromCarry();

	// ---- Swoops ----

	void Update_SwoopToCell();
	void SwoopToCell_ForceComplete();
	bool SwoopToCell_IsCloseEnoughToForceComplete() const;
	void TrySwitchToSwooping();
	void SwoopOffGridTo(float newWorldX, float newWorldY, bool showGreenArrow, bool userDirected);
	void Update_SwoopToOffGridLocation();
	void AddGreenArrow(engine::Vec2 target);
	void RemoveGreenArrow();

	// ---- Selection and taps ----

	virtual void Select();
	virtual void Deselect();
	virtual void Tapped();
	virtual void DoubleTapped();
	virtual std::string GetDescriptionForInfoBar() const;
	void ShowConfirmationPopup();
	void ConfirmedTap();
	void TriggerTapBehavior();
	void UpdateEverTapped();
	void TapPaymentConfirmed();
	void TryReplenishTap();
	void HighlightGreen();
	void RemoveHighlight();
	bool SetGridObjectHighlight(const std::string &baseName);
	std::string GetBlackHighlightPrefabName() const;
	std::string GetBrownHighlightPrefabName() const;

	// ---- Harvest, work and combat ----

	bool AvailableForGeneralUse() const;
	bool HasActionsAvailable(AutonomyLevelID forAutonomyLevel) const;
	bool Harvest_IsAvailable(AutonomyLevelID autonomyLevel) const;
	bool HarvestSlotsAvailable(AutonomyLevelID autonomyLevel) const;
	bool Build_IsAvailable() const;
	bool WorkOnIsAvailable() const;
	bool EnemeyCanTargetForUse() const;
	bool TryReserveForGeneralUse(engine::Ref<DrawnObject> reserver);
	bool TryReserveForBuild(engine::Ref<DrawnObject> reserver);
	bool TryReserveForHarvest(engine::Ref<Monster> reserver, AutonomyLevelID autonomyLevel);
	// When the list is full, a dragon under orders pushes out one that came by itself. False when there is no room.
	bool AddReserverToHarvestList(engine::Ref<Monster> reserver, AutonomyLevelID autonomyLevel);
	void ReleaseFromUse(engine::Ref<DrawnObject> user);
	void ReleaseFromHarvestReservation(engine::Ref<Monster> harvester);
	// Picks once, and gives back what came of it, if anything. That has no place on the board yet.
	engine::Ref<DrawnObject> Harvest();
	void HarvestExhausted();
	void TweenRotateByOnCompleteCallback(const std::string &animationName);
	void TweenBuildOnUpdateCallback(const std::string &animationName);
	void ActivateHarvestVFX();
	void ActivateBuildVFX();

	bool TryClaimForEnemyAction();
	void UnclaimByEnemy();
	void Attackers_DragonStartedAttacking() { m_numDragonAttackers++; }
	void Attackers_DragonFinishedAttacking() { m_numDragonAttackers--; }
	bool InRangeToAttack(engine::Ref<DrawnObject> target) const;
	// Both change the hit points, and are true when the object died of it.
	bool DoDamage(float delta);
	bool UpdateHP(float delta);
	void TryShowHealthMeter();
	void UpdateHealthMeter();
	virtual void DieFromNoHP();

	engine::Ref<Component_ProgressMeter>
	AttachProgressBar(const std::string &barPrefabName, bool searchForLabelToUpdate, float verticalOffset,
					  engine::Ref<engine::SceneObject> overrideRelativePosition = nullptr);
	void DetachProgressBar();
	engine::Ref<Component_ProgressMeter> GetProgressBar() const { return m_meter; }

	// False when it is in no state to fly. The callback runs in every frame from the arrival on, until it ends the
	// flight.
	bool TryFlyToUIAtScreenLocation(engine::Ref<engine::SceneObject> uiTarget, engine::Callback<> hitUICallback);
	void Update_FlyToUI();
	void TrySell(bool disableConfirm, bool ignoreSellable);
	void Event_TrySellConfirmed();

	// ---- Saving ----

	std::shared_ptr<SaveData_DrawnObject> GetSaveDataObject();
	void InitFromSaveData(std::shared_ptr<SaveData_DrawnObject> data);
	void RestoreTaps(const SaveData_DrawnObject &data);
	void RestoreTimersAndCharges(const SaveData_DrawnObject &data);
	bool RestoreParts(const SaveData_DrawnObject &data);
	// The record of a fresh object, which never stands on the board.
	static std::shared_ptr<SaveData_DrawnObject> Create_SaveData(engine::Def<MatchObjectDefinition> defToCreateFrom);
	static engine::Ref<DrawnObject> LoadFromSave_Entity(std::shared_ptr<SaveData_DrawnObject> loadData,
														bool droppedFromInstanceLoot);
	static std::vector<std::shared_ptr<SaveData_DrawnObject>> GetSaveDataForAllDrawnObjects();
	static void InitializeNewborns();
	// Ends at once what is dying, so that a record holds what comes of it.
	static void FinishDying();
	static DrawnObjects GetSaveList();
	static DrawnObjects GetAllDrawnObjects();
	virtual bool ShouldSave() const;
	bool ShouldSaveToLevelFile() const;
	bool HasSavablePosition() const;
	virtual bool CanBringHome() const;
	static DrawnObjects GetCanBringHomeList();
	static bool Comparer_SortForTakeHomeFromLevel(const engine::Ref<DrawnObject> &a, const engine::Ref<DrawnObject> &b);

	// ======== Data ========

	// Identity and kind
	uint64_t m_guid = k_NO_GUID;
	std::string m_guidString;
	engine::Def<MatchObjectDefinition> Definition;
	// The kind that a placeholder stands for.
	engine::Def<MatchObjectDefinition> OriginalDefinition;
	bool isOriginalObjectInitialized = false;
	std::string AssignedBundleID;
	std::string PrefabName;
	int WidthCell = 0;
	int HeightCell = 0;
	bool IsTemporary = false;

	// Scene structure and drawing
	engine::Ref<engine::SceneObject> m_root;
	mutable engine::Ref<engine::Renderer> m_renderer;
	engine::Ref<engine::SceneObject> m_localPositionAnimTarget;
	engine::Vec3 m_restingScale;
	engine::Vec3 m_originalScale;
	engine::Vec3 m_originalPosition;
	engine::Quat m_originalRotation;
	float m_originalHeightOffsetToTop = 0;
	int m_originalSortingLayerID = 0;
	engine::Vec3 LastPosition;
	engine::Ref<Component_BaseAnimTween> m_baseAnimComponent;
	bool ForceUpdateZ = false;
	engine::Ref<engine::SceneObject> Icon_SuperRootForAnchor;
	bool IsIcon = false;
	IconOptions _iconOptions;
	int m_tweenRotateThrottle = 0;
	int m_tweenBuildVFXThrottle = 0;

	// State and lifecycle
	MatchStateID _matchState = MatchStateID::Idle;
	bool m_initialized = false;
	uint64_t instantiationFrame = 0;
	uint64_t initializationFrame = 0;
	bool m_didFirstIdleUpdate = false;
	bool m_stayAwakeOnIdle = false;
	bool LoadedFromSave = false;
	bool WasDeadWhenSaved = false;
	bool CreatedDuringFreshMapLoad = false;
	bool MakeImmuneToDeathOnCreation = false;
	bool DroppedFromInstanceLoot = false;
	// Whether the object is made only to write its save record, and goes before it could stand anywhere.
	bool m_onlyForItsRecord = false;
	bool m_selected = false;
	bool m_dragonPowerTalliedThisLoad = false;
	// What this object has added to the total of dragon power.
	int m_dragonPowerAdded = 0;

	// Removal
	DeathReasonID m_deathReason = DeathReasonID::None;
	std::optional<Timer> m_deathTimer;
	bool m_instakillOverride = false;
	bool m_destroyedProperly = false;
	bool m_onDestroyCalled = false;
	bool m_destroyedImmediately = false;
	bool didDestroyComponent = false;
	bool m_readyToBeDestroyedOnMatchComplete = false;

	// Taps and decorations
	int m_tapsLeft = 0;
	int m_startingTaps = 0;
	engine::Ref<TapsLeft_Visualizer> m_tapVisualizer;
	bool m_onTapCostPaid = false;
	// What a tap still owes when the board was too full for all of it. The next tap goes on with that.
	int m_lootLeftToDrop = 0;
	engine::Ref<engine::SceneObject> m_lock;
	engine::Ref<engine::SceneObject> m_tapArrow;
	int m_lastHarvestTapChargeTotalForShrink = 0;
	std::optional<Timer> m_autoTapTimer;
	std::optional<Timer> m_tapRechargeTimer;
	std::optional<TimeStamp> m_tapToSendDragonTimeStamp;
	engine::Ref<engine::AudioClip> OnTapAudioOverride;

	// Harvest, use and combat
	DrawnObjects m_users;
	std::vector<engine::Ref<Monster>> m_harvesters;
	int m_harvestChargesLeft = 0;
	int m_startingHarvestCharges = -1;
	std::optional<Timer> m_harvestTimeoutTimer;
	float HP = 0;
	bool Killed = false;
	float m_dynamicStrength = 0;
	int m_numDragonAttackers = 0;
	engine::Ref<Component_ProgressMeter> m_meter;
	// Takes away the meter of the hit points. It runs only while that meter shows.
	std::optional<Timer> m_meterTimeout;

	// Components and loot
	engine::Ref<Component_ObjectLabel> ObjectLabel;
	engine::Ref<Component_FilledWithDeath> DeathComponent;
	std::shared_ptr<LootBundle> m_customLootBundle;
	bool m_hasDynamicSellValue = false;
	int m_dynamicSellValue = 0;
	engine::Ref<Component_Spawner> m_spawnComponent;
	bool spawnComponentExists = false;
	int m_spawnChargesLeft = 0;
	engine::Ref<Component_ProjectileLauncher> m_projectileLauncher;
	engine::Ref<Component_MonsterHome> m_homeComponent;
	engine::Ref<Component_Constructible> Constructible;
	engine::Ref<WorkableOn> WorkableComponent;
	bool m_justBuilt = false;
	engine::Ref<Component_DragMomentum> m_dragMomentum;
	engine::Ref<Component_ObjectContainer> ObjContainer;
	engine::Event<engine::Ref<DrawnObject>, engine::Ref<Component_FilledWithDeath>> OnDeathComponentAdded;
	engine::Event<engine::Ref<DrawnObject>> OnDeathComponentRemoved;

	// Placement and movement. An object that stands off the grid has no footprint.
	bool _requiresCellPlacement = false;
	MetaCell m_metaCell;
	MetaCell m_targetMetaCell;
	// Where it stood before it came over the partner with which it may merge.
	MetaCell m_placeBeforeOverlap;
	engine::Vec2 m_offGridSwoopTarget;
	bool m_userDirectedOffGridSwoop = false;
	bool m_userDirectedOnGridSwoop = false;
	DrawnObjects m_pushList;
	engine::Ref<engine::SceneObject> m_highlight;
	engine::Ref<DrawnObject> m_greenDownArrow;
	engine::Ref<engine::SceneObject> m_uiTarget;
	engine::Callback<> m_hitUICallback;

	// Merging
	DrawnObjects m_matchPartners;
	// The object that leads its merge, which may be this one.
	engine::Ref<DrawnObject> m_matchTarget;
	int m_extraMatchTriples = 0;
	int m_bonusMatchOutputsFrom5Matches = 0;
	int m_matchInputOverflowPast3 = 0;
	int m_matchObjectRemainders = 0;
	int m_dragonPowerCreatedInMatch = 0;
	bool MasterCreatedByMatch = false;
	bool IsLeftoverFromMatch = false;
	bool m_checkedForChainReactions = false;
	uint64_t MatchChainOriginatorGuid = k_NO_GUID;
	bool CreatedByMatch = false;
	bool WasTheMasterMatchOutput = false;
	int ChainReactionDepth = 0;
};
