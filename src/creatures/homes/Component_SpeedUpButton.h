#pragma once

#include "engine/core/Component.h"

class Component_ProgressMeter;

// The button on a meter that finishes for gems what the meter shows. Each use of the meter says what that means.
class Component_SpeedUpButton : public engine::Component {
public:
	void Init(engine::Ref<Component_ProgressMeter> progressMeter) { m_progressMeter = progressMeter; }
	void Clicked();

	static void Describe(engine::Description<Component_SpeedUpButton> &d);

	engine::Ref<Component_ProgressMeter> m_progressMeter;

private:
	void Start() override;
};
