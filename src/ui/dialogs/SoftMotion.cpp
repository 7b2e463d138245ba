/*
 * Gives objects small movements of their own. SoftAppearance notes the scale and opacity of its
 * object when it wakes, and at each later activation lets it grow and fade towards them.
 * SlowTurning adds a little rotation in every frame.
 */
#include "ui/dialogs/SoftMotion.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/motion/Tweens.h"
#include "engine/widgets/Widget.h"

void SoftAppearance::Awake() {
	// Noted once, because a later reading could catch the object in mid-growth and make that its
	// goal.
	m_scale = Object()->LocalScale().XY();
	if (engine::Ref<engine::Widget> widget = Get<engine::Widget>())
		m_alpha = widget->Alpha();
}

void SoftAppearance::OnEnable() {
	engine::Ref<engine::SceneObject> object = Object();
	// Before the first switching off the optional is empty and equals no frame, so the first
	// appearance plays.
	if (m_frameOfLeaving == engine::Clock::FrameCount())
		return;
	// With a scale of 2 and a factor of 0.94 the growth starts at 1.88. Depth is left alone.
	object->SetLocalScale({m_scale.x * m_fromScale, m_scale.y * m_fromScale, object->LocalScale().z});
	engine::Tweens::ScaleTo(object, m_scale, {.time = m_seconds, .ease = engine::EaseType::OutBack});
	if (engine::Ref<engine::Widget> widget = Get<engine::Widget>(); widget && m_fades) {
		widget->SetAlpha(0);
		engine::Tweens::Value(object, 0, m_alpha, engine::Callback<float>(widget, &engine::Widget::SetAlpha),
							  {.time = m_seconds});
	}
}

void SoftAppearance::OnDisable() {
	m_frameOfLeaving = engine::Clock::FrameCount();
}

void SoftAppearance::Describe(engine::Description<SoftAppearance> &d) {
	d.Field("seconds", &SoftAppearance::m_seconds);
	d.Field("fromScale", &SoftAppearance::m_fromScale);
	d.Field("fades", &SoftAppearance::m_fades);
}
REGISTER_COMPONENT(SoftAppearance)

void SlowTurning::Update() {
	// Scaled by the frame's duration, so the speed doesn't depend on the frame rate: -14 degrees a
	// second over 0.05 seconds gives -0.7 degrees.
	Object()->SetLocalRotation(engine::Quat::AboutZ(m_degreesPerSecond * engine::Clock::Delta()) *
							   Object()->LocalRotation());
}

void SlowTurning::Describe(engine::Description<SlowTurning> &d) {
	d.Field("degreesPerSecond", &SlowTurning::m_degreesPerSecond);
}
REGISTER_COMPONENT(SlowTurning)
