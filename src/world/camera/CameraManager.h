#pragma once

#include "engine/core/Callback.h"
#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "foundation/ids/GameStateID.h"
#include "foundation/values/Timer.h"
#include "world/camera/CameraStateID.h"

#include <deque>
#include <string>
#include <unordered_map>

namespace engine {
class Camera;
}

class Component_ShakeWatcher;
class DrawnObject;
struct SaveData_Camera;

// The camera over a board or the map: it pans under a finger and glides on, zooms, follows objects, goes where it is
// sent, and springs back into its bounds.
class CameraManager : public engine::Component {
public:
	static constexpr float k_zoomMultiplier = 10;
	static constexpr float k_zoomNarrowest_InLevel = 1;
	static constexpr float k_zoomWidest_InLevel = 12;
	static constexpr float k_zoomWidest_InPuzzleEvent = 4.72f;
	static constexpr float k_zoomNarrowest_WorldMap = 3;
	static constexpr float k_zoomWidest_WorldMap = 3;
	static constexpr float k_outOfBoundsSpringFactor = 0.33f;
	// The share of the rest that it covers in 1/60 s when it glides.
	static constexpr float k_SwoopDistanceRatioToCoverPer60thSecond = 0.075f;
	static constexpr float k_SwoopDistanceTolerance = 0.01f;
	static constexpr int k_dragDisplacementHistorySize = 4;
	static constexpr int k_dragDisplacement_numRecentFramesToDropForResidualVelocity = 1;
	static constexpr float k_residualVelocityMagnitudeTolerance = 0.0025f;
	static constexpr float k_edgeScrollZone = 0.075f;
	// Its speed while a held thing is at the very edge of the screen, in screen widths a second.
	static constexpr float k_edgeScrollMaxSpeed = 0.55f;
	static constexpr float k_dragScreenThresholdInches = 0.15f;
	// For how many seconds the camera glides on after a drag, by scene.
	static const std::unordered_map<SceneID, float> s_residualDragTimesPerScene;

	// The camera of the scene that is shown.
	static inline engine::Ref<CameraManager> Instance;

	static engine::Ref<engine::Camera> Camera();
	// Draws the effects that lie over the interface.
	static engine::Ref<engine::Camera> UIVFX_Camera();
	static engine::Ref<Component_ShakeWatcher> ShakeHandler();

	engine::Vec3 Position() const;
	engine::Vec2 Position2D() const { return Position().XY(); }
	float X() const { return Position().x; }
	float Y() const { return Position().y; }
	float Z() const { return Position().z; }
	// Half the height of what it sees, in world units.
	float Zoom() const;
	void SetZoom(float zoom);
	// The scale that keeps a thing as large as it was on the screen.
	float ZoomCounteractionScale() const { return Zoom() / StartingZoom; }
	float HorizontalLockYPos() const;
	engine::Vec3 ScreenSizeInWorldCoords() const;
	engine::Vec3 ScreenCenterWorldCoords() const;
	float ScreenWidthHeightFactorInWorldCoords() const;

	void LateUpdate_Custom();
	void CheckForZoom();
	void StayInBounds();
	void DisplaceCamera(engine::Vec3 move);

	void CenterAt(float worldX, float worldY);
	void CenterOn(engine::Ref<DrawnObject> target);
	void SwoopTo(float worldX, float worldY);
	void SwoopTo(float worldX, float worldY, engine::Callback<> onTransitionComplete, float swoopSpeed);
	// Shows the point in the middle of what a menu leaves free of the screen.
	void SwoopTo(float worldX, float worldY, float screenLeftXDeltaPx, float screenRightXDeltaPx,
				 float screenBottomYDeltaPx, float screenTopYDeltaPx);
	void SetCameraCenterOffset(float screenLeftXDeltaPx, float screenRightXDeltaPx, float screenBottomYDeltaPx,
							   float screenTopYDeltaPx);
	void SetFollowTarget(engine::Ref<DrawnObject> target, bool useGlide);
	void ClearFollowTarget();
	bool CameraBeingDragged() const { return State == CameraStateID::Drag; }
	bool CameraInPreDragBuffer() const { return State == CameraStateID::PreDragBuffer; }

	SaveData_Camera GetSaveDataObject() const;
	void InitFromSaveData(const SaveData_Camera &data);

	static void Describe(engine::Description<CameraManager> &d);

	CameraStateID State = CameraStateID::Idle;
	float StartingZoom = 1;
	// The world map moves sideways only.
	bool LockedToHorizontal = false;
	engine::Bounds bounds;
	// No finger drags it and no edge scrolls it.
	bool isLocked = false;
	float zoomMin = k_zoomNarrowest_InLevel;
	float zoomMax = k_zoomWidest_InLevel;
	float residualDragTime = 2;

private:
	void Awake() override;

	void ShowAnyDebugText();
	void Idle();
	void PreDragBuffer();
	void Drag();
	void DragResidual();
	void GlideToFollowTarget();
	void Follow();
	void GlideToPosition();
	// Whether a press begins that may become a drag.
	bool CheckForDrag();
	void ScrollAtEdges();
	void MoveTo(engine::Vec2 place);
	bool GlideTo(engine::Vec2 goal, float speed);

	engine::Ref<Component_ShakeWatcher> m_shakeHandler;
	engine::Ref<engine::Camera> m_camera;
	float _swoopSpeed = k_SwoopDistanceRatioToCoverPer60thSecond;
	engine::Ref<DrawnObject> m_target;
	engine::Vec3 m_focusPoint;
	engine::Vec3 m_centerOffset;
	Timer m_residualDragTime{2.0f};
	std::deque<engine::Vec3> m_dragDisplacementHistory;
	engine::Vec3 m_residualVelocity;
	engine::Vec3 m_residualVelocityAtMouseUp;
	engine::Vec3 m_initialDragTapLocation_Screen;
	engine::Callback<> _onCameraTransitionComplete;
};
