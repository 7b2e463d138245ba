#pragma once

#include "engine/core/Component.h"

#include <cstdint>
#include <string>
#include <utility>

class Component_ProgressMeter;
class Component_ProgressMeterRider;

// The plinth in the camp. It shows a chest between high flames when one is ready, and on a bar how long the next takes.
class HwDailyChestView : public engine::Component {
public:
	void UpdateProgressMeter();

	static void Describe(engine::Description<HwDailyChestView> &d);

	engine::Ref<Component_ProgressMeter> meter;
	engine::Ref<Component_ProgressMeterRider> progressMeterRider;

private:
	void Start() override;
	void Update() override;

	engine::Ref<engine::SceneObject> Chest;
	engine::Ref<engine::SceneObject> LeftFlameLarge;
	engine::Ref<engine::SceneObject> RightFlameLarge;
	engine::Ref<engine::SceneObject> LeftFlameSmall;
	engine::Ref<engine::SceneObject> RightFlameSmall;
	// What the label says, and in which language: the whole seconds that are left, or below 0 the number of the chest
	// that is ready.
	std::pair<std::string, int64_t> m_shown;
};
