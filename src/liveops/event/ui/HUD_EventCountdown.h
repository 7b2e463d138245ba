#pragma once

#include "liveops/event/ui/EverySecond.h"

namespace engine {
class Label;
class Texture;
class TextureView;
} // namespace engine

// Tells how long the live event goes on, beside the event's own small picture.
class HUD_EventCountdown : public EverySecond {
public:
	// Opens the entry dialog of an event that is played in the camp.
	void OnClick();

	static void Describe(engine::Description<HUD_EventCountdown> &d);

private:
	void Awake() override;
	void OnEnable() override;
	void Tick() override;

	engine::Ref<engine::Label> m_label;
	engine::Ref<engine::TextureView> m_image;
	// Shows while the image has no texture.
	engine::Ref<engine::SceneObject> m_standIn;
	engine::Ref<engine::Texture> m_originalTexture;
};
