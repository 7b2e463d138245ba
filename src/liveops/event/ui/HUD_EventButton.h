#pragma once

#include "liveops/event/ui/EverySecond.h"

namespace engine {
class Label;
class TextureView;
class UISprite;
} // namespace engine

// The live event's button at the side of either HUD. It counts down to the event's start, and then to its end.
class HUD_EventButton : public EverySecond {
public:
	void UpdateState();
	// Rays and a green plate tell that the event can be played.
	void SetEventActiveEffect(bool isOn);

	static void Describe(engine::Description<HUD_EventButton> &d);

	engine::Ref<engine::SceneObject> button;

private:
	void Awake() override;
	void OnApplicationPause(bool paused) override;
	void Tick() override { UpdateState(); }
	engine::Routine UpdateStateNextFrame();

	engine::Ref<engine::Label> m_label;
	engine::Ref<engine::SceneObject> m_rays;
	engine::Ref<engine::UISprite> m_timerBackground;
	engine::Ref<engine::TextureView> m_icon;
};
