// What the finger means to the selected object, state by state.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "creatures/dragons/Monster.h"
#include "engine/graphics/Camera.h"
#include "foundation/Reports.h"
#include "level/land/Component_FilledWithDeath.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"

using engine::Ref;
using engine::Vec2;

// Runs the handler of the current state, one per call. A handler that changes State leaves the new
// state's work to the next call; only TryStartDrag goes straight on into Dragging. A state without
// a case is reported and stays as it is.
void MasterObjectMover::HandleState() {
	switch (State) {
	case ObjectMovementStateID::None:
		NothingSelected();
		break;
	case ObjectMovementStateID::ObjectSelected_MouseDown:
		MouseDown();
		break;
	case ObjectMovementStateID::ObjectSelected_NoMouseDown:
		NoMouseDown();
		break;
	case ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnSameObject:
		ReclickOnSameObject();
		break;
	case ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnNothingSelectable:
		ReclickOnNothingSelectable();
		break;
	case ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnNewSelectableObject:
		ReclickOnNewSelectableObject();
		break;
	case ObjectMovementStateID::MonsterSelected_ReclickMouseDownOnNonMonster:
		ReclickOnNonMonster();
		break;
	// After a swap the finger still lies on the board. Waiting here until it lifts keeps
	// NothingSelected from taking the same press for a new selection.
	case ObjectMovementStateID::ObjectSwapTriggered_MouseStillDown:
		if (!InputManager::MainActionDown())
			State = ObjectMovementStateID::None;
		break;
	case ObjectMovementStateID::ObjectDragging:
		Dragging();
		break;
	default:
		Globals::ReportError("ERROR. Unhandled state in MasterObjectMover: " + engine::ToText(State));
	}
}

// ---- Pressing and tapping ----

void MasterObjectMover::NothingSelected() {
	if (!InputManager::MainActionDown())
		return;
	if (MainActionDownInsideSelectionArea())
		TrySelectObject(InputManager::ObjectUnderCursor());
	// This comes after the try to select and doesn't depend on it, so a press on dead land gets
	// its answer even outside the selection area.
	TouchDeadLand();
}

// Dead land that can't be healed by merging says what it needs.
void MasterObjectMover::TouchDeadLand() {
	Ref<Cell> cell = InputManager::CellUnderCursor();
	if (!cell || !cell->Dead())
		return;
	Ref<Component_FilledWithDeath> death = cell->DeathComponent();
	if (Game::InHomeCampArea() || Game::InAnEventArea() || Game::InAChallengeArea() || death->IsImmune())
		death->TryShowMeterFromPlayerTouch();
}

// MouseDown and ReclickOnSameObject call this on every pass with the finger down, until the object
// may be dragged and the finger has gone far enough.
void MasterObjectMover::TryStartDrag() {
	if (!m_activeObject->IsInADraggableState() || !MovedFarEnoughToDrag())
		return;
	State = ObjectMovementStateID::ObjectDragging;
	m_activeObject->StartingDrag();
	// A flick is over in the frame in which it is noticed, and still goes where it ended.
	if (InputManager::InputJustReleased(KeyInputID::MainAction))
		Dragging();
}

void MasterObjectMover::MouseDown() {
	if (!VerifyActiveObject())
		return;
	if (InputManager::MainActionDown()) {
		TryStartDrag();
		return;
	}
	// The state is set before the tap is handled, so a state that the tap sets itself isn't
	// overwritten.
	State = ObjectMovementStateID::ObjectSelected_NoMouseDown;
	if (!MovedFarEnoughToDrag() && m_tapTimer.Going())
		TapActiveObject(m_activeObject == m_previousObject);
}

// A second press on the selected object ends in a drag or, on release, in letting go. A quick
// release also counts as a tap on an object that was selected before.
void MasterObjectMover::ReclickOnSameObject() {
	if (!VerifyActiveObject())
		return;
	if (InputManager::MainActionDown()) {
		TryStartDrag();
		return;
	}
	if (m_tapTimer.Going())
		TapActiveObject(true);
	else
		// This tap only lets go, but may be the first half of a double click.
		m_tapTimer.Reset();
	DeselectActiveObject(false);
}

void MasterObjectMover::NoMouseDown() {
	if (!VerifyActiveObject() || !InputManager::MainActionDown())
		return;
	// A press outside the selection area counts as a press on nothing, whatever object lies there.
	Ref<DrawnObject> target = MainActionDownInsideSelectionArea() ? InputManager::ObjectUnderCursor() : nullptr;
	if (target && target == m_activeObject) {
		RecordClickPointAndOffset();
		State = ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnSameObject;
		return;
	}
	// Each press elsewhere starts with a clean mark, so at its release
	// KeptSelectionAfterCameraDrag only sees camera moves made since then.
	m_playerRecentlyDraggedOrScaled = false;
	ResetTaps();
	bool isSelectable = target && target->IsInASelectableState();
	// The order of the cases matters. With the setting on, the target is selected at the press.
	// Otherwise a selected monster and a target that is no monster go to the monster's own state,
	// even if the target could be selected. What is left waits for the release, sorted by whether
	// the target is selectable.
	if (MouseDownOnNewObjectAlwaysSelectsNewObject) {
		if (!TrySelectObject(target))
			State = ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnNothingSelectable;
	} else if (m_activeObject->IsAMonster() && target && !target->IsAMonster()) {
		State = ObjectMovementStateID::MonsterSelected_ReclickMouseDownOnNonMonster;
	} else {
		State = isSelectable ? ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnNewSelectableObject
							 : ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnNothingSelectable;
	}
}

// ---- Tapping somewhere else ----

bool MasterObjectMover::KeptSelectionAfterCameraDrag() {
	// A press that moved or scaled the camera wasn't meant as a tap. The selection then survives
	// the release, and the mark is used up.
	if (!m_playerRecentlyDraggedOrScaled)
		return false;
	State = ObjectMovementStateID::ObjectSelected_NoMouseDown;
	m_playerRecentlyDraggedOrScaled = false;
	ResetTaps();
	return true;
}

// The order of the conditions counts: KeptSelectionAfterCameraDrag changes the state, so it may be
// asked only once the finger is up.
void MasterObjectMover::ReclickOnNothingSelectable() {
	if (VerifyActiveObject() && !InputManager::MainActionDown() && !KeptSelectionAfterCameraDrag())
		TapToMove();
}

void MasterObjectMover::ReclickOnNonMonster() {
	if (!VerifyActiveObject())
		return;
	Ref<DrawnObject> target = InputManager::ObjectUnderCursor();
	// An enemy is attacked as soon as it is under the finger, without waiting for the release. Any
	// other target is handled at the release, as a tap to move.
	if (target && target->IsAnEnemy()) {
		Ref<DrawnObject> dragon = m_activeObject;
		dragon->AsMonster()->InitiatePlayerDirectedAttackOn(target);
		dragon->Deselect();
		State = ObjectMovementStateID::None;
	} else if (!InputManager::MainActionDown() && !KeptSelectionAfterCameraDrag()) {
		TapToMove();
	}
}

void MasterObjectMover::ReclickOnNewSelectableObject() {
	if (!VerifyActiveObject() || InputManager::MainActionDown() || KeptSelectionAfterCameraDrag())
		return;
	// The target is looked up anew at the release, so it may be another object than the one
	// pressed, or none.
	Ref<DrawnObject> target = InputManager::ObjectUnderCursor();
	if (AllowTapTapToSwapObjects) {
		if (!target || target == m_activeObject) {
			State = ObjectMovementStateID::ObjectSelected_NoMouseDown;
			m_playerRecentlyDraggedOrScaled = false;
			ResetTaps();
			return;
		}
		// The swap stands last because it acts when asked; the checks before it must have passed.
		// When it is refused, the tap goes on below and tries to select the target.
		if (target->Definition->Draggable && target->RequiresCellPlacement() &&
			m_activeObject->RequiresCellPlacement() && m_activeObject->TrySwapObjectWith_OrMatchOverlap(target)) {
			DeselectActiveObject(false);
			State = ObjectMovementStateID::ObjectSwapTriggered_MouseStillDown;
			return;
		}
	}
	// Only reached without a target when swapping by taps is off. The finger is already up, so the
	// next call runs ReclickOnNothingSelectable, which treats the tap as a move.
	if (!target)
		State = ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnNothingSelectable;
	else
		TrySelectObject(target);
}

void MasterObjectMover::DeselectAndReset() {
	DeselectActiveObject(false);
	ResetTaps();
}

// A tap on a free place sends the selected object there. It never pushes and never merges by lying over another.
void MasterObjectMover::TapToMove() {
	Vec2 point = CameraManager::Camera()->ScreenToWorld(engine::Vec3(InputManager::MouseFingerPosition())).XY();
	Vec2 grid = Board::MapWorldToGrid(point);
	Ref<Board> board = Board::Instance();
	Ref<DrawnObject> object = m_activeObject;
	// A tap beside the board keeps the selection, unlike a tap on a cell that can't take the
	// object, which lets it go.
	if (!board->GetCell(int(grid.x), int(grid.y))) {
		State = ObjectMovementStateID::ObjectSelected_NoMouseDown;
		ResetTaps();
		return;
	}
	// An object that needs no cell flies to the very point of the tap. If it is busy it stays
	// where it is, but is deselected all the same.
	if (!object->RequiresCellPlacement()) {
		if (object->IsInADraggableState() && object->Idle())
			object->SwoopOffGridTo(point.x, point.y, true, true);
		DeselectActiveObject(false);
		return;
	}
	MetaCell place = board->GetMetaCell_CenteredOn(point.x, point.y, object, false);
	// The place is tested first, since the later checks use it. The last check turns down a place
	// that the object already fills itself.
	if (!place || !object->IsInADraggableState() || !place.CanBeOccupiedBy(object) ||
		place.IsFullyOccupiedBy(object, true)) {
		DeselectAndReset();
		return;
	}
	object->UpdateDragOrClickTargetCell(place, true);
	// Asked after the update, for only then does the state show whether the object has really set
	// off.
	if (object->MatchState() == MatchStateID::SwoopingToCell)
		object->m_userDirectedOnGridSwoop = true;
	DeselectActiveObject(false);
}

// ---- Dragging ----

void MasterObjectMover::Drop() {
	if (!VerifyActiveObject())
		return;
	// The object must hear of the drop while it is still the active one, so deselecting comes
	// second.
	m_activeObject->PlayerDroppedFromDrag();
	DeselectActiveObject(false);
}

void MasterObjectMover::Dragging() {
	if (!InputManager::MainActionDown()) {
		Drop();
		return;
	}
	if (!VerifyActiveObject())
		return;
	Ref<DrawnObject> object = m_activeObject;
	Vec2 point = DragPoint();
	// Past the edge of the board the last target cell stays in force, while the object itself may
	// still follow the finger below.
	if (object->RequiresCellPlacement() && Board::Instance()->InBounds_WorldSpace(point, true)) {
		object->UpdateDragOrClickTargetCell(Board::Instance()->GetMetaCell_CenteredOn(point.x, point.y, object, false));
		if (object->MatchState() == MatchStateID::SwoopingToCell)
			object->m_userDirectedOnGridSwoop = true;
	}
	if (object->Dragging_CanBeMovedMOM()) {
		// The step must be taken before the object moves, or it would be lost. From (2, 1) to (5,
		// 3) it is (3, 2).
		Vec2 step = point - object->Position2D();
		object->SetRootPosition(point);
		object->OnDrag(step);
	}
}
