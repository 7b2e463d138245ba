#pragma once

#include "liveops/event/ui/EverySecond.h"

#include <string>

namespace engine {
class Label;
}

// The button of the live event's offer, with the time that is left to buy it.
class HUD_EventOfferButton : public EverySecond {
public:
	static bool ShouldAppear();
	void SetActiveState(bool isActive);
	void UpdateSprite();
	void UpdateTime();
	void OnClick();

	static void Describe(engine::Description<HUD_EventOfferButton> &d);

private:
	void OnEnable() override;
	void Tick() override;

	engine::Ref<engine::SceneObject> m_button;
	engine::Ref<engine::Label> m_timeLabel;
	std::string _currentSpriteName;
};
