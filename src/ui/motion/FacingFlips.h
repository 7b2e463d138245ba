#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

class DrawnObject;

// Which way something faces. All pictures are drawn facing left.
enum class FacingDirectionID { Left, FlippingLeft, FlippingRight, Right };

// Turns a board object to face the way it moves, or a target.
class Component_RotatesWithMovement : public engine::Component {
public:
	static constexpr float k_degreesPerSecond = 900;

	bool InTheMiddleOfAFlip() const {
		return m_facing == FacingDirectionID::FlippingLeft || m_facing == FacingDirectionID::FlippingRight;
	}
	FacingDirectionID Facing() const { return m_facing; }

	static void Describe(engine::Description<Component_RotatesWithMovement> &d);

	// While this is off, no new turn begins.
	bool Enabled = true;
	engine::Ref<DrawnObject> FlipTarget;

private:
	void Start() override;
	void LateUpdate() override;
	void VerifyFlipTarget();
	void FlipIfNeeded();

	engine::Ref<DrawnObject> m_drawnObject;
	engine::Vec3 m_previousPosition;
	engine::Quat m_unflippedRotation;
	FacingDirectionID m_facing = FacingDirectionID::Left;
};

// Turns any other scene object to face the way it moves.
class HwRotator : public engine::Component {
public:
	static constexpr float k_degreesPerSecond = 900;

	bool InTheMiddleOfAFlip() const {
		return m_facing == FacingDirectionID::FlippingLeft || m_facing == FacingDirectionID::FlippingRight;
	}

	static void Describe(engine::Description<HwRotator> &d);

	bool Enabled = true;

private:
	void Start() override;
	void LateUpdate() override;

	engine::Vec3 m_previousPosition;
	engine::Quat m_unflippedRotation;
	FacingDirectionID m_facing = FacingDirectionID::Left;
};
