#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "engine/input/Input.h"
#include "foundation/values/Timer.h"
#include "world/input/InputIDs.h"

#include <optional>

class Cell;
class DrawnObject;

// A component that wants the taps on its own scene object, where no board object and no widget takes them.
class IGameObjectInputListener {
public:
	// A listener overrides those that it cares for.
	virtual void On_GameObject_Tapped() {}
	virtual void On_GameObject_DoubleTapped() {}
	virtual void On_GameObject_Held() {}
	virtual void On_GameObject_Released() {}
	virtual void On_GameObject_Hovered() {}

protected:
	~IGameObjectInputListener() = default;
};

// Everything that the game asks of the player's finger or mouse: where it is, on what, what it has just done, and
// whether two of them pinch. It is renewed once a frame, before the object mover and the camera use it.
class InputManager : public engine::Component {
public:
	static constexpr float kFingerZoomConversionFactor = 2.5f;
	static constexpr float k_screenInchesToInitiateObjectDrag = 0.1f;

	// False where nothing on the board may be moved, as in a friend's camp.
	static inline bool allowDrag = true;
	static inline bool IsZoomDisabled = false;

	// The frame, in this order. Levels and the map differ in the object mover.
	static void LateUpdate_PlayingState();
	static void LateUpdate_WorldMap();
	static void PreZoom();
	static void PostZoom();
	static void ZoomSkipped();
	static void FinalUpdate();
	static void UpdateTouches();
	static void UpdateGameObjectTaps();

	// Where the finger is: in pixels from the lower left, as a share of the screen, and in the world.
	static int MouseFingerX();
	static int MouseFingerY();
	static engine::Vec2 MouseFingerPosition() { return {float(MouseFingerX()), float(MouseFingerY())}; }
	static float MouseFingerXPercent();
	static float MouseFingerYPercent();
	static engine::Vec3 MouseFingerPositionWorldSpace();
	static float MouseFingerX_WorldSpace() { return MouseFingerPositionWorldSpace().x; }
	static float MouseFingerY_WorldSpace() { return MouseFingerPositionWorldSpace().y; }
	static engine::Vec2 Touch0Position() { return m_touch0.position; }
	static engine::Vec2 Touch1Position() { return m_touch1.position; }
	static float LastMouseX() { return m_lastMouseFingerPosition.x; }
	static float LastMouseY() { return m_lastMouseFingerPosition.y; }
	static engine::Vec2 LastMouseFingerPosition() { return m_lastMouseFingerPosition; }
	static engine::Vec3 LastMousePositionWorldSpace() { return m_lastMouseFingerPositionWorldSpace; }
	static engine::Vec2 MouseFingerFrameDisplacement() { return MouseFingerPosition() - m_lastMouseFingerPosition; }
	static engine::Vec3 MouseFingerFrameDisplacementWorldSpace();

	static int FingerCount() { return m_fingerCount; }
	static bool ZoomTouch_IsZooming() { return m_zoomTouchThisFrame && m_zoomTouchLastFrame; }
	static float TouchZoomChange() { return ZoomTouch_IsZooming() ? m_touchZoomChange : 0; }
	static engine::Vec2 ZoomTouchCenter() { return m_zoomTouchCenter; }
	static float ZoomUnits();

	// What lies under the finger, looked up at most once a frame.
	static engine::Ref<DrawnObject> ObjectUnderCursor();
	static engine::Ref<engine::SceneObject> GameObjectUnderCursor();
	static engine::Ref<Cell> CellUnderCursor();

	static bool MainActionDown();
	static bool IsDown(KeyInputID key);
	static bool InputJustPressed(KeyInputID key);
	static bool InputJustReleased(KeyInputID key);
	static bool SpacebarDown() { return IsDown(KeyInputID::Spacebar); }

	// The interface takes touches before the board does.
	static engine::Ref<engine::SceneObject> Lumo_TouchedObject();
	static engine::Ref<engine::SceneObject> Lumo_MouseHoveredObject();
	static bool Lumo_HasPriority();

	static float ScreenToInches(float screenPixelAmount);
	static constexpr bool InCullingMask(int layerToTest, int cullingMask) {
		return unsigned(cullingMask) >> (unsigned(layerToTest) & 31) & 1;
	}

	static void Describe(engine::Description<InputManager> &d);

private:
	void Update() override;
	void DEBUG_PrintInput();

	static inline engine::Ref<DrawnObject> m_objectUnderCursor;
	static inline bool m_objectUnderCursorSet = false;
	static inline engine::Ref<engine::SceneObject> m_gameObjectUnderCursor;
	static inline bool m_gameObjectUnderCursorSet = false;
	static inline engine::Vec2 m_lastMouseFingerPosition;
	static inline engine::Vec3 m_lastMouseFingerPositionWorldSpace;
	static inline int m_fingerCount = 0;
	static inline engine::Touch m_touch0;
	static inline engine::Touch m_touch1;
	static inline float m_touchZoomChange = 0;
	static inline bool m_zoomTouchLastFrame = false;
	static inline bool m_zoomTouchThisFrame = false;
	static inline float m_currentZoomFingerSeparation = 0;
	static inline float m_prevZoomFingerSeparation = 0;
	static inline engine::Vec2 m_zoomTouchCenter;
	static inline engine::Vec2 m_lastZoomTouchCenter;
	static inline engine::Vec3 m_zoomFingerCenterWorldPreZoom;
	static inline engine::Vec3 m_zoomFingerCenterWorldPostZoom;
	static inline engine::Vec3 m_panDisplacementFromZooming;
	static inline engine::Ref<engine::SceneObject> m_activeGameObject;
	static inline engine::Ref<engine::SceneObject> m_previouslyTappedObject_ForDoubleTap;
	static inline Timer m_tapTimer{0.6f};
	static inline engine::Vec2 m_originalClickPoint;
	static inline bool m_mainActionDownLastFrame = false;
	static inline bool m_wasLate = false;
};
