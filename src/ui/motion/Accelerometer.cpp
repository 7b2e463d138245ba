/*
 * Measures the tilt of the device against a rest point and shifts layers of scenery by it. Update
 * reads the device, takes a new rest point once for each stop of the camera, and averages the tilt
 * from there. The layers read that average in LateUpdate, when it is up to date.
 */
#include "ui/motion/Accelerometer.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/graphics/Camera.h"
#include "engine/input/Input.h"

#include <algorithm>
#include <utility>

using engine::Vec2;
using engine::Vec3;

void Accelerometer::Awake() {
	Current = RestPoint = CameraRestPoint = engine::Input::Acceleration();
}

void Accelerometer::Update() {
	engine::Ref<engine::Camera> camera = engine::Camera::Main();
	if (!camera)
		return;
	Current = engine::Input::Acceleration();
	RestDelta = Current - RestPoint;
	WatchCamera(camera->Object()->Position().XY());
	// The flag allows one new rest point for each stop. The history starts over with it, so that
	// tilts from the old point stay out of the mean.
	if (!m_cameraRestPointUpdatedYetOnStop && CameraConsideredStill()) {
		CameraRestPoint = Current;
		m_cameraRestPointUpdatedYetOnStop = true;
		m_historyCount = 0;
	}
	CameraRestDelta = Current - CameraRestPoint;
	Smooth();
}

void Accelerometer::WatchCamera(Vec2 position) {
	// The comparison is exact: the slightest shift counts as movement.
	if (std::exchange(m_cameraPosition_current, position) == position) {
		m_framesSinceCameraMovement++;
		m_cameraStoppedTimer.Update(engine::Clock::Delta());
		return;
	}
	m_framesSinceCameraMovement = 0;
	m_cameraStoppedTimer.Reset();
	m_cameraRestPointUpdatedYetOnStop = false;
}

void Accelerometer::Smooth() {
	// The twelfth value since a stop goes into slot 1, over the second; the mean is then of ten.
	m_cameraRestDeltaHistory[m_historyCount++ % K_CAMERA_REST_DELTA_SMOOTH_COUNT] = CameraRestDelta;
	size_t count = std::min(m_historyCount, K_CAMERA_REST_DELTA_SMOOTH_COUNT);
	Vec3 sum;
	for (size_t i = 0; i < count; i++)
		sum += m_cameraRestDeltaHistory[i];
	CameraRestDeltaSmoothed = sum * (1 / float(count));
}

// A template has nothing to set in it.
void Accelerometer::Describe(engine::Description<Accelerometer> &d) {}
REGISTER_COMPONENT(Accelerometer)

void AccelerometerParallaxLayer::Start() {
	m_startingLocalPosition = Object()->LocalPosition();
}

void AccelerometerParallaxLayer::LateUpdate() {
	if (!Accelerometer::Exists())
		return;
	const Accelerometer &device = *Accelerometer::Instance();
	// From 10 units away the layer goes to 7, then 4.9, frame by frame.
	Vec2 shift = (Object()->LocalPosition() - m_startingLocalPosition).XY() * (1 - K_COLLAPSE_RATE);
	if (device.CameraConsideredStill()) {
		Vec3 tilt = device.CameraRestDeltaSmoothed;
		// At a sensitivity of 20, a tilt of 0.5 shifts the layer by 10, and one of 1.5 by 20.
		shift = Vec2{std::clamp(tilt.x, -1.0f, 1.0f), std::clamp(tilt.y, -1.0f, 1.0f)} * m_acclerometerSensitivity;
	}
	Object()->SetLocalPosition(m_startingLocalPosition + Vec3{shift.x, shift.y, 0});
}

void AccelerometerParallaxLayer::Describe(engine::Description<AccelerometerParallaxLayer> &d) {
	d.Field("m_acclerometerSensitivity", &AccelerometerParallaxLayer::m_acclerometerSensitivity);
}
REGISTER_COMPONENT(AccelerometerParallaxLayer)
