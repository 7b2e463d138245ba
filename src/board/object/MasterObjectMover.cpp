/*
 * Each frame turns the state of the first finger into selecting, tapping, dragging or dropping one
 * board object. LateUpdate_Custom() first holds back frames in which the board is covered, the
 * touch belongs to something else or the camera is moving, and only then lets HandleState() act on
 * State. Selecting stores where the finger went down, and both the drag threshold and the drag
 * offset are measured from there. A touch that was refused stays ignored until the finger lifts,
 * so it cannot turn into a tap or drag halfway through.
 */
#include "board/object/MasterObjectMover.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"
#include "engine/widgets/UITouch.h"
#include "foundation/Reports.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"

#include <algorithm>

using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

bool IsInside(float share) {
	// Shares run from 0 to 1. With an edge of 0.035, a finger at 0.02 is outside, while 0.035 and
	// 0.965 still count as inside.
	constexpr float EDGE = MasterObjectMover::k_suppressSelectWithinPercentOfScreenEdge;
	return share >= EDGE && share <= 1 - EDGE;
}

} // namespace

MasterObjectMover &MasterObjectMover::Instance() {
	// Built on first use and kept until the program ends, so selection state outlives a scene
	// unless SceneChangeCleanup() clears it.
	static MasterObjectMover instance;
	return instance;
}

// ---- The frame ----

void MasterObjectMover::LateUpdate_Custom() {
	// Runs before the early returns, so the time for a second tap also passes while a dialog
	// covers the board.
	m_tapTimer.Update(engine::Clock::Delta());
	if (IsBoardCovered()) {
		// State and selection are left alone here; a drag under way is settled by EndTouch() once
		// the board is free and the finger has lifted.
		m_ignoringInputUntilMouseUp = true;
		return;
	}
	// What takes a touch over keeps it to its end.
	bool hasLifted =
		!InputManager::IsDown(KeyInputID::MainAction) || InputManager::InputJustPressed(KeyInputID::MainAction);
	bool isTakenOver = IsTouchTakenOver();
	if (m_ignoringInputUntilMouseUp || isTakenOver) {
		// A fresh press counts as a lift too, since it can only follow the end of the earlier
		// touch.
		if (hasLifted)
			EndTouch();
		// While the takeover lasts the flag stays set even if the finger has lifted. Otherwise the
		// lift clears it, and handling resumes in the next frame.
		m_ignoringInputUntilMouseUp = isTakenOver || !hasLifted;
		return;
	}
	Ref<CameraManager> camera = CameraManager::Instance;
	bool isCameraDragged = camera && camera->CameraBeingDragged();
	// Gathers over frames, so the release that follows a camera drag can still be told from a tap.
	m_playerRecentlyDraggedOrScaled |= isCameraDragged;
	bool isBusy = isCameraDragged || InputManager::FingerCount() >= 2 || InputManager::Lumo_HasPriority() ||
				  engine::UITouch::IsLate();
	// A busy frame is held back only while a finger is down, so a release still reaches
	// HandleState(). The camera's pre-drag buffer matters only when nothing is selected; a held
	// object goes first.
	if ((isBusy && InputManager::FingerCount() > 0) || (!m_activeObject && camera && camera->CameraInPreDragBuffer()))
		return;
	HandleState();
}

bool MasterObjectMover::IsBoardCovered() {
	return ModalDialogCounter::AreAnyPopupsShowing() || Game::IsSimulationPaused() ||
		   (InLevel_UIEventHandler::Exists() && InLevel_UIEventHandler::Instance()->IsAnyShopShowing());
}

// A widget takes the touch that begins on it, the system takes all when the window loses the focus, and a second finger
// makes a pinch. Only a thing that is dragged already waits in the hand while another finger rests on the screen.
bool MasterObjectMover::IsTouchTakenOver() const {
	const std::vector<engine::Touch> &touches = engine::Input::Touches();
	if (std::ranges::count(touches, engine::TouchPhase::Cancelled, &engine::Touch::phase) > 0)
		return true;
	// With fewer than two touches, only the frame of the press can start a takeover;
	// m_ignoringInputUntilMouseUp carries it through the rest of the touch.
	if (touches.size() < 2)
		return InputManager::InputJustPressed(KeyInputID::MainAction) && InputManager::Lumo_HasPriority();
	return State != ObjectMovementStateID::ObjectDragging || InputManager::InputJustReleased(KeyInputID::MainAction);
}

// What was dragged when the touch was taken over lands where it is. What else the finger had begun counts for nothing.
void MasterObjectMover::EndTouch() {
	// Copied because State is moved on to "no mouse down" before the old state decides between
	// dropping and deselecting.
	ObjectMovementStateID state = State;
	if (m_activeObject)
		State = ObjectMovementStateID::ObjectSelected_NoMouseDown;
	if (state == ObjectMovementStateID::ObjectDragging)
		Drop();
	else if (state == ObjectMovementStateID::ObjectSelected_MouseDown ||
			 state == ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnSameObject)
		DeselectActiveObject(false);
}

void MasterObjectMover::SceneChangeCleanup() {
	// The references are dropped without a Deselect() call to the old object.
	m_activeObject = m_previousObject = nullptr;
	State = ObjectMovementStateID::None;
	m_numTaps = 0;
	m_playerRecentlyDraggedOrScaled = false;
	// A finger that is still down takes hold of nothing in the new scene.
	m_ignoringInputUntilMouseUp = true;
}

// ---- Selecting ----

void MasterObjectMover::DeselectActiveObject(bool calledFromDrawnObjectDeselect) {
	State = ObjectMovementStateID::None;
	// WasSet() rather than a plain test, so that a reference whose object has since gone is
	// cleared as well.
	if (!m_activeObject.WasSet())
		return;
	// The selection is cleared before Deselect() is called, so a call back into
	// DeselectIfActiveObject() finds nothing to do. The flag keeps an object that is already
	// deselecting itself from being told again.
	m_previousObject = m_activeObject;
	m_activeObject = nullptr;
	if (m_previousObject && !calledFromDrawnObjectDeselect)
		m_previousObject->Deselect();
}

void MasterObjectMover::DeselectIfActiveObject(Ref<DrawnObject> toDeselect, bool calledFromDrawnObjectDeselect) {
	if (m_activeObject && m_activeObject == toDeselect)
		DeselectActiveObject(calledFromDrawnObjectDeselect);
}

bool MasterObjectMover::VerifyActiveObject() {
	if (m_activeObject && !m_activeObject->IsDying() && !m_activeObject->IsFlyingToUI())
		return true;
	// The finger that held it takes hold of nothing else.
	m_ignoringInputUntilMouseUp = State != ObjectMovementStateID::ObjectSelected_NoMouseDown;
	DeselectActiveObject(false);
	return false;
}

bool MasterObjectMover::TrySelectObject(Ref<DrawnObject> target) {
	if (!target || !target->IsInASelectableState())
		return false;
	// Taking hold of the same object again does not deselect it, which leaves the tap count intact
	// for a double tap.
	if (m_activeObject && m_activeObject != target)
		DeselectActiveObject(false);
	// Must be set before RecordClickPointAndOffset(), which measures from the active object.
	m_activeObject = target;
	RecordClickPointAndOffset();
	target->Select();
	// Who has waited for so long means a new tap, and no second one.
	if (m_tapTimer.Done())
		m_numTaps = 0;
	m_tapTimer.Reset();
	State = ObjectMovementStateID::ObjectSelected_MouseDown;
	return true;
}

void MasterObjectMover::RecordClickPointAndOffset() {
	m_originalClickPoint = InputManager::MouseFingerPosition();
	if (!m_activeObject) {
		Globals::ReportError("Recording where an object was taken hold of, but none is selected.");
		return;
	}
	Vec3 root = CameraManager::Camera()->WorldToScreen(Vec3(m_activeObject->Position2D()));
	// Keeps the object from jumping under the finger. With its root at (300, 200) and the finger
	// at (310, 190) the offset is (-10, 10); when the finger reaches x = 400, OffsetMouseX() gives
	// 390.
	m_originalClickPointOffsetFromRoot = root.XY() - m_originalClickPoint;
}

bool MasterObjectMover::HasSelectedObjectAndClickOnDifferentObject() {
	const Ref<DrawnObject> &active = Instance().m_activeObject;
	// Also true when ObjectUnderCursor() gives null, as that differs from the active object too.
	return active && InputManager::MainActionDown() && InputManager::ObjectUnderCursor() != active;
}

bool MasterObjectMover::IsDraggingObject() {
	const MasterObjectMover &mover = Instance();
	return mover.m_activeObject && mover.State == ObjectMovementStateID::ObjectDragging &&
		   !mover.m_ignoringInputUntilMouseUp;
}

// ---- Where the finger is ----

bool MasterObjectMover::MainActionDownInsideSelectionArea() {
	// A scroll lock lifts the margin at the screen edge, so presses there count as well.
	bool isLocked = Game::Instance && Game::Instance->ScrollLockActive();
	return InputManager::MainActionDown() && (isLocked || MainActionResidesInsideSelectionArea());
}

bool MasterObjectMover::MainActionResidesInsideSelectionArea() {
	return IsInside(InputManager::MouseFingerXPercent()) && IsInside(InputManager::MouseFingerYPercent());
}

int MasterObjectMover::OffsetMouseX() const {
	return InputManager::MouseFingerX() + int(m_originalClickPointOffsetFromRoot.x);
}

int MasterObjectMover::OffsetMouseY() const {
	return InputManager::MouseFingerY() + int(m_originalClickPointOffsetFromRoot.y);
}

Vec2 MasterObjectMover::DragPoint() const {
	Vec3 screen = k_useOffsetMousePosition ? Vec3(float(OffsetMouseX()), float(OffsetMouseY()))
										   : Vec3(InputManager::MouseFingerPosition());
	return CameraManager::Camera()->ScreenToWorld(screen).XY();
}

bool MasterObjectMover::MovedFarEnoughToDrag() const {
	// Straight distance from the press, not the path travelled. It is compared in inches so that
	// screens of any density feel alike: at 400 pixels per inch the finger must move more than 40.
	float travel = engine::Distance(InputManager::MouseFingerPosition(), m_originalClickPoint);
	return InputManager::ScreenToInches(travel) > k_screenInchesToInitiateObjectDrag;
}

// ---- Taps ----

void MasterObjectMover::TapActiveObject(bool mayBeSecondTap) {
	m_numTaps++;
	// A tap may end the selection, and the object too.
	Ref<DrawnObject> tapped = m_activeObject;
	// A first tap raises the count to 1 and calls Tapped(). A second within 0.6 s makes it 2,
	// calls DoubleTapped() instead and leaves 0, so a quick third tap starts over as a first.
	if (!mayBeSecondTap || !CheckForDoubleTap()) {
		m_numTaps = 1;
		tapped->Tapped();
	}
	// When mayBeSecondTap is false the check and its reset are skipped, so this one opens the time
	// for the next tap.
	m_tapTimer.Reset();
}

bool MasterObjectMover::CheckForDoubleTap() {
	// Read before the count and the timer are reset below, as it depends on both.
	bool isDoubleTap = m_tapTimer.Going() && m_numTaps == 2;
	if (m_tapTimer.Done() || isDoubleTap)
		m_numTaps = 0;
	if (isDoubleTap)
		m_activeObject->DoubleTapped();
	m_tapTimer.Reset();
	return isDoubleTap;
}

void MasterObjectMover::ResetTaps() {
	m_numTaps = 0;
	m_tapTimer.Reset();
}
