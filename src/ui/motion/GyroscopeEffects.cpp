/*
 * Turns the device's rotation rates into movement. The base class scales the degrees turned in
 * this frame into a 2D step; one effect subtracts it from texture offsets, the other adds it to
 * its object's local position. Both add up steps and nothing pulls them back. The gyroscope switch
 * is a single flag that all effects share.
 */
#include "ui/motion/GyroscopeEffects.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/input/Gyroscope.h"
#include "engine/widgets/SlidingTexture.h"

using engine::Ref;
using engine::Vec2;
namespace Gyroscope = engine::Gyroscope;

namespace {

// The share of a reflection that one unit of movement slides it by.
constexpr float k_textureOffsetPerMovement = 0.02f;

// Rate times frame time: 1 radian a second over 0.02 s is about 1.15 degrees.
float DegreesInThisFrame(float radiansPerSecond) {
	return radiansPerSecond * engine::Clock::Delta() * engine::RADIANS_TO_DEGREES;
}

} // namespace

void GyroscopeEffect::EnableGyroscope() {
	Gyroscope::Enabled = true;
}

void GyroscopeEffect::DisableGyroscope() {
	Gyroscope::Enabled = false;
}

float GyroscopeEffect::GyroPitchRate() {
	return Gyroscope::RotationRate().x;
}

float GyroscopeEffect::GyroRollRate() {
	return -Gyroscope::RotationRate().y;
}

void GyroscopeEffect::UseGyroscopeOrRest() {
	// Disabling the component when there is no gyroscope spares it a pointless Update in each
	// frame.
	if (engine::Input::HasGyroscope())
		EnableGyroscope();
	else
		SetEnabled(false);
}

Vec2 GyroscopeEffect::Movement() const {
	// Roll moves along x and pitch along y; the rates are scaled by frame time, so the sum doesn't
	// depend on the frame rate.
	return {DegreesInThisFrame(GyroRollRate()) * m_xMovementPerDegreeRotation,
			DegreesInThisFrame(GyroPitchRate()) * m_yMovementPerDegreeRotation};
}

void GyroscopeEffect::Describe(engine::Description<GyroscopeEffect> &d) {
	d.Field("m_xMovementPerDegreeRotation", &GyroscopeEffect::m_xMovementPerDegreeRotation);
	d.Field("m_yMovementPerDegreeRotation", &GyroscopeEffect::m_yMovementPerDegreeRotation);
}
REGISTER_COMPONENT(GyroscopeEffect)

// ---- Reflections ----

void GyroReflectionOffsetController::InitTextures(const std::vector<Ref<engine::SceneObject>> &frameObjects) {
	// Emptied first, so a repeated call replaces the list. An object without the component may
	// leave a null entry, which Update skips.
	gyroTextures.clear();
	for (const Ref<engine::SceneObject> &object : frameObjects)
		gyroTextures.push_back(object->Get<engine::SlidingTexture>());
}

void GyroReflectionOffsetController::Update() {
	if (!Gyroscope::Enabled)
		return;
	// A movement of 1.15 slides the offset by 1.15 * 0.02 = 0.023, against the movement's sign.
	for (const Ref<engine::SlidingTexture> &texture : gyroTextures)
		if (texture && texture->IsActiveAndEnabled() && texture->HasPicture())
			texture->SetTextureOffset(texture->TextureOffset() - Movement() * k_textureOffsetPerMovement);
}

void GyroReflectionOffsetController::Describe(engine::Description<GyroReflectionOffsetController> &d) {
	d.Base<GyroscopeEffect>();
}
REGISTER_COMPONENT(GyroReflectionOffsetController)

// ---- Objects ----

void GyroscopeEffect_TransformMovement::OnEnable() {
	// Movement is only ever added, so without this reset the drift of the last showing would carry
	// over.
	Object()->SetLocalPosition({});
	EnableGyroscope();
}

void GyroscopeEffect_TransformMovement::Update() {
	Vec2 way = Movement();
	Object()->SetLocalPosition(Object()->LocalPosition() + engine::Vec3{way.x, way.y, 0});
	// Multiplying by this frame's small turn adds it to the turns made so far.
	if (m_rotateAroundZWithYaw)
		Object()->SetLocalRotation(Object()->LocalRotation() *
								   engine::Quat::AboutZ(-DegreesInThisFrame(Gyroscope::RotationRate().z)));
}

void GyroscopeEffect_TransformMovement::Describe(engine::Description<GyroscopeEffect_TransformMovement> &d) {
	d.Base<GyroscopeEffect>();
	d.Field("m_rotateAroundZWithYaw", &GyroscopeEffect_TransformMovement::m_rotateAroundZWithYaw);
}
REGISTER_COMPONENT(GyroscopeEffect_TransformMovement)
