/*
 * Moves a creature through its activities one frame at a time: going to an object, a cell or a
 * point, wandering, and taking up a place beside a foe. How far an activity has come is kept in
 * its own sub-state field, and a step moves that field on when the creature arrives. The caller
 * therefore sets the target and the first sub-state, then calls the step again in later frames.
 * SetToIdle clears these fields together with the targets, and a finished wander ends there too.
 */
#include "creatures/Being.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/BeingDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "ui/motion/FacingFlips.h"

using engine::Def;
using engine::Ref;
using engine::Vec2;

// The cast gives null for a definition of another class. The steps that read WalkSpeed or
// CarrySpeed need a real creature's definition.
Def<BeingDefinition> Being::BeingDef() const {
	return Definition ? dynamic_cast<BeingDefinition *>(&*Definition) : nullptr;
}

bool Being::BadActionTarget() const {
	if (!m_actionTarget || m_actionTarget->m_destroyedProperly)
		return true;
	MatchStateID state = m_actionTarget->MatchState();
	// A target that can be harvested without end stays good during a match. An exhaustible one
	// turns bad as soon as it is matching or reserved.
	return m_actionTarget->Definition->HarvestIsExhaustible() &&
		   (state == MatchStateID::Matching || state == MatchStateID::ReservedForMatch);
}

// Where the board has no cell the answer is false, so a creature beyond the edge doesn't count as
// over dead land.
bool Being::IsOverDeadTile() const {
	Ref<Cell> cell = Board::Instance()->GetCell(X(), Y());
	return cell && cell->Dead();
}

void Being::Awake() {
	FlipController = Get<Component_RotatesWithMovement>();
	DrawnObject::Awake();
}

void Being::SetToIdle() {
	m_actionTarget = nullptr;
	m_metaCellToTravelTo = {};
	m_targetCell = nullptr;
	// With the drop state at NONE, BeingUpdate_DropItem leaves a held load where it is until a new
	// pause to think is entered.
	BeingSubState_UseObjectState = BeingSubState_UseObjectStateID::NONE;
	BeingSubState_DropItemState = BeingSubState_DropItemID::NONE;
	BeingSubState_InteractingWithCellState = BeingSubState_InteractWithCellID::NONE;
	BeingSubstate_InBattleState = BeingSubstate_InBattleID::NONE;
	m_idleTimer.Reset();
	DetachProgressBar();
}

void Being::SetToWander() {
	// This has to come first, because it puts the drop state back to NONE and would wipe out the
	// pause set below.
	SetToIdle();
	BeingSubState_DropItemState = BeingSubState_DropItemID::PausingToThink;
}

bool Being::WaitOutPause() {
	if (m_idleTimer.Done())
		return true;
	m_idleTimer.Update(engine::Clock::Delta());
	return false;
}

// ---- Facing ----

void Being::DisableFlipController() {
	if (FlipController)
		FlipController->Enabled = false;
}

void Being::EnableFlipController() {
	if (FlipController)
		FlipController->Enabled = true;
}

void Being::SetFlipTarget(Ref<DrawnObject> target) {
	if (FlipController && target)
		FlipController->FlipTarget = target;
}

void Being::ClearFlipTarget() {
	if (FlipController)
		FlipController->FlipTarget = nullptr;
}

// ---- Travelling ----

// The range grows with the step, so that a fast creature never flies past its target.
void Being::Update_EnRoute(float moveSpeed, float range) {
	Vec2 target = m_actionTarget->Position2D();
	// At speed 5 and a frame of 0.02 s, the default range of 0.4 becomes 0.5. In the frame of
	// arrival the creature doesn't move.
	if ((target - Position2D()).Length() < range + engine::Clock::Delta() * moveSpeed)
		BeingSubState_UseObjectState = BeingSubState_UseObjectStateID::JustArrivedAtObject;
	else
		MoveRootTowardAtSpeed(target, moveSpeed);
}

void Being::Update_InteractWithCell_EnRoute(float interactionRange, float speed) {
	Vec2 centre = m_targetCell->Center();
	if ((centre - Position2D()).Length() < interactionRange + BeingDef()->CarrySpeed * engine::Clock::Delta())
		BeingSubState_InteractingWithCellState = BeingSubState_InteractWithCellID::JustArrived;
	MoveRootTowardAtSpeed(centre, speed);
}

bool Being::TravelTo(Vec2 destination, float speed) {
	// At speed 4 and a frame of 0.05 s the step is 0.2, so from 0.15 away the creature is set on
	// the point. The comparison is strict: with a delta of 0 it doesn't arrive, even if it stands
	// there already.
	bool arrives = (destination - Position2D()).Length() < speed * engine::Clock::Delta();
	if (arrives)
		SetRootPosition(destination);
	else
		MoveRootTowardAtSpeed(destination, speed);
	return arrives;
}

void Being::BeingUpdate_Wander() {
	switch (BeingSubState_DropItemState) {
	case BeingSubState_DropItemID::PausingToThink:
		if (WaitOutPause()) {
			PickWanderDestination();
			BeingSubState_DropItemState = BeingSubState_DropItemID::EnRoute;
		}
		break;
	case BeingSubState_DropItemID::EnRoute:
		Update_TravelToWorldPoint();
		break;
	case BeingSubState_DropItemID::JustArrived:
		// The wander ends one frame after the arrival, and the idle timer starts afresh.
		SetToIdle();
		break;
	case BeingSubState_DropItemID::NONE:
		break;
	}
}

void Being::PickWanderDestination() {
	// The dice are rolled only in a home area and for a creature with a home. The offsets span a
	// square, not a circle, so a corner lies about 4.2 units away although the radius is 3.
	if (Game::InAHomeArea() && m_beingHomeObject && Globals::Chance(k_chanceOfWanderNearHome)) {
		float x = Globals::Random(-k_wanderNearHomeRadius, k_wanderNearHomeRadius);
		float y = Globals::Random(-k_wanderNearHomeRadius, k_wanderNearHomeRadius);
		m_travelDestination = m_beingHomeObject->Position2D() + Vec2(x, y);
	} else {
		m_travelDestination = Board::Instance()->GetRandomPointOnInternalGridJoint();
	}
}

void Being::Update_TravelToWorldPoint() {
	if (TravelTo(m_travelDestination, BeingDef()->WalkSpeed * BeingDefinition::k_WanderSpeedFactor))
		BeingSubState_DropItemState = BeingSubState_DropItemID::JustArrived;
}

// ---- Fighting ----

void Being::ChooseDesiredAttackPosition() {
	// Without a range the former offset stays in force, which is {-2, 0} at first.
	if (!Definition->AttackDistanceRange)
		return Globals::ReportError("Being does not have an attack range specified in data: " + Definition->PrefabName);
	float x = Definition->AttackDistanceRange->Random();
	// The sideways offset is at most a third of the distance: for x = 3 it stays below 1, so the
	// creature stands beside its foe rather than above or below it.
	float y = Globals::Random(0, k_attackPositionYRangeOfX * x);
	x = Globals::RandomSignFlip(x);
	y = Globals::RandomSignFlip(y);
	// It is the offset that is tested, not the place; so creatures favour the side on which the board lies.
	if (!Board::Instance()->InBounds_WorldSpace(x, y, false))
		x = -x;
	m_attackPositionOffsetFromTarget = {x, y};
}

void Being::BeingUpdate_Attack_GetIntoPosition(Ref<DrawnObject>, float speed) {
	// The place is worked out anew in each call, so it follows a foe that moves.
	Vec2 place = m_actionTarget->Position2D() + m_attackPositionOffsetFromTarget;
	if ((place - Position2D()).Length() < k_attackPositionTolerance)
		BeingSubstate_InBattleState = BeingSubstate_InBattleID::JustArrivedAtTarget;
	else
		MoveRootTowardAtSpeed(place, speed);
}

void Being::MaintainAttackPosition(float maxSpeed) {
	MoveRootToward_WithRubberBand(m_actionTarget->Position2D() + m_attackPositionOffsetFromTarget, 0.5f, maxSpeed);
}
