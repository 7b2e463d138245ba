/*
 * Gathers touches, mouse and keys into one pointer and one zoom for the game. A frame runs in
 * order: UpdateTouches reads the fingers, PreZoom and PostZoom stand on either side of the
 * camera's change of size, or ZoomSkipped takes their place, and FinalUpdate stores the positions
 * as the last ones. Displacements are differences from those, so they have to be asked for before
 * FinalUpdate. While a finger is down, it goes before the mouse.
 */
#include "world/input/InputManager.h"

#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Screen.h"
#include "engine/log/Log.h"
#include "engine/widgets/UITouch.h"
#include "foundation/DEBUG.h"
#include "ui/GuiManager.h"
#include "world/camera/CameraManager.h"

#include <utility>

using engine::MouseButton;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

// One notch of the wheel, in the units of the zoom.
constexpr float WHEEL_NOTCH = 0.1f;

// The point of the board's plane under a point of the screen.
Vec3 OnTheBoard(Vec2 screen) {
	Ref<engine::Camera> camera = CameraManager::Camera();
	// The depth is the camera's distance to the plane at z 0: a camera at -10 gives 10. Without a
	// camera the answer is the origin.
	return camera ? camera->ScreenToWorld(Vec3(screen, -camera->Object()->Position().z)) : Vec3();
}

// What the device reports under these names.
float Axis(InputID input) {
	namespace Input = engine::Input;
	switch (input) {
	case InputID::MainAction:
		return float(Input::MouseHeld(MouseButton::Left));
	case InputID::Spacebar:
		return float(Input::KeyHeld(engine::Key::Space));
	case InputID::MouseX:
		return Input::MouseDelta().x;
	case InputID::MouseY:
		return Input::MouseDelta().y;
	case InputID::MouseScrollWheel:
		return Input::Wheel() * WHEEL_NOTCH;
	}
	return 0;
}

} // namespace

// ---- The frame ----

void InputManager::UpdateTouches() {
	const std::vector<engine::Touch> &touches = engine::Input::Touches();
	m_fingerCount = int(touches.size());
	if (m_fingerCount >= 1)
		m_touch0 = touches[0];
	// The board has ignored a late finger until that has become a drag, which takes hold of what it came down on.
	bool isLate = engine::UITouch::IsLate();
	// The exchange stands first in the condition so that it runs in each frame, whatever the
	// finger count.
	if (std::exchange(m_wasLate, isLate) && !isLate && m_fingerCount == 1)
		m_touch0.position = m_originalClickPoint;
	if (m_fingerCount >= 2) {
		m_touch1 = touches[1];
		m_currentZoomFingerSeparation = engine::Distance(m_touch0.position, m_touch1.position);
	}
	// A third finger ends the pinch, though the distance between the first two is still measured.
	m_zoomTouchThisFrame = m_fingerCount == 2;
	if (m_zoomTouchThisFrame)
		m_zoomTouchCenter = (m_touch0.position + m_touch1.position) * 0.5f;
	// From 200 pixels apart to 230 the change is 30; fingers that close give a negative one.
	if (ZoomTouch_IsZooming())
		m_touchZoomChange = m_currentZoomFingerSeparation - m_prevZoomFingerSeparation;
}

void InputManager::PreZoom() {
	if (m_zoomTouchThisFrame)
		m_zoomFingerCenterWorldPreZoom = OnTheBoard(m_zoomTouchCenter);
}

void InputManager::PostZoom() {
	if (!m_zoomTouchThisFrame)
		return;
	m_zoomFingerCenterWorldPostZoom = OnTheBoard(m_zoomTouchCenter);
	// If the fingers' centre lay over x 4 before the zoom and over 5 after it, the shift is 1. It
	// becomes part of the frame's displacement, so the zoom can be held around the fingers.
	m_panDisplacementFromZooming = m_zoomFingerCenterWorldPostZoom - m_zoomFingerCenterWorldPreZoom;
}

void InputManager::ZoomSkipped() {
	// Otherwise the shift of an earlier zoom would be added again in this frame.
	m_panDisplacementFromZooming = {};
}

void InputManager::FinalUpdate() {
	// What was found under the cursor holds for one frame only, also when the interface has
	// priority and the rest is skipped.
	m_objectUnderCursorSet = m_gameObjectUnderCursorSet = false;
	if (Lumo_HasPriority())
		return;
	m_lastMouseFingerPosition = MouseFingerPosition();
	m_lastMouseFingerPositionWorldSpace = MouseFingerPositionWorldSpace();
	m_zoomTouchLastFrame = m_zoomTouchThisFrame;
	// With fewer fingers there is no new distance, and the stored one stays.
	if (m_fingerCount > 1)
		m_prevZoomFingerSeparation = m_currentZoomFingerSeparation;
	m_lastZoomTouchCenter = m_zoomTouchCenter;
}

// ---- Where the finger is ----

int InputManager::MouseFingerX() {
	// The fraction of a pixel is cut off, here and in all that builds on it.
	return int(m_fingerCount ? m_touch0.position.x : engine::Input::MousePosition().x);
}

int InputManager::MouseFingerY() {
	return int(m_fingerCount ? m_touch0.position.y : engine::Input::MousePosition().y);
}

float InputManager::MouseFingerXPercent() {
	return float(MouseFingerX()) / float(engine::Screen::Width());
}

float InputManager::MouseFingerYPercent() {
	return float(MouseFingerY()) / float(engine::Screen::Height());
}

Vec3 InputManager::MouseFingerPositionWorldSpace() {
	return OnTheBoard(MouseFingerPosition());
}

Vec3 InputManager::MouseFingerFrameDisplacementWorldSpace() {
	// One finger or the mouse is compared with the position that FinalUpdate stored.
	if (!ZoomTouch_IsZooming())
		return MouseFingerPositionWorldSpace() - m_lastMouseFingerPositionWorldSpace;
	// Only the point between the fingers counts: spreading them moves nothing.
	return OnTheBoard(m_zoomTouchCenter) - OnTheBoard(m_lastZoomTouchCenter) + m_panDisplacementFromZooming;
}

float InputManager::ZoomUnits() {
	if (IsZoomDisabled)
		return 0;
	if (!ZoomTouch_IsZooming())
		return Axis(InputID::MouseScrollWheel);
	// The change is taken relative to the mean of both sides, so a gesture counts the same at any
	// resolution. On 1000 by 500 pixels, 75 pixels are a tenth, before the factor.
	float screenSize = float(engine::Screen::Width() + engine::Screen::Height()) * 0.5f;
	return TouchZoomChange() / screenSize * kFingerZoomConversionFactor;
}

float InputManager::ScreenToInches(float screenPixelAmount) {
	return screenPixelAmount / engine::Screen::Dpi();
}

// ---- Keys and presses ----

bool InputManager::MainActionDown() {
	// A finger counts also in the frame in which it lifts.
	return m_fingerCount == 1 || IsDown(KeyInputID::MainAction);
}

bool InputManager::IsDown(KeyInputID key) {
	if (key == KeyInputID::Spacebar)
		return engine::Input::KeyHeld(engine::Key::Space);
	// With a finger on the screen the mouse button isn't asked at all.
	return m_fingerCount ? m_touch0.IsDown() : engine::Input::MouseHeld(MouseButton::Left);
}

bool InputManager::InputJustPressed(KeyInputID key) {
	if (key == KeyInputID::Spacebar)
		return engine::Input::KeyPressed(engine::Key::Space);
	return m_fingerCount ? m_touch0.phase == engine::TouchPhase::Began : engine::Input::MousePressed(MouseButton::Left);
}

bool InputManager::InputJustReleased(KeyInputID key) {
	if (key == KeyInputID::Spacebar)
		return engine::Input::KeyReleased(engine::Key::Space);
	// A lifted finger is still in the list for its last frame, and that is the frame of the
	// release.
	return m_fingerCount ? !m_touch0.IsDown() : engine::Input::MouseReleased(MouseButton::Left);
}

// ---- The interface comes first ----

Ref<engine::SceneObject> InputManager::Lumo_TouchedObject() {
	return MainActionDown() ? engine::UITouch::ObjectUnderTouch() : nullptr;
}

Ref<engine::SceneObject> InputManager::Lumo_MouseHoveredObject() {
	return engine::UITouch::ObjectUnderMouse();
}

bool InputManager::Lumo_HasPriority() {
	// The touch is asked first, and the hovering mouse only if it gives nothing.
	Ref<engine::SceneObject> widget = Lumo_TouchedObject();
	if (!widget)
		widget = Lumo_MouseHoveredObject();
	if (!widget)
		return false;
	// A button wins whatever its layer. Another widget does so only if the interface's camera
	// draws its layer, so things in the world that take touches don't block the board.
	if (engine::UITouch::CarriesButton(*widget))
		return true;
	Ref<engine::Camera> camera = GuiManager::UICamera();
	return camera && InCullingMask(widget->Layer(), int(camera->layers));
}

// ---- For developers ----

void InputManager::Update() {
	if (DEBUG::PrintInput)
		DEBUG_PrintInput();
}

void InputManager::DEBUG_PrintInput() {
	for (InputID input :
		 {InputID::Spacebar, InputID::MouseScrollWheel, InputID::MainAction, InputID::MouseX, InputID::MouseY}) {
		bool isMouseWay = input == InputID::MouseX || input == InputID::MouseY;
		// The mouse moves in nearly every frame, so its two axes need a switch of their own, or
		// they would flood the log.
		if (float value = Axis(input); value != 0 && (!isMouseWay || DEBUG::PrintMouseCoords))
			engine::Log::Info("Input: [" + std::string(engine::EnumName(input)) + " - " + engine::ToText(value) + "]");
	}
}

// A template has nothing to set in it.
void InputManager::Describe(engine::Description<InputManager> &d) {}
REGISTER_COMPONENT(InputManager)
