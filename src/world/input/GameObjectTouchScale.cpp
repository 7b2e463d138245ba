/*
 * Each call of IncreaseScale moves the scale one step towards its goal and sets a frame counter to
 * 0. Update counts the frames without such a call, shrinks the object after a few, and disables
 * itself at the original size.
 */
#include "world/input/GameObjectTouchScale.h"

#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"

#include <algorithm>

using engine::Vec3;

namespace {

// It begins to shrink in the fourth frame without growth.
constexpr int FRAMES_BEFORE_SHRINKING = 3;

template <class F>
void ChangeScale(engine::SceneObject &object, Vec3 original, F &&change) {
	Vec3 now = object.LocalScale();
	object.SetLocalScale({change(now.x, original.x), change(now.y, original.y), change(now.z, original.z)});
}

} // namespace

void GameObjectTouchScale::Awake() {
	m_originalScale = Object()->LocalScale();
	SetEnabled(false);
}

void GameObjectTouchScale::IncreaseScale(float maxScaleIncrease) {
	SetEnabled(true);
	m_framesWithNoIncrease = 0;
	float step = scalePerSecond * engine::Clock::Delta();
	ChangeScale(*Object(), m_originalScale, [&](float now, float original) {
		// With a step of 0.1, a scale of 1 pressed towards 1.35 becomes 1.1. At 1.35 and only
		// hovered, the goal is 1.16, and the scale falls to 1.25.
		return std::clamp(original + maxScaleIncrease, now - step, now + step);
	});
}

void GameObjectTouchScale::DecreaseScale() {
	float step = scalePerSecond * engine::Clock::Delta();
	// The limit lets the last step land exactly on the original, which the comparison in Update
	// needs.
	ChangeScale(*Object(), m_originalScale, [&](float now, float original) { return std::max(now - step, original); });
}

void GameObjectTouchScale::Update() {
	if (++m_framesWithNoIncrease <= FRAMES_BEFORE_SHRINKING)
		return;
	DecreaseScale();
	if (Object()->LocalScale() == m_originalScale)
		SetEnabled(false);
}

void GameObjectTouchScale::Describe(engine::Description<GameObjectTouchScale> &d) {
	d.Field("scalePerSecond", &GameObjectTouchScale::scalePerSecond);
	d.Field("maxScaleAddPressed", &GameObjectTouchScale::maxScaleAddPressed);
	d.Field("maxScaleAddHovered", &GameObjectTouchScale::maxScaleAddHovered);
	d.Operation("Pressed", &GameObjectTouchScale::Pressed);
	d.Operation("Hovered", &GameObjectTouchScale::Hovered);
}
REGISTER_COMPONENT(GameObjectTouchScale)
