#pragma once

#include "engine/core/Vector.h"
#include "foundation/Singleton.h"
#include "foundation/values/Timer.h"

#include <array>

// Knows how far the device is tilted from the way it was held when the camera last came to rest. All is in g.
class Accelerometer : public Singleton<Accelerometer> {
public:
	bool CameraConsideredStill() const {
		return m_cameraStoppedTimer.Done() &&
			   m_framesSinceCameraMovement >= K_MIN_FRAMES_WITHOUT_CAMERA_MOVEMENT_TO_DECLARE_STOPPED;
	}

	static void Describe(engine::Description<Accelerometer> &d);

	engine::Vec3 Current;
	// How the device was held when this component was created.
	engine::Vec3 RestPoint;
	engine::Vec3 RestDelta;
	engine::Vec3 CameraRestPoint;
	engine::Vec3 CameraRestDelta;
	// The mean of the last frames' CameraRestDelta.
	engine::Vec3 CameraRestDeltaSmoothed;

private:
	static constexpr int K_MIN_FRAMES_WITHOUT_CAMERA_MOVEMENT_TO_DECLARE_STOPPED = 3;
	static constexpr size_t K_CAMERA_REST_DELTA_SMOOTH_COUNT = 10;

	void Awake() override;
	void Update() override;
	void WatchCamera(engine::Vec2 position);
	void Smooth();

	engine::Vec2 m_cameraPosition_current;
	float m_framesSinceCameraMovement = 0;
	Timer m_cameraStoppedTimer{0.5f};
	bool m_cameraRestPointUpdatedYetOnStop = false;
	// The last values, in a ring, and how many have gone into it so far.
	std::array<engine::Vec3, K_CAMERA_REST_DELTA_SMOOTH_COUNT> m_cameraRestDeltaHistory;
	size_t m_historyCount = 0;
};

// A layer of scenery that shifts with the tilt of the device while the camera rests, and glides home while it moves.
class AccelerometerParallaxLayer : public engine::Component {
public:
	static void Describe(engine::Description<AccelerometerParallaxLayer> &d);

private:
	// The share of the way home that it goes in each frame.
	static constexpr float K_COLLAPSE_RATE = 0.3f;

	void Start() override;
	void LateUpdate() override;

	// How far the layer shifts at a tilt of 1 g. It never shifts farther.
	float m_acclerometerSensitivity = 0;
	engine::Vec3 m_startingLocalPosition;
};
