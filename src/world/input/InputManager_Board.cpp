// The finger on the board: what lies under it, and who moves what it holds.
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/object/MasterObjectMover.h"
#include "world/input/BoardInputBlocker.h"
#include "world/input/InputManager.h"

using engine::Ref;
using engine::Vec3;

// Turning allowDrag off skips only the object mover; scene objects still hear of taps. Touches
// come first, as the steps after them work from this frame's input.
void InputManager::LateUpdate_PlayingState() {
	UpdateTouches();
	if (allowDrag)
		MasterObjectMover::Instance().LateUpdate_Custom();
	UpdateGameObjectTaps();
}

void InputManager::LateUpdate_WorldMap() {
	UpdateTouches();
	UpdateGameObjectTaps();
}

Ref<DrawnObject> InputManager::ObjectUnderCursor() {
	// The flag marks the lookup as done, not the reference, so an empty result is kept too.
	if (!m_objectUnderCursorSet) {
		Ref<BoardInputBlocker> blocker = BoardInputBlocker::Active();
		m_objectUnderCursor = blocker ? blocker->ObjectAt(MouseFingerPositionWorldSpace().XY())
									  : Globals::GetObjectUnderScreenPoint(MouseFingerX(), MouseFingerY());
		m_objectUnderCursorSet = true;
	}
	return m_objectUnderCursor;
}

Ref<engine::SceneObject> InputManager::GameObjectUnderCursor() {
	// Tested before the cache, so a blocker that becomes active hides even an object already
	// found.
	if (BoardInputBlocker::Active())
		return nullptr;
	if (!m_gameObjectUnderCursorSet) {
		m_gameObjectUnderCursor = Globals::GetGameObjectUnderScreenPoint(MouseFingerX(), MouseFingerY());
		m_gameObjectUnderCursorSet = true;
	}
	return m_gameObjectUnderCursor;
}

Ref<Cell> InputManager::CellUnderCursor() {
	// Board::Exists() guards the call to Instance() below.
	if (!Board::Exists() || BoardInputBlocker::Active())
		return nullptr;
	Vec3 point = MouseFingerPositionWorldSpace();
	return Board::Instance()->GetCell(point.x, point.y);
}
