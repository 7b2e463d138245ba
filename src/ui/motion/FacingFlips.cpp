/*
 * Turns objects about the y axis between 0 degrees (left) and 180 (right). Two components share
 * the same steps: in LateUpdate they take a horizontal difference, FacingFor picks the facing from
 * its sign, and Turn advances a turn under way by one frame. The rotation found in Start counts as
 * facing left, and m_facing carries the state from frame to frame.
 */
#include "ui/motion/FacingFlips.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"

using engine::Quat;
using engine::Ref;
using engine::SceneObject;
using engine::Vec3;

namespace {

FacingDirectionID FacingFor(FacingDirectionID now, float dx) {
	if (dx > 0 && now != FacingDirectionID::Right)
		return FacingDirectionID::FlippingRight;
	if (dx < 0 && now != FacingDirectionID::Left)
		return FacingDirectionID::FlippingLeft;
	return now;
}

// One frame of a turn; answers the new facing.
FacingDirectionID Turn(SceneObject &object, FacingDirectionID facing, const Quat &unflipped, float degreesPerSecond) {
	Vec3 rest = unflipped.ToDegrees();
	float angle = object.LocalRotation().ToDegrees().y;
	// At 900 degrees a second a half turn takes 0.2 s. A 0.02 s frame gives 18 degrees: from 170
	// the sum is 188, past 180, so the angle is set to exactly 180 and the turn ends as Right.
	float step = degreesPerSecond * engine::Clock::Delta();
	switch (facing) {
	case FacingDirectionID::FlippingRight:
		if (angle + step < 180)
			break;
		object.SetRotation(Quat::FromDegrees({rest.x, 180, rest.z}));
		return FacingDirectionID::Right;
	case FacingDirectionID::FlippingLeft:
		step = -step;
		if (angle + step > 0)
			break;
		object.SetRotation(Quat::FromDegrees({rest.x, 0, rest.z}));
		return FacingDirectionID::Left;
	default:
		// Both callers test InTheMiddleOfAFlip first, so a resting facing doesn't get here.
		Globals::ReportError(
			"We are in Component_RotatesWithMovement::ContinueFlip() and the current flipping direction "
			"isn't Right or Left!. One of those is expected.");
		return facing;
	}
	object.SetLocalRotation(object.LocalRotation() * Quat::FromDegrees({rest.x, step, rest.z}));
	return facing;
}

} // namespace

// ---- Component_RotatesWithMovement ----

void Component_RotatesWithMovement::Start() {
	m_drawnObject = Get<DrawnObject>();
	m_previousPosition = Object()->Position();
	m_unflippedRotation = Object()->LocalRotation();
}

void Component_RotatesWithMovement::LateUpdate() {
	VerifyFlipTarget();
	// Putting the object at rest has taken its turn back, and it would fly backwards.
	if (m_facing == FacingDirectionID::Right && Object()->LocalRotation() == m_unflippedRotation)
		Object()->SetLocalRotation(m_unflippedRotation * Quat::FromDegrees({0, 180, 0}));
	if (Enabled)
		FlipIfNeeded();
	// Coming after FlipIfNeeded, this gives a new turn its first step in the same frame.
	if (InTheMiddleOfAFlip())
		m_facing = Turn(*Object(), m_facing, m_unflippedRotation, k_degreesPerSecond);
	// Recorded even while Enabled is off, so movement made meanwhile doesn't count as one big step
	// later.
	m_previousPosition = m_drawnObject->m_root->Position();
}

void Component_RotatesWithMovement::VerifyFlipTarget() {
	if (!FlipTarget)
		FlipTarget = nullptr;
}

void Component_RotatesWithMovement::FlipIfNeeded() {
	if (!m_drawnObject->ShouldCheckForSpriteFlip())
		return;
	// A target decides by the side it is on, even if the object stands still or moves away from
	// it.
	float dx = FlipTarget ? FlipTarget->Position2D().x - m_drawnObject->Position2D().x
						  : m_drawnObject->m_root->Position().x - m_previousPosition.x;
	m_facing = FacingFor(m_facing, dx);
}

void Component_RotatesWithMovement::Describe(engine::Description<Component_RotatesWithMovement> &d) {
	d.Field("Enabled", &Component_RotatesWithMovement::Enabled);
}
REGISTER_COMPONENT(Component_RotatesWithMovement)

// ---- HwRotator ----

void HwRotator::Start() {
	m_previousPosition = Object()->Position();
	m_unflippedRotation = Object()->LocalRotation();
}

void HwRotator::LateUpdate() {
	Vec3 place = Object()->Position();
	if (Enabled)
		m_facing = FacingFor(m_facing, place.x - m_previousPosition.x);
	if (InTheMiddleOfAFlip())
		m_facing = Turn(*Object(), m_facing, m_unflippedRotation, k_degreesPerSecond);
	m_previousPosition = place;
}

void HwRotator::Describe(engine::Description<HwRotator> &d) {
	d.Field("Enabled", &HwRotator::Enabled);
}
REGISTER_COMPONENT(HwRotator)
