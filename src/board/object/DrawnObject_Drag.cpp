// The player moves an object: where it is headed, what steps aside for it, and where it goes when it can't stay.

#include "app/Game.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "level/Component_WindCarried.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_KeyIndicator.h"
#include "level/land/Component_KeyObject.h"
#include "play_events/LevelUtils.h"
#include "ui/sound/AudioManager.h"
#include "world/input/Component_DragMomentum.h"

using engine::Ref;
using engine::Vec2;

namespace {

// A merge has claimed it: whatever the finger still does, it belongs to that.
bool IsInAMerge(const DrawnObject &object) {
	// Dragging, dropping and settling all ask this before they touch the target or the match
	// state, so the merge keeps its hold on the object.
	return object.MatchState() == MatchStateID::ReservedForMatch || object.MatchState() == MatchStateID::Matching;
}

// The wind's loot has never had a square, and neither has an orb that came to a full board.
bool MayLackASquare(const DrawnObject &object) {
	// This only decides whether a missing old target is worth an error report; it doesn't change
	// where the object goes.
	return object.Get<Component_WindCarried>() || object.Get<LootOrb>();
}

} // namespace

// ---- While the finger is down ----

void DrawnObject::OnDrag(Vec2 dragDelta) {
	WakeUp(true);
	if (m_dragMomentum)
		m_dragMomentum->OnDrag(dragDelta);
	// Objects without a cell look for partners with each movement. Those with one do so when their
	// target cell changes, in UpdateDragOrClickTargetCell.
	if (!RequiresCellPlacement())
		CheckForMatchPartners_OffGrid();
	if (EnoughMatchPartners())
		return;
	Ref<DrawnObject> dropTarget = GetDropTarget();
	// The highlight stays only while there is a target that gives feedback.
	if (!dropTarget || !UpdateDragTargetFeedback(dropTarget))
		HideDropTargetHighlightAndInfo();
}

// Takes a new target and tries in turn to occupy it, to overlap for a merge, and to push the
// occupants aside. If none works, the object has a target it doesn't hold, and SettleOnRelease
// deals with that.
void DrawnObject::UpdateDragOrClickTargetCell(const MetaCell &newTargetCell, bool createGreenArrowFeedback,
											  bool expectCurrentTargetMetaCellToBeNull,
											  bool forceOccupyNewTargetImmediately) {
	if (IsInAMerge(*this))
		return;
	// An empty target drops the planned pushes but leaves the current target in place.
	if (!newTargetCell) {
		ClearCurrentPushList();
		return;
	}
	// Copies: the caller may have handed over a field of this object.
	const MetaCell target = newTargetCell;
	const MetaCell oldTarget = m_targetMetaCell;
	// Forcing works only when there was a target before, and then even if the new one is the same.
	// Without force, the same target ends the call here, before the state or the partners are
	// touched.
	if (oldTarget && forceOccupyNewTargetImmediately)
		OccupyMetaCell(target);
	else if (oldTarget == target)
		return;
	else if (!oldTarget && !expectCurrentTargetMetaCellToBeNull && !MayLackASquare(*this))
		Globals::ReportError("Existing target metacell is null in UpdateDragTargetCell()");

	m_targetMetaCell = target;
	RemoveGreenArrow();
	if (oldTarget)
		oldTarget.UnhighlightAnyRedCells();
	// Partners found at the old target don't hold for the new one, so they go before the search is
	// made again.
	ClearMatchPartners();
	SetMatchState(MatchStateID::SwoopingToCell);

	if (TryOccupyTargetCell()) {
		CheckForMatchPartners();
		if (createGreenArrowFeedback)
			AddGreenArrow(target.Center);
		ClearCurrentPushList();
		return;
	}
	bool canOverlap = target.CanBeOverlapOccupiedBy(this);
	bool canPush = target.OccupantsCanBePushedOutAndOccupiedBy(this);
	if (canOverlap || canPush)
		CheckForMatchPartners();
	// Sharing a cell is allowed only for a merge. If there are too few partners, pushing is the
	// next choice, and the partners must have been looked up before this question.
	if (canOverlap && EnoughMatchPartners()) {
		OccupyMetaCell(target, true);
		ClearCurrentPushList();
	} else if (canPush) {
		UpdatePushListForNewTargetMetaCell();
	} else {
		// Only the player's hand wants to know.
		if (m_selected)
			target.HighlightRed_AnyObstructingCells(this);
		ClearCurrentPushList();
	}
}

// ---- When it lifts ----

void DrawnObject::PlayerDroppedFromDrag() {
	// Each release counts as a move, even one that ends where it began.
	LevelUtils::levelStats.movesCount++;
	if (m_dragMomentum)
		m_dragMomentum->DragReleased();
	if (!IsInAMerge(*this)) {
		Ref<Board> board = Board::Instance();
		if (RequiresCellPlacement()) {
			// An orb from a full board may have no target to return to, so it looks for a free
			// cell again.
			if (!m_targetMetaCell && Get<LootOrb>()) {
				Globals::SwoopDropToFreeMetaCell(this);
			} else if (!board->InBounds_WorldSpace(Position2D(), true)) {
				SetMatchState(MatchStateID::SwoopingToCell);
				m_userDirectedOnGridSwoop = true;
			}
		} else if (!Definition->CanDropFarOutOfBounds && !board->InWideBounds_WorldSpace(m_root->Position())) {
			// Only off-grid objects that may not lie far outside are brought back, and only from
			// beyond the wide bounds.
			Globals::SwoopDropToFreeMetaCell(this);
		}
		CheckForDropOnMonsterActionTarget(true);
	}
	HideDropTargetHighlightAndInfo();
}

void DrawnObject::SettleOnRelease() {
	if (IsInAMerge(*this))
		return;
	// Applies only while the target isn't yet the object's own cell.
	if (m_targetMetaCell && !(m_targetMetaCell == m_metaCell)) {
		Ref<Cell> anchor = m_targetMetaCell.Anchor();
		// This merely tells the player why the keyhole doesn't answer; the drop goes on below.
		if (m_targetMetaCell.HasAnyDeadCells() && anchor && anchor->IsLockedKeyhole() && anchor->KeyObjectSilhoutte)
			if (Ref<Component_KeyIndicator> indicator = anchor->KeyObjectSilhoutte->KeyIndicator)
				indicator->ShowDeadInfoPopup();
		if (!m_targetMetaCell.CanBeOccupiedBy(this)) {
			TryOccupyTargetMetaCellByPushingOccupants_OtherwiseInvalidPlacementDrop();
			return;
		}
	}
	// These settle when they arrive. Some wait over their target already, for a place that has just become free.
	if (_matchState == MatchStateID::SwoopingToCell || _matchState == MatchStateID::SwoopingToOffGridLocation ||
		!(m_metaCell == m_targetMetaCell)) {
		TrySwitchToSwooping();
		return;
	}
	SetMatchState(MatchStateID::Idle);
	// It holds the right cell but isn't at its centre, so it still has to glide there. Keyhole and
	// merge wait until it has arrived.
	if (m_metaCell && Position2D() != m_metaCell.Center) {
		TrySwitchToSwooping();
		return;
	}
	if (Ref<Cell> anchor = m_metaCell ? m_metaCell.Anchor() : nullptr; anchor && anchor->IsKeyhole)
		CloudDungeon::UnlockCloudDungeon(anchor->KeyedFogGroupId);
	TryActivateMatch();
}

void DrawnObject::InvalidPlacementDrop() {
	Ref<Board> board = Board::Instance();
	// A copy, because the calls below can give the object another cell while the old one is still
	// needed for comparison.
	const MetaCell own = m_metaCell;
	const int width = Definition->WidthInTiles;
	const int height = Definition->HeightInTiles;
	constexpr auto CLOSER = CellProximitySearchTypeID::PreferCloser;
	constexpr auto ADJACENT = CellAdjacencySearchTypeID::PreferAdjacent;

	// Beside what is in the way, if that is nearer than home.
	Ref<Cell> cell = board->GetCell(X(), Y());
	if (Ref<DrawnObject> occupant = cell ? cell->Occupant() : nullptr) {
		bool isPuzzle = Game::InAnEventArea_Type2_ScorePuzzle();
		const MetaCell blocked = occupant->m_metaCell;
		MetaCell found = board->GetEmptyMetaCellNear(blocked, false, isPuzzle ? -1 : 2, width, height, CLOSER, ADJACENT,
													 false, !isPuzzle);
		// With a home of its own, the object goes beside the occupant only if that is nearer than
		// home. Puzzles, and objects without a home, take what was found.
		if (found && (isPuzzle || !own || found.IsCloserToInCellRingCount(own, blocked))) {
			UpdateDragOrClickTargetCell(found, false, true);
			// Set again here, because UpdateDragOrClickTargetCell returns early without setting it
			// when the target is unchanged.
			SetMatchState(MatchStateID::SwoopingToCell);
			return;
		}
	}

	// An ordinary cell of its own is simply home again. A cell it only overlaps isn't free for it,
	// so a new one is sought around it; with no cell at all, the search starts at its position.
	MetaCell home = own;
	if (!own)
		home = board->GetEmptyMetaCellNear(Position2D(), 1, 1, true, -1, width, height, CLOSER, ADJACENT, false, true);
	else if (own.IsOverlapObject(this))
		home = board->GetEmptyMetaCellNear(own, true, -1, width, height, CLOSER, ADJACENT, false, true);
	if (home) {
		UpdateDragOrClickTargetCell(home, false, true);
		SetMatchState(MatchStateID::SwoopingToCell);
	} else if (!GoIntoLootOrb()) {
		// An orb stays where it is.
		m_targetMetaCell = own;
		SetMatchState(MatchStateID::Idle);
	}
	AudioManager::PlayAt(&AudioManager::SFX_InvalidPlacement, Object());
}

bool DrawnObject::GoIntoLootOrb() {
	// Orbs don't go into orbs. The new orb must exist before the object is destroyed, so a failure
	// leaves the object as it was.
	if (Get<LootOrb>() || !LootOrb::CreateFromInstance(this))
		return false;
	DestroyDrawnObject();
	return true;
}
