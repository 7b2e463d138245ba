// What the camera does in each frame.

#include "app/Game.h"
#include "board/object/DrawnObject.h"
#include "board/object/MasterObjectMover.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/camera/CameraManager.h"
#include "world/camera/Component_ShakeWatcher.h"
#include "world/input/InputManager.h"
#include "world/map/WorldMap_UIEventHandler.h"

#include <algorithm>

using engine::Vec2;
using engine::Vec3;

namespace {

// The share of the zoom that one unit of input changes, times k_zoomMultiplier.
constexpr float ZOOM_SHARE = 0.12f;

} // namespace

void CameraManager::LateUpdate_Custom() {
	// A drag keeps the land under a pinch by itself. One that began on a thing, or with a finger that rests, is no
	// drag.
	bool isAtRest = State == CameraStateID::Idle || State == CameraStateID::PreDragBuffer;
	if (isAtRest && !isLocked && InputManager::ZoomTouch_IsZooming() && !InputManager::Lumo_HasPriority())
		DisplaceCamera(-InputManager::MouseFingerFrameDisplacementWorldSpace());
	switch (State) {
	case CameraStateID::Idle:
		Idle();
		break;
	case CameraStateID::PreDragBuffer:
		PreDragBuffer();
		break;
	case CameraStateID::Drag:
		Drag();
		break;
	case CameraStateID::DragResidual:
		DragResidual();
		break;
	case CameraStateID::GlideToFollowTarget:
		GlideToFollowTarget();
		break;
	case CameraStateID::Follow:
		Follow();
		break;
	case CameraStateID::JumpToObject:
		if (m_target)
			MoveTo(m_target->DrawnCenter().XY() + m_centerOffset.XY());
		State = CameraStateID::Idle;
		break;
	case CameraStateID::JumpToPosition:
		MoveTo((m_focusPoint + m_centerOffset).XY());
		State = CameraStateID::Idle;
		break;
	case CameraStateID::GlideToPosition:
		GlideToPosition();
		break;
	default:
		Globals::ReportError("Unhandled State in CameraManager LateUpdate_Custom(): " + engine::ToText(State));
	}
	CheckForZoom();
	StayInBounds();
	if (DEBUG::CameraDebugCoordsEnabled || DEBUG::CameraDebugStateEnabled)
		ShowAnyDebugText();
	if (m_shakeHandler)
		MoveTo(Position2D() + m_shakeHandler->ShakeAmountThisFrame);
}

void CameraManager::CheckForZoom() {
	float units = InputManager::ZoomUnits();
	// Over a list or a dialog the wheel and the pinch mean that.
	if (units == 0 || InputManager::Lumo_HasPriority()) {
		InputManager::ZoomSkipped();
		return;
	}
	if (DEBUG::PrintInput)
		Globals::LogCorvaMessage("Zoom detected: " + engine::ToText(units));
	InputManager::PreZoom();
	SetZoom(std::clamp(Zoom() * (1 - units * k_zoomMultiplier * ZOOM_SHARE), zoomMin, zoomMax));
	InputManager::PostZoom();
}

void CameraManager::ShowAnyDebugText() {
	auto showOn = [this](auto &hud) {
		if (hud.Label_Debug_CameraText)
			hud.Label_Debug_CameraText->SetText(engine::Format("({0:F2}, {1:F2}) Zoom: {2:F2}", X(), Y(), Zoom()));
		if (hud.Label_Debug_CameraState)
			hud.Label_Debug_CameraState->SetText("");
	};
	if (Game::InLevelOrHome() && InLevel_UIEventHandler::Exists())
		showOn(*InLevel_UIEventHandler::Instance());
	else if (Game::InWorld() && WorldMap_UIEventHandler::Exists())
		showOn(*WorldMap_UIEventHandler::Instance());
}

// ---- Under the finger ----

bool CameraManager::CheckForDrag() {
	if (!InputManager::InputJustPressed(KeyInputID::MainAction) || InputManager::Lumo_HasPriority())
		return false;
	engine::Ref<DrawnObject> pressed = InputManager::allowDrag ? InputManager::ObjectUnderCursor() : nullptr;
	if (pressed && pressed->IsInADraggableState() && !MasterObjectMover::HasSelectedObjectAndClickOnDifferentObject() &&
		MasterObjectMover::MainActionResidesInsideSelectionArea())
		return false;
	State = CameraStateID::PreDragBuffer;
	m_target = nullptr;
	m_centerOffset = {};
	m_initialDragTapLocation_Screen = Vec3(InputManager::MouseFingerPosition());
	m_dragDisplacementHistory.clear();
	return true;
}

// The one frame in which the finger lifts may have gone to something else.
static bool FingerHasLifted() {
	return InputManager::InputJustReleased(KeyInputID::MainAction) || !InputManager::MainActionDown();
}

void CameraManager::Idle() {
	if (!CheckForDrag())
		ScrollAtEdges();
}

void CameraManager::PreDragBuffer() {
	Vec2 way = InputManager::MouseFingerPosition() - m_initialDragTapLocation_Screen.XY();
	float inches = InputManager::ScreenToInches(way.Length());
	// A quick swipe may also end in the frame in which it is noticed.
	if (!isLocked && InputManager::MainActionDown() && inches >= k_dragScreenThresholdInches) {
		State = CameraStateID::Drag;
		// At few frames a second much of a swipe lies beyond the threshold already.
		if (InputManager::FingerCount() == 1)
			DisplaceCamera(Vec3(way * ((k_dragScreenThresholdInches / inches - 1) / m_camera->PixelsPerUnit())));
	} else if (FingerHasLifted()) {
		State = CameraStateID::Idle;
	}
}

void CameraManager::Drag() {
	DisplaceCamera(-InputManager::MouseFingerFrameDisplacementWorldSpace());
	if (!FingerHasLifted())
		return;
	State = CameraStateID::DragResidual;
	m_residualDragTime.Set(residualDragTime);
	// A finger that lifts jerks.
	int count = int(m_dragDisplacementHistory.size()) - k_dragDisplacement_numRecentFramesToDropForResidualVelocity;
	Vec3 sum;
	for (int i = 0; i < count; i++)
		sum += m_dragDisplacementHistory[size_t(i)];
	m_residualVelocityAtMouseUp = count > 0 ? sum / float(count) : Vec3();
}

void CameraManager::DragResidual() {
	if (CheckForDrag())
		return;
	if (m_residualDragTime.Done()) {
		State = CameraStateID::Idle;
		return;
	}
	float left = m_residualDragTime.PercentLeft();
	m_residualVelocity = m_residualVelocityAtMouseUp * (left * left * left);
	DisplaceCamera(m_residualVelocity);
	m_residualDragTime.Update(engine::Clock::Delta());
	if (m_residualVelocity.Length() <= k_residualVelocityMagnitudeTolerance)
		State = CameraStateID::Idle;
}

void CameraManager::DisplaceCamera(Vec3 move) {
	if (LockedToHorizontal)
		move.y = 0;
	Vec3 place = Position() + move;
	if (LockedToHorizontal)
		place.y = HorizontalLockYPos();
	Object()->SetPosition(place);
	if (State != CameraStateID::Drag)
		return;
	m_dragDisplacementHistory.push_back(move);
	if (m_dragDisplacementHistory.size() > size_t(k_dragDisplacementHistorySize))
		m_dragDisplacementHistory.pop_front();
}

// An object that is held near the edge takes the view along.
void CameraManager::ScrollAtEdges() {
	if (isLocked || !MasterObjectMover::IsDraggingObject())
		return;
	// How hard a share of the screen pushes, from -1 at the lower edge to 1 at the upper one.
	auto push = [](float share) {
		share = std::clamp(share, 0.0f, 1.0f);
		float beyond = share - std::clamp(share, k_edgeScrollZone, 1 - k_edgeScrollZone);
		return beyond / k_edgeScrollZone;
	};
	Vec2 way(push(InputManager::MouseFingerXPercent()), push(InputManager::MouseFingerYPercent()));
	if (way == Vec2())
		return;
	float pixels = engine::Clock::Delta() * k_edgeScrollMaxSpeed * float(engine::Screen::Width());
	DisplaceCamera(Vec3(way * (pixels / m_camera->PixelsPerUnit())));
}

// ---- On its own way ----

void CameraManager::MoveTo(Vec2 place) {
	Object()->SetPosition({place.x, place.y, Z()});
}

// Whether it has arrived.
bool CameraManager::GlideTo(Vec2 goal, float speed) {
	Vec2 place = engine::Lerp(Position2D(), goal, speed * engine::Clock::Delta() * 60);
	bool arrives = engine::Distance(place, goal) <= k_SwoopDistanceTolerance;
	MoveTo(arrives ? goal : place);
	return arrives;
}

void CameraManager::GlideToFollowTarget() {
	if (!m_target) {
		ClearFollowTarget();
		return;
	}
	if (CheckForDrag())
		return;
	if (GlideTo((m_target->DrawnCenter() + m_centerOffset).XY(), k_SwoopDistanceRatioToCoverPer60thSecond))
		State = CameraStateID::Follow;
}

void CameraManager::Follow() {
	if (!m_target) {
		ClearFollowTarget();
		return;
	}
	MoveTo((m_target->DrawnCenter() + m_centerOffset).XY());
	CheckForDrag();
}

void CameraManager::GlideToPosition() {
	if (!GlideTo((m_focusPoint + m_centerOffset).XY(), _swoopSpeed))
		return;
	State = CameraStateID::Idle;
	m_centerOffset = {};
	if (!_onCameraTransitionComplete)
		return;
	_swoopSpeed = k_SwoopDistanceRatioToCoverPer60thSecond;
	// It may send the camera on.
	engine::Callback<> arrived = std::exchange(_onCameraTransitionComplete, nullptr);
	arrived();
}
