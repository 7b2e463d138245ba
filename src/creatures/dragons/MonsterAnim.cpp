/*
 * Starts and stops the tweens that move a dragon's whole body while it builds, harvests or enters
 * a home. Each motion has a pair of functions: the second stops the tween by the name that the
 * first gave it, then eases position, rotation or scale back. The names are the only link between
 * the two, so a pair has to keep using the same one.
 */
#include "creatures/dragons/MonsterAnim.h"

#include "board/object/DrawnObject.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"
#include "ui/motion/FacingFlips.h"
#include "ui/motion/Tween.h"

using engine::Ref;

namespace MonsterAnim {

namespace {

constexpr const char *HARVEST = "Harvest_MonsterAnim";
constexpr const char *SHRINK = "Go Inside Home - Scale";
constexpr float SECONDS_PER_SWING = 0.35f;
constexpr float HARVEST_DEGREES = 45;

} // namespace

void PlayBuild(Ref<DrawnObject> drawnObject) {
	float x = Globals::Random(-0.75f, 0.75f);
	float y = Globals::Random(0.5f, 0.7f);
	if (Ref<Component_RotatesWithMovement> flip = drawnObject->Get<Component_RotatesWithMovement>()) {
		// Stays off until StopBuild turns it on again, so a build that was started must also be
		// stopped.
		flip->Enabled = false;
		x = Globals::Random(-0.5f, 0.5f);
		if (flip->Facing() == FacingDirectionID::Right)
			x = -x;
	}
	drawnObject->m_tweenBuildVFXThrottle = 0;
	// The move is relative and swings there and back, 0.35 seconds each way. The dragon hops
	// between its place and a point 0.5 to 0.7 away in y.
	engine::Tweens::MoveBy(drawnObject->LocalPositionAnimTarget(), {x, y},
						   {.name = k_BuildMonsterAnimName,
							.time = SECONDS_PER_SWING,
							.loop = engine::LoopType::PingPong,
							.onComplete = engine::Callback<>(drawnObject, [drawnObject] {
								drawnObject->TweenBuildOnUpdateCallback(k_BuildMonsterAnimName);
							})});
}

void StopBuild(Ref<DrawnObject> drawnObject) {
	engine::Tweens::Stop(drawnObject->LocalPositionAnimTarget(), k_BuildMonsterAnimName);
	// The tween may be stopped in mid-swing, which leaves the body off its place.
	Tween::EaseBackToOriginalPosition(drawnObject);
	if (Ref<Component_RotatesWithMovement> flip = drawnObject->Get<Component_RotatesWithMovement>())
		flip->Enabled = true;
}

void PlayHarvest(Ref<DrawnObject> drawnObject) {
	Ref<engine::SceneObject> body = drawnObject->Object();
	engine::Vec3 angles = body->LocalRotation().ToDegrees();
	// The turn that follows is relative, so a tilt left over from an earlier harvest would shift
	// the whole rocking. Only z is cleared; the other two angles stay.
	body->SetLocalRotation(engine::Quat::FromDegrees({angles.x, angles.y, 0}));
	Tween::RotateByWithCallback(drawnObject, HARVEST, SECONDS_PER_SWING, HARVEST_DEGREES, engine::LoopType::PingPong,
								engine::EaseType::OutQuad);
}

void StopHarvest(Ref<DrawnObject> drawnObject) {
	engine::Tweens::Stop(drawnObject->Object(), HARVEST);
	Tween::EaseBackToOriginalRotation(drawnObject);
}

void PlayGoInside(Ref<DrawnObject> monster, Ref<Component_MonsterHome> home) {
	// Leaves before the dragon shrinks, since without a home there is no door to enter and nothing
	// to punch.
	if (!home)
		return Globals::ReportError("PlayGoInside(home) was passed a null home.");
	// This tween doesn't loop, so the dragon stays small when it ends. StopGoInside makes it grow
	// again.
	Tween::ScaleTo(monster, SHRINK, k_PlayGoInside_AnimTime, 0, Tween::GetRelativeScaleFactor(monster, 0.5f),
				   engine::LoopType::None);
	Tween::PunchScale(home->Get<DrawnObject>(), "Go Inside Home - Home Punch", 0.1f, true);
}

void StopGoInside(Ref<DrawnObject> monster) {
	engine::Tweens::Stop(monster->Object(), SHRINK);
	Tween::EaseBackToOriginalScale(monster);
}

} // namespace MonsterAnim
