/*
 * Keeps idle things in gentle motion with named tweens. Component_IdleTween holds the settings and
 * starts the movements for both kinds of motion below. The one for board objects watches for rest
 * in Update, lets a delay pass and starts again; the one for other scene objects starts once and
 * remembers that it did. Component_LocalPositionFixer asks the board motion for the area of its
 * bob and holds the object inside it.
 */
#include "ui/motion/Component_BaseAnimTween.h"

#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "ui/motion/Tween.h"

#include <algorithm>

using engine::LoopType;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

// Tweens are stopped by name. With two names, the jitter can be ended while the bob on the same
// target goes on.
constexpr const char *k_baseAnim = "BaseAnimTween";
constexpr const char *k_jitter = "BaseJitter";
constexpr float k_secondsToRestart = 3;

} // namespace

// ---- Component_IdleTween ----

bool Component_IdleTween::SetUp() {
	if (m_setupComplete)
		return false;
	m_setupComplete = true;
	// A looping turn starts over from its beginning. Any easing would make it falter at each seam,
	// so the template's choice is overruled.
	if (m_RotLoop == LoopType::Loop)
		m_RotEase = engine::EaseType::Linear;
	return true;
}

// A movement whose amount is 0 is not started at all. The target's type differs: a DrawnObject for
// the board motion, a plain scene object for the other.
template <class T>
void Component_IdleTween::Play(Ref<T> target, Ref<engine::SceneObject> root) const {
	if (m_TweenPosX != 0 || m_TweenPosY != 0) {
		// Only the root's x scale is read, for both directions: at a scale of 0.5 a bob of 10
		// becomes 5.
		float factor = m_pullOverallMovementScaleFactorFromRoot ? root->LocalScale().x : 1;
		Tween::MoveBy(target, k_baseAnim, m_animTimePos, factor * m_TweenPosX, factor * m_TweenPosY, LoopType::PingPong,
					  m_PosEase);
	}
	if (m_TweenRot != 0)
		Tween::RotateBy(target, k_baseAnim, m_animTimeRot, m_TweenRot, m_RotLoop, m_RotEase);
	if (m_TweenScale != 0)
		Tween::ScaleBy(target, k_baseAnim, m_animTimeScale, m_TweenScale, LoopType::PingPong,
					   engine::EaseType::InOutQuad);
}

void Component_IdleTween::DisableAnim() {
	if (!m_enabled)
		return;
	// Clearing the flag afterwards keeps Update from starting the motion again. EnableAnim only
	// sets the flag back; the next start is left to Update.
	StopAnim();
	m_enabled = false;
}

// From x = 100, a bob of -8 gives 92 to 100 and one of 8 gives 100 to 108. Min and max keep the
// lower edge first for either sign, as the clamp in Component_LocalPositionFixer needs.
UberBounds Component_IdleTween::BoundsOfBob(Vec3 from) const {
	return {from.x + std::min(0.0f, m_TweenPosX), from.x + std::max(0.0f, m_TweenPosX),
			from.y + std::min(0.0f, m_TweenPosY), from.y + std::max(0.0f, m_TweenPosY)};
}

void Component_IdleTween::Describe(engine::Description<Component_IdleTween> &d) {
	d.Field("m_randomAnimDelayMax", &Component_IdleTween::m_randomAnimDelayMax);
	d.Field("m_animTimePos", &Component_IdleTween::m_animTimePos);
	d.Field("m_TweenPosY", &Component_IdleTween::m_TweenPosY);
	d.Field("m_TweenPosX", &Component_IdleTween::m_TweenPosX);
	d.Field("m_PosEase", &Component_IdleTween::m_PosEase);
	d.Field("m_animTimeRot", &Component_IdleTween::m_animTimeRot);
	d.Field("m_TweenRot", &Component_IdleTween::m_TweenRot);
	d.Field("m_RotLoop", &Component_IdleTween::m_RotLoop);
	d.Field("m_RotEase", &Component_IdleTween::m_RotEase);
	d.Field("m_animTimeScale", &Component_IdleTween::m_animTimeScale);
	d.Field("m_TweenScale", &Component_IdleTween::m_TweenScale);
	d.Field("m_pullOverallMovementScaleFactorFromRoot", &Component_IdleTween::m_pullOverallMovementScaleFactorFromRoot);
}
REGISTER_COMPONENT(Component_IdleTween)

// ---- Component_BaseAnimTween ----

void Component_BaseAnimTween::Awake() {
	// Things on the board keep their size, whatever their template says.
	m_TweenScale = 0;
	CacheOwnerAndDoSetupIfNeeded();
}

// Called at the head of the public methods too, so that they work even before Awake has run. The
// work is done once.
void Component_BaseAnimTween::CacheOwnerAndDoSetupIfNeeded() {
	if (!SetUp())
		return;
	if (!m_owner)
		m_owner = Get<DrawnObject>();
	if (!m_owner) {
		Ref<engine::SceneObject> parent = Object()->Parent();
		Globals::ReportError("Tried to add a Component_BaseAnimTween to a non-DrawnObject: " + Name() +
							 (parent ? "[Parent: " + parent->Name() + "]" : ""));
		// Later calls find the setup done and no owner, so they return early and the report comes
		// only once.
		engine::Destroy(this);
		return;
	}
	m_delayTimer = m_randomAnimDelayMax > 0 ? Timer(0, m_randomAnimDelayMax) : Timer(k_secondsToRestart);
}

void Component_BaseAnimTween::StartAnim() {
	CacheOwnerAndDoSetupIfNeeded();
	if (!m_owner)
		return;
	Play(m_owner, m_owner->m_root);
	if (m_jitterAmount != Vec2()) {
		// The timer is made at the first start and kept, so a restart goes on with the time that
		// was left.
		if (!m_jitterTimer)
			m_jitterTimer = Timer(m_jitterDelayRange.x, m_jitterDelayRange.y);
		m_jitterReady = true;
	}
	m_delayTimer.Reset();
}

// Undoes what Play and the jitter started: the bob runs on the position target, the sway on the
// object itself. There is no pulse to stop, since Awake sets m_TweenScale to 0.
void Component_BaseAnimTween::StopAnim() {
	CacheOwnerAndDoSetupIfNeeded();
	if (!m_owner)
		return;
	if (m_TweenPosX != 0 || m_TweenPosY != 0)
		engine::Tweens::Stop(m_owner->m_localPositionAnimTarget, k_baseAnim);
	if (m_TweenRot != 0)
		engine::Tweens::Stop(m_owner->Object(), k_baseAnim);
	StopJitter();
	m_delayTimer.Reset();
}

void Component_BaseAnimTween::StopJitter() {
	m_jitterReady = false;
	if (m_jitterAmount != Vec2())
		engine::Tweens::Stop(m_owner->m_localPositionAnimTarget, k_jitter);
}

// Once the jitter is ready this is false even between two shakes, so Update goes on counting
// towards the next one. Tweens of any name count, so a movement started elsewhere also holds off a
// new start. Needs m_owner.
bool Component_BaseAnimTween::IsAnimationStopped() const {
	return (!m_jitterTimer || !m_jitterReady) && !engine::Tweens::Count(m_owner->Object()) &&
		   !engine::Tweens::Count(m_owner->m_localPositionAnimTarget) && m_owner->AtOriginalLocalTransform();
}

std::optional<UberBounds> Component_BaseAnimTween::GetMovementBounds() {
	CacheOwnerAndDoSetupIfNeeded();
	if (!m_owner) {
		Globals::ReportError("Trying to get MovementBounds() in a BaseAnimTween that has a null DrawnObject.");
		return std::nullopt;
	}
	return BoundsOfBob(m_owner->m_originalPosition);
}

void Component_BaseAnimTween::Update() {
	if (!m_enabled || !m_owner)
		return;
	// Three stages: movement sets the frame count to 0, stillness runs down the delay, and then
	// the fifth still frame in a row starts the motion. Movement during the delay does not reset
	// the delay.
	if (!IsAnimationStopped()) {
		m_numFramesWithNoAnim = 0;
		Update_Jitter();
	} else if (m_delayTimer.Going()) {
		m_delayTimer.Update(engine::Clock::Delta());
	} else if (++m_numFramesWithNoAnim >= k_replayAnimFrameTimeout) {
		StartAnim();
	}
}

void Component_BaseAnimTween::Update_Jitter() {
	if (!m_jitterTimer)
		return;
	m_jitterTimer->Update(engine::Clock::Delta());
	if (m_jitterTimer->Going())
		return;
	Tween::ShakePosition(m_owner->m_localPositionAnimTarget, k_jitter, m_jitterAmount.x, m_jitterAmount.y);
	m_jitterTimer->Reset();
}

void Component_BaseAnimTween::Describe(engine::Description<Component_BaseAnimTween> &d) {
	d.Base<Component_IdleTween>();
	d.Field("m_jitterAmount", &Component_BaseAnimTween::m_jitterAmount);
	d.Field("m_jitterDelayRange", &Component_BaseAnimTween::m_jitterDelayRange);
	d.Field("m_owner", &Component_BaseAnimTween::m_owner);
}
REGISTER_COMPONENT(Component_BaseAnimTween)

// ---- Component_GameObjBaseAnimTween ----

void Component_GameObjBaseAnimTween::SetUpIfNeeded() {
	// Without a random delay the timer stays empty, and the first Update while enabled starts the
	// motion at once.
	if (SetUp() && m_randomAnimDelayMax > 0)
		m_delayTimer = Timer(0, m_randomAnimDelayMax);
}

void Component_GameObjBaseAnimTween::Update() {
	SetUpIfNeeded();
	if (!m_enabled)
		return;
	// After a start the timer runs down once more, to no effect, because m_animationPlaying stays
	// true until StopAnim.
	if (m_delayTimer && m_delayTimer->Going())
		m_delayTimer->Update(engine::Clock::Delta());
	else if (!m_animationPlaying)
		StartAnim();
}

void Component_GameObjBaseAnimTween::StartAnim() {
	SetUpIfNeeded();
	m_animationPlaying = true;
	// The object is its own root here, so its own scale can set the length of the bob.
	Play(Object(), Object());
	if (m_delayTimer)
		m_delayTimer->Reset();
}

void Component_GameObjBaseAnimTween::StopAnim() {
	SetUpIfNeeded();
	m_animationPlaying = false;
	// All the movements were started on this object under one name, so one call is enough.
	engine::Tweens::Stop(Object(), k_baseAnim);
	if (m_delayTimer)
		m_delayTimer->Reset();
}

// Counted from where the object stands at the call; the board motion counts from the original
// position instead.
UberBounds Component_GameObjBaseAnimTween::GetMovementBounds() const {
	return BoundsOfBob(Object()->LocalPosition());
}

void Component_GameObjBaseAnimTween::Describe(engine::Description<Component_GameObjBaseAnimTween> &d) {
	d.Base<Component_IdleTween>();
	d.Operation("EnableAnim", &Component_GameObjBaseAnimTween::EnableAnim);
	d.Operation("DisableAnim", &Component_GameObjBaseAnimTween::DisableAnim);
}
REGISTER_COMPONENT(Component_GameObjBaseAnimTween)

// ---- Component_LocalPositionFixer ----

void Component_LocalPositionFixer::Start() {
	m_owner = Get<DrawnObject>();
	m_baseTween = Get<Component_BaseAnimTween>();
	if (m_owner)
		m_localPositionAnimTarget = m_owner->m_localPositionAnimTarget;
}

void Component_LocalPositionFixer::LateUpdate() {
	// Without a board object and its motion there is nothing to hold, so the component removes
	// itself.
	if (!m_owner || !m_baseTween || !m_localPositionAnimTarget) {
		engine::Destroy(this);
		return;
	}
	// The bounds are asked for on the fifth LateUpdate. If there are none, five more frames pass
	// before the next try; once found, they are kept and not asked for again. The delay reaches 0
	// for good only with bounds in hand, so the code below can rely on them.
	if (m_frameDelay > 0) {
		if (--m_frameDelay > 0)
			return;
		m_allowedTweenMovementBounds = m_baseTween->GetMovementBounds();
		if (!m_allowedTweenMovementBounds) {
			m_frameDelay = 5;
			return;
		}
	}
	const UberBounds &allowed = *m_allowedTweenMovementBounds;
	Vec3 place = m_localPositionAnimTarget->LocalPosition();
	Vec3 kept{std::clamp(place.x, allowed.Left, allowed.Right), std::clamp(place.y, allowed.Bottom, allowed.Top),
			  place.z};
	// With 0 to 8 allowed, an x of 9.5 is set back to 8. A place inside the area is not written,
	// and z is left alone.
	if (kept != place)
		m_localPositionAnimTarget->SetLocalPosition(kept);
}

// A template has nothing to set in it.
void Component_LocalPositionFixer::Describe(engine::Description<Component_LocalPositionFixer> &d) {}
REGISTER_COMPONENT(Component_LocalPositionFixer)
