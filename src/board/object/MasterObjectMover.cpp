#include "board/object/MasterObjectMover.h"

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/widgets/UITouch.h"
#include "foundation/Reports.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/camera/CameraManager.h"
#include "world/input/InputManager.h"

using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

bool IsInside(float share) {
	constexpr float EDGE = MasterObjectMover::k_suppressSelectWithinPercentOfScreenEdge;
	return share >= EDGE && share <= 1 - EDGE;
}

} // namespace

MasterObjectMover &MasterObjectMover::Instance() {
	static MasterObjectMover instance;
	return instance;
}

// ---- The frame ----

void MasterObjectMover::LateUpdate_Custom() {
	// A press on the button that closes a dialog must be noted too, for the board sees it lift after the dialog has
	// gone.
	if (IgnoresInput() || IsOnTheInterface() || Game::IsSimulationPaused())
		return;
	Ref<CameraManager> camera = CameraManager::Instance;
	bool isCameraDragged = camera && camera->CameraBeingDragged();
	m_playerRecentlyDraggedOrScaled |= isCameraDragged || InputManager::FingerCount() >= 2;
	// The finger that holds a thing lets it go also while another one rests on the screen. Two that move only pinch.
	bool isDragging = State == ObjectMovementStateID::ObjectDragging;
	if (HoldsThing() && InputManager::FingerCount() >= 2 &&
		(InputManager::InputJustReleased(KeyInputID::MainAction) || (!isDragging && MovedFarEnoughToDrag()))) {
		m_ignoringInputUntilMouseUp = true;
		if (isDragging)
			Drop();
		return;
	}
	// A swipe that was noticed as it ended counts as a drag still when nothing is down any more.
	if (InputManager::FingerCount() >= (isCameraDragged ? 1 : 2))
		return;
	if (!m_activeObject && camera && camera->CameraInPreDragBuffer())
		return;
	HandleState();
}

// A touch that began under a dialog, or was down when one opened, means nothing to the board until it lifts.
// The second click on what has closed a dialog means nothing either, unless it becomes a drag.
bool MasterObjectMover::IgnoresInput() {
	bool isDown = InputManager::MainActionDown();
	bool isCovered = ModalDialogCounter::AreAnyPopupsShowing() ||
					 (InLevel_UIEventHandler::Exists() && InLevel_UIEventHandler::Instance()->IsAnyShopShowing());
	if (Game::InLevelOrHome() && (isCovered || Game::IsSimulationPaused())) {
		m_ignoringInputUntilMouseUp |= isDown;
		return true;
	}
	if (!m_ignoringInputUntilMouseUp)
		return engine::UITouch::IsLate();
	m_ignoringInputUntilMouseUp = isDown;
	// What a finger had begun when a dialog came is over, and only what it dragged still lands. Otherwise the selected
	// thing would be tapped, or fly to the button that has closed the dialog.
	if (!isDown && State != ObjectMovementStateID::ObjectDragging &&
		State != ObjectMovementStateID::ObjectSelected_NoMouseDown)
		DeselectActiveObject(false);
	return true;
}

// The widget that a touch began on may go while it lasts, as a panel does under its close box. What was dragged lands
// also while the mouse rests on a widget.
bool MasterObjectMover::IsOnTheInterface() {
	bool hasLetGo = State == ObjectMovementStateID::ObjectDragging && !InputManager::MainActionDown();
	if (hasLetGo || !InputManager::Lumo_HasPriority())
		return false;
	m_ignoringInputUntilMouseUp |= InputManager::InputJustPressed(KeyInputID::MainAction);
	return true;
}

void MasterObjectMover::SceneChangeCleanup() {
	m_activeObject = m_previousObject = nullptr;
	State = ObjectMovementStateID::None;
	m_numTaps = 0;
	m_playerRecentlyDraggedOrScaled = false;
}

// ---- Selecting ----

void MasterObjectMover::DeselectActiveObject(bool calledFromDrawnObjectDeselect) {
	State = ObjectMovementStateID::None;
	if (!m_activeObject.WasSet())
		return;
	m_previousObject = m_activeObject;
	m_activeObject = nullptr;
	if (m_previousObject && !calledFromDrawnObjectDeselect)
		m_previousObject->Deselect();
}

void MasterObjectMover::DeselectIfActiveObject(Ref<DrawnObject> toDeselect, bool calledFromDrawnObjectDeselect) {
	if (m_activeObject && m_activeObject == toDeselect)
		DeselectActiveObject(calledFromDrawnObjectDeselect);
}

bool MasterObjectMover::HoldsThing() const {
	return State == ObjectMovementStateID::ObjectSelected_MouseDown ||
		   State == ObjectMovementStateID::ObjectSelected_ReclickMouseDownOnSameObject ||
		   State == ObjectMovementStateID::ObjectDragging;
}

bool MasterObjectMover::VerifyActiveObject() {
	if (m_activeObject && !m_activeObject->IsDying() && !m_activeObject->IsFlyingToUI())
		return true;
	DeselectActiveObject(false);
	return false;
}

bool MasterObjectMover::TrySelectObject(Ref<DrawnObject> target) {
	if (!target || !target->IsInASelectableState())
		return false;
	if (m_activeObject && m_activeObject != target)
		DeselectActiveObject(false);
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
	m_originalClickPointOffsetFromRoot = root.XY() - m_originalClickPoint;
}

bool MasterObjectMover::HasSelectedObjectAndClickOnDifferentObject() {
	const Ref<DrawnObject> &active = Instance().m_activeObject;
	return active && InputManager::MainActionDown() && InputManager::ObjectUnderCursor() != active;
}

bool MasterObjectMover::IsDraggingObject() {
	return Instance().m_activeObject && Instance().State == ObjectMovementStateID::ObjectDragging;
}

// ---- Where the finger is ----

bool MasterObjectMover::MainActionDownInsideSelectionArea() {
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
	float travel = engine::Distance(InputManager::MouseFingerPosition(), m_originalClickPoint);
	return InputManager::ScreenToInches(travel) > k_screenInchesToInitiateObjectDrag;
}

// ---- Taps ----

void MasterObjectMover::TapActiveObject(bool mayBeSecondTap) {
	m_numTaps++;
	// A tap may end the selection, and the object too.
	Ref<DrawnObject> tapped = m_activeObject;
	if (!mayBeSecondTap || !CheckForDoubleTap()) {
		m_numTaps = 1;
		tapped->Tapped();
	}
	m_tapTimer.Reset();
}

bool MasterObjectMover::CheckForDoubleTap() {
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
