#pragma once

#include "liveops/event/ui/EverySecond.h"

namespace engine {
class Label;
class Slider;
} // namespace engine

// How many goals of an event's level are done. The last one pays the final mission's rewards.
class HUD_EventMissionProgressBar : public EverySecond {
public:
	void OnClick();
	static bool CurrentEventHasRewards();

	static void Describe(engine::Description<HUD_EventMissionProgressBar> &d);

private:
	void OnEnable() override;
	void Tick() override;
	void SetBarShown(bool isShown);

	engine::Ref<engine::Slider> m_progressBar;
	engine::Ref<engine::Label> m_label;
	engine::Ref<engine::SceneObject> m_chestIcon;
	engine::Ref<engine::SceneObject> m_completeIcon;
	// The goals that were done at the last look.
	int _lastProgress = -1;
};
