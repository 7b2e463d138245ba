/*
 * Sets the camera up, measures what it sees, takes orders to move and keeps it in its bounds.
 * CenterAt, CenterOn, SwoopTo and SetFollowTarget do not move it themselves: they store a goal or
 * target, an offset and a State, and LateUpdate_Custom carries the move out frame by frame.
 * StayInBounds runs after that move and may end it. Awake has to find the camera component first,
 * because zoom and offsets read it directly.
 */
#include "world/camera/CameraManager.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "save/records/SaveData_Camera.h"
#include "world/camera/Component_ShakeWatcher.h"

#include <algorithm>

using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

// The z that StayInBounds sets. Jumps and glides keep the z the camera has.
constexpr float CAMERA_DEPTH = -10;

// Shares run from 0 to 1, so (0.5, 0.5) on a screen of 1920 by 1080 is pixel (960, 540). Without a
// main camera the result is zero, and so are the sizes derived from it.
Vec3 ScreenPointInWorld(float shareOfWidth, float shareOfHeight) {
	Ref<engine::Camera> camera = CameraManager::Camera();
	if (!camera)
		return {};
	return camera->ScreenToWorld(
		{float(engine::Screen::Width()) * shareOfWidth, float(engine::Screen::Height()) * shareOfHeight, 0});
}

} // namespace

const std::unordered_map<SceneID, float> CameraManager::s_residualDragTimesPerScene = {{SceneID::Scene_Level, 0.5f},
																					   {SceneID::Scene_WorldMap, 1.5f}};

// StartingZoom is the base of ZoomCounteractionScale, so it is taken before anything changes the
// zoom.
void CameraManager::Awake() {
	Instance = this;
	m_camera = Get<engine::Camera>();
	if (m_camera)
		StartingZoom = m_camera->orthographicSize;
	else
		Globals::ReportError("Camera Manager needs a Camera component set on it.");
}

// ---- What it sees ----

Vec3 CameraManager::Position() const {
	return Object()->Position();
}

float CameraManager::Zoom() const {
	return m_camera->orthographicSize;
}

void CameraManager::SetZoom(float zoom) {
	m_camera->orthographicSize = zoom;
}

// The locked height is the middle of the bounds, so these must be set before a locked camera
// moves.
float CameraManager::HorizontalLockYPos() const {
	if (LockedToHorizontal)
		return bounds.Center().y;
	Globals::ReportError("Trying to get a Horizontal Lock Position for the camera when it's not supposed to be locked "
						 "to the Horizontal.");
	return Y();
}

Vec3 CameraManager::ScreenSizeInWorldCoords() const {
	return ScreenPointInWorld(1, 1) - ScreenPointInWorld(0, 0);
}

Vec3 CameraManager::ScreenCenterWorldCoords() const {
	return ScreenPointInWorld(0.5f, 0.5f);
}

// The mean of width and height: a view of 12 by 6 units gives 9.
float CameraManager::ScreenWidthHeightFactorInWorldCoords() const {
	Vec3 size = ScreenSizeInWorldCoords();
	return (size.x + size.y) * 0.5f;
}

// ---- Sending it somewhere ----

void CameraManager::CenterAt(float worldX, float worldY) {
	State = CameraStateID::JumpToPosition;
	m_focusPoint = {worldX, LockedToHorizontal ? HorizontalLockYPos() : worldY, Z()};
	m_centerOffset = {};
}

void CameraManager::CenterOn(Ref<DrawnObject> target) {
	if (!target) {
		Globals::ReportError("Requesting the camera to center on a null object in CameraManager.CenterOn().");
		return;
	}
	State = CameraStateID::JumpToObject;
	m_target = target;
	m_centerOffset = {};
}

void CameraManager::SwoopTo(float worldX, float worldY) {
	SwoopTo(worldX, worldY, 0, 0, 0, 0);
}

void CameraManager::SwoopTo(float worldX, float worldY, engine::Callback<> onTransitionComplete, float swoopSpeed) {
	// When a callback is given, GlideToPosition calls it once on arrival and puts the speed back
	// to the default.
	_onCameraTransitionComplete = std::move(onTransitionComplete);
	SwoopTo(worldX, worldY);
	_swoopSpeed = swoopSpeed;
}

void CameraManager::SwoopTo(float worldX, float worldY, float screenLeftXDeltaPx, float screenRightXDeltaPx,
							float screenBottomYDeltaPx, float screenTopYDeltaPx) {
	State = CameraStateID::GlideToPosition;
	m_focusPoint = {worldX, LockedToHorizontal ? HorizontalLockYPos() : worldY, Z()};
	SetCameraCenterOffset(screenLeftXDeltaPx, screenRightXDeltaPx, screenBottomYDeltaPx, screenTopYDeltaPx);
}

void CameraManager::SetCameraCenterOffset(float screenLeftXDeltaPx, float screenRightXDeltaPx,
										  float screenBottomYDeltaPx, float screenTopYDeltaPx) {
	// Whole pixels, as the menus measure them.
	auto usableCenter = [](int from, int to, int size) { return float(from + (to + size - from) / 2); };
	Vec2 screen{float(engine::Screen::Width()), float(engine::Screen::Height())};
	// The right and top deltas are negative where a menu covers the screen. With 200 pixels
	// covered on the left of 1000, the middle is 200 + 800 / 2 = 600.
	Vec2 usable(usableCenter(int(screenLeftXDeltaPx), int(screenRightXDeltaPx), int(screen.x)),
				usableCenter(int(screenBottomYDeltaPx), int(screenTopYDeltaPx), int(screen.y)));
	// The camera must stand off the goal by as much as the free middle lies off the screen's
	// middle. With a free middle at 350 of 1000 it goes 150 pixels further right, which shows the
	// goal at 350. Taking a difference cancels the camera's current position.
	m_centerOffset = m_camera->ScreenToWorld(Vec3(screen * 0.5f)) - m_camera->ScreenToWorld(Vec3(usable));
	m_centerOffset.z = 0;
	if (LockedToHorizontal)
		m_centerOffset.y = 0;
}

void CameraManager::SetFollowTarget(Ref<DrawnObject> target, bool useGlide) {
	if (isLocked)
		return;
	if (!target) {
		Globals::ReportError("Requesting the camera to follow a null object in CameraManager.SetFollowTarget().");
		return;
	}
	m_target = target;
	m_centerOffset = {};
	State = useGlide ? CameraStateID::GlideToFollowTarget : CameraStateID::Follow;
}

void CameraManager::ClearFollowTarget() {
	m_target = nullptr;
	m_centerOffset = {};
	// Only following ends here. A pending JumpToObject finds no target in the next frame and falls
	// back to Idle by itself.
	if (State == CameraStateID::GlideToFollowTarget || State == CameraStateID::Follow)
		State = CameraStateID::Idle;
}

// ---- Zoom and bounds ----

void CameraManager::StayInBounds() {
	if (DEBUG::CameraBoundsUnlocked || bounds.IsEmpty() || bounds.Contains(Position2D()))
		return;
	Vec2 place = Position2D();
	Vec2 inside(std::clamp(place.x, bounds.min.x, bounds.max.x), std::clamp(place.y, bounds.min.y, bounds.max.y));
	// Covers a third of the way back at each call, not scaled by time: 3 units outside become
	// 2.01, then about 1.35.
	place += (inside - place) * k_outOfBoundsSpringFactor;
	Object()->SetPosition({place.x, LockedToHorizontal ? HorizontalLockYPos() : place.y, CAMERA_DEPTH});
	// Relies on the order of CameraStateID: from GlideToFollowTarget on, the camera heads for a
	// goal that would pull against the bounds. Drags come before it and go on.
	if (State >= CameraStateID::GlideToFollowTarget) {
		State = CameraStateID::Idle;
		m_centerOffset = {};
	}
}

// ---- Saving ----

SaveData_Camera CameraManager::GetSaveDataObject() const {
	SaveData_Camera data;
	data.m_position = Position();
	data.m_orthographicSize = Zoom();
	return data;
}

void CameraManager::InitFromSaveData(const SaveData_Camera &data) {
	Object()->SetPosition(data.m_position);
	// A stored size below 1, such as 0, would leave next to nothing in view.
	SetZoom(std::max(data.m_orthographicSize, 1.0f));
}

void CameraManager::Describe(engine::Description<CameraManager> &d) {
	d.Field("m_shakeHandler", &CameraManager::m_shakeHandler);
}
REGISTER_COMPONENT(CameraManager)
