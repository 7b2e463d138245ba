#pragma once

#include "board/object/DrawnObject.h"

class BeingDefinition;
class Component_RotatesWithMovement;

// How far a creature has come with the thing that it is about to use, build or harvest.
enum class BeingSubState_UseObjectStateID { NONE, EnRoute, JustArrivedAtObject, StartUsingObject, UsingObject };

// Carrying and wandering share these steps, so a creature never wanders with a load.
enum class BeingSubState_DropItemID { NONE, PausingToThink, EnRoute, JustArrived };

// How far a creature has come with the square that it does something to.
enum class BeingSubState_InteractWithCellID { NONE, EnRoute, JustArrived, Interacting };

// How far a creature has come with its attack.
enum class BeingSubstate_InBattleID { NONE, GetIntoPosition, JustArrivedAtTarget, Attacking };
ENUM_NAMES(BeingSubstate_InBattleID, NONE, GetIntoPosition, JustArrivedAtTarget, Attacking)

// A creature: a board object that stands on no square and moves by itself. It knows how to travel, to carry a thing and
// put it down, to wander and to close in on a foe. What it does next is for the dragon or the enemy to decide, which
// calls one of these steps in each frame.
class Being : public DrawnObject {
public:
	// Distances are in world units.
	static constexpr float k_routeTargetDistanceTolerance = 0.4f;
	static constexpr float k_attackPositionYRangeOfX = 0.33f;
	static constexpr float k_chanceOfWanderNearHome = 0.75f;
	static constexpr float k_wanderNearHomeRadius = 3;
	static constexpr float k_attackPositionTolerance = 0.5f;

	// The kind of this creature. It is none for an object whose sheet makes it no creature.
	engine::Def<BeingDefinition> BeingDef() const;
	engine::Ref<DrawnObject> ActionTarget() const { return m_actionTarget; }
	// Whether the target is gone, or about to be used up by a merge.
	bool BadActionTarget() const;
	bool IsOverDeadTile() const;

	void Awake() override;
	// A creature needs every frame, so the board never puts it to sleep.
	void WakeUp(bool) override {}
	void Sleep() override {}
	void DestroyDrawnObject(DeathReasonID deathReason) override;
	using DrawnObject::DestroyDrawnObject;

	// Forgets target and steps, and begins a new pause. It keeps its load.
	virtual void SetToIdle();
	virtual void SetToWander();

	// ---- Facing ----

	void DisableFlipController();
	void EnableFlipController();
	void SetFlipTarget(engine::Ref<DrawnObject> target);
	void ClearFlipTarget();

	// ---- Travelling ----

	// One step toward the action target.
	void Update_EnRoute(float moveSpeed, float range = k_routeTargetDistanceTolerance);
	// One step toward the target cell.
	void Update_InteractWithCell_EnRoute(float interactionRange, float speed);
	void BeingUpdate_Wander();
	void PickWanderDestination();
	void Update_TravelToWorldPoint();

	// ---- Carrying ----

	// Takes the object up, and will put it down beside its like.
	virtual void CarryAndDrop(engine::Ref<DrawnObject> carryObject);
	// Called when the creature has put its load down. An enemy leaves it at that.
	virtual void JustDroppedCarryItem(engine::Ref<DrawnObject> carryItem, bool wasForcedByPlayerInteraction) {}
	void BeingUpdate_DropItem();
	void Update_DropItem_EnterPausingToThinkState();
	void Update_TravelToCell_PickingDestination(engine::Ref<DrawnObject> objToDrop);
	void Update_DropItem_TravelToCell_EnRoute();
	void Update_DropItem_TravelToCell_JustArrivedAtCell(engine::Ref<DrawnObject> objectToDrop);
	void DropCarriedItemNow(bool wasForcedByPlayerInteraction);
	// Puts the load down at once, or into a loot orb on a full board. True when nothing is carried any more.
	bool TryForceDropCarriedItem(bool destroyObjectIfNoRoom);
	void DestroyCarryObjectWhileCarried();

	// ---- Fighting ----

	void ChooseDesiredAttackPosition();
	// The creature closes in on its action target, whichever target is named here.
	void BeingUpdate_Attack_GetIntoPosition(engine::Ref<DrawnObject> target, float speed);
	void BeingUpdate_Attack_JustArrivedAtTarget() { BeingSubstate_InBattleState = BeingSubstate_InBattleID::Attacking; }
	void BeingUpdate_Attack_Attacking(float maxSpeed) { MaintainAttackPosition(maxSpeed); }
	void MaintainAttackPosition(float maxSpeed);

	// ======== Data ========

	// The pause before the next decision.
	Timer m_idleTimer{1.5f, 3};
	BeingSubState_UseObjectStateID BeingSubState_UseObjectState = BeingSubState_UseObjectStateID::NONE;
	BeingSubState_DropItemID BeingSubState_DropItemState = BeingSubState_DropItemID::NONE;
	BeingSubState_InteractWithCellID BeingSubState_InteractingWithCellState = BeingSubState_InteractWithCellID::NONE;
	BeingSubstate_InBattleID BeingSubstate_InBattleState = BeingSubstate_InBattleID::NONE;
	// Tells whether the creature chose by itself what it does, or the player told it.
	AutonomyLevelID AutonomyLevel = AutonomyLevelID::Autonomous;
	// The footprint that the load is taken to.
	MetaCell m_metaCellToTravelTo;
	engine::Ref<Cell> m_targetCell;
	// The point at which a wander ends.
	engine::Vec2 m_travelDestination;
	// The object that the creature uses, builds, harvests, attacks or visits.
	engine::Ref<DrawnObject> m_actionTarget;
	engine::Ref<DrawnObject> m_carryObject;
	Timer m_usageTimer{1};
	engine::Ref<Component_RotatesWithMovement> FlipController;
	engine::Vec2 m_attackPositionOffsetFromTarget{-2, 0};
	// The home near which the creature likes to wander in the camp.
	engine::Ref<DrawnObject> m_beingHomeObject;
	// The home that the creature is inside of. It is none while the creature is outside.
	engine::Ref<Component_MonsterHome> HomeCurrentlyInside;

private:
	// Counts the idle pause down. True once it was over before this frame.
	bool WaitOutPause();
	// One step toward a point. True when the step would have passed it; the creature then stands on it.
	bool TravelTo(engine::Vec2 destination, float speed);
	bool TryPackLoadIntoOrb(bool destroyObjectIfNoRoom);
};
