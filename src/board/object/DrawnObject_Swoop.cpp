// Objects fly to their places: in each 1/60 s an eighth of the rest of the way.

#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "level/land/CloudDungeon.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/motion/Tween.h"

using engine::Vec2;

namespace {

// How far a swooping object moves in this frame, and whether it is there then.
struct SwoopStep {
	Vec2 move;
	bool arrives;
};

SwoopStep StepToward(Vec2 from, Vec2 to) {
	Vec2 rest = to - from;
	Vec2 move = rest * (engine::Clock::Delta() * 60 * DrawnObject::k_SwoopDistanceRatioToCoverPer60thSecond);
	return {move, rest.Length() <= move.Length() + DrawnObject::k_SwoopDistanceTolerance};
}

} // namespace

// ---- To a footprint ----

void DrawnObject::TrySwitchToSwooping() {
	if (Idle() || _matchState == MatchStateID::PostSwoopStillSelected)
		SetMatchState(MatchStateID::SwoopingToCell);
}

void DrawnObject::Update_SwoopToCell() {
	if (!m_targetMetaCell) {
		Globals::ReportError("Object " + ToString() +
							 " is trying to run Update_SwoopToCell() with a null m_targetMetaCell.");
		ObjectAnim::PlayHitBoundary(this);
		return;
	}
	SwoopStep step = StepToward(Position2D(), m_targetMetaCell.Center);
	if (step.arrives)
		SwoopToCell_ForceComplete();
	else
		MoveRootPosition(step.move);
}

void DrawnObject::SwoopToCell_ForceComplete() {
	if (!m_targetMetaCell)
		return;
	Vec2 centre = m_targetMetaCell.Center;
	// Its own land may have died on the way; it comes home all the same.
	bool placed = m_targetMetaCell.IsFullyOccupiedBy(this, true) || TryOccupyTargetCell() ||
				  (EnoughMatchPartners() && TryOverlapOccupyTargetCell());
	if (m_selected) {
		SetMatchState(MatchStateID::PostSwoopStillSelected);
	} else if (placed) {
		SetMatchState(MatchStateID::Idle);
		if (engine::Ref<Cell> anchor = m_metaCell.Anchor(); anchor && anchor->IsKeyhole)
			CloudDungeon::UnlockCloudDungeon(anchor->KeyedFogGroupId);
		TryActivateMatch();
	} else {
		TryOccupyTargetMetaCellByPushingOccupants_OtherwiseInvalidPlacementDrop();
	}
	SetRootPosition(centre);
	// What rests keeps its depth, and a long frame may have brought it far.
	UpdateZ(true);
	m_userDirectedOnGridSwoop = false;
}

bool DrawnObject::SwoopToCell_IsCloseEnoughToForceComplete() const {
	return m_targetMetaCell && engine::Distance(Position2D(), m_targetMetaCell.Center) <= k_SwoopForceCompleteTolerance;
}

// ---- To any point ----

void DrawnObject::SwoopOffGridTo(float newWorldX, float newWorldY, bool showGreenArrow, bool userDirected) {
	SetMatchState(MatchStateID::SwoopingToOffGridLocation);
	m_offGridSwoopTarget = {newWorldX, newWorldY};
	m_userDirectedOffGridSwoop = userDirected;
	if (showGreenArrow)
		AddGreenArrow(m_offGridSwoopTarget);
}

void DrawnObject::Update_SwoopToOffGridLocation() {
	if (RequiresCellPlacement())
		Globals::ReportError(
			"Calling Update_SwoopToOffGridLocation() on an object that requires cell placement. Is this "
			"okay?");
	SwoopStep step = StepToward(Position2D(), m_offGridSwoopTarget);
	if (!step.arrives) {
		MoveRootPosition(step.move);
		return;
	}
	SetRootPosition(m_offGridSwoopTarget);
	UpdateZ(true);
	SetMatchState(MatchStateID::Idle);
	if (m_userDirectedOffGridSwoop) {
		CheckForMatchPartners_OffGrid();
		TryActivateMatch();
		CheckForDropOnMonsterActionTarget(true);
	}
	m_userDirectedOffGridSwoop = false;
}

// ---- The arrow over the place that a tap has chosen ----

void DrawnObject::AddGreenArrow(Vec2 target) {
	if (!m_greenDownArrow)
		m_greenDownArrow = Create(PrefabDB::kPrefabName_GreenArrowDown);
	if (!m_greenDownArrow)
		return;
	m_greenDownArrow->SetRootPosition(target);
	// It has shrunk away over the place before.
	Tween::StopTweensOn(m_greenDownArrow);
	ObjectAnim::PlayGreenArrowAppear(m_greenDownArrow);
}

void DrawnObject::RemoveGreenArrow() {
	if (!m_greenDownArrow)
		return;
	Tween::StopTweensOn(m_greenDownArrow);
	if (m_initialized) {
		m_greenDownArrow->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
	} else {
		m_greenDownArrow->DestroyDrawnObject_Immediate();
		Globals::ReportError("The green arrow of " + ToString() + " goes before the object was initialized.");
	}
	m_greenDownArrow = nullptr;
}
