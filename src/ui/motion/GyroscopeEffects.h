#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <vector>

namespace engine {
class SlidingTexture;
}

// The base of the effects that follow the turning of the device. Without a gyroscope they switch themselves off.
class GyroscopeEffect : public engine::Component {
public:
	static void EnableGyroscope();
	static void DisableGyroscope();
	// How fast the device turns, in radians a second.
	static float GyroPitchRate();
	static float GyroRollRate();

	static void Describe(engine::Description<GyroscopeEffect> &d);

protected:
	void UseGyroscopeOrRest();
	// How far the device's turn of this frame moves the effect.
	engine::Vec2 Movement() const;

private:
	float m_xMovementPerDegreeRotation = 1;
	float m_yMovementPerDegreeRotation = 1;
};

// Slides the reflections on the frames of the dragon book.
class GyroReflectionOffsetController : public GyroscopeEffect {
public:
	void InitTextures(const std::vector<engine::Ref<engine::SceneObject>> &frameObjects);

	static void Describe(engine::Description<GyroReflectionOffsetController> &d);

private:
	void Start() override { UseGyroscopeOrRest(); }
	void Update() override;

	std::vector<engine::Ref<engine::SlidingTexture>> gyroTextures;
};

// Moves its object, which starts at its parent's middle whenever it is shown, and may turn it too.
class GyroscopeEffect_TransformMovement : public GyroscopeEffect {
public:
	static void Describe(engine::Description<GyroscopeEffect_TransformMovement> &d);

private:
	void Awake() override { UseGyroscopeOrRest(); }
	void OnEnable() override;
	void OnDisable() override { DisableGyroscope(); }
	void Update() override;

	bool m_rotateAroundZWithYaw = false;
};
