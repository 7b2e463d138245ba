#pragma once

#include "engine/core/Callback.h"
#include "engine/widgets/Widget.h"

#include <string>

class Component_Lumo_DrawnObjectIcon;
namespace engine {
class Sprite;
}

// One prize on the track of a live event.
class Component_Lumo_LiveEvent_RewardDisc : public engine::Component {
public:
	void OnClick() { ClickCallback(this); }
	// The picture comes once the prize's template has loaded.
	void SetRewardIcon(const std::string &prefabName);
	void ShowCompleted() { m_tick->SetActive(true); }
	void ShowUncompleted() { m_tick->SetActive(false); }
	void Highlight() { m_highlight->SetActive(true); }
	void RemoveHighlight() { m_highlight->SetActive(false); }

	static void Describe(engine::Description<Component_Lumo_LiveEvent_RewardDisc> &d);

	// Its place on the track, from 0.
	int tier = 0;
	engine::Callback<engine::Ref<Component_Lumo_LiveEvent_RewardDisc>> ClickCallback;

private:
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_icon;
	engine::Ref<engine::SceneObject> m_tick;
	engine::Ref<engine::SceneObject> m_highlight;
};

// A window on a sprite that repeats upwards. It shows half of the sprite's height at a time.
class WheelFace : public engine::Widget {
public:
	// Where the window begins, in heights of the sprite from its lower edge.
	float Offset() const { return m_offset; }
	void SetOffset(float offset);

	static void Describe(engine::Description<WheelFace> &d);

protected:
	void Draw(engine::WidgetCanvas &canvas) override;

private:
	engine::Ref<engine::Sprite> m_sprite;
	float m_offset = 0;
};

// A prize with a wheel, which says whether the prize comes a second time.
class Component_Lumo_LiveEvent_RewardDisc_Slot : public Component_Lumo_LiveEvent_RewardDisc {
public:
	void SetWheel(float offset);
	// The number 0 stops it on the doubled face, and any other on the plain one. Later slots turn for longer.
	void SpinTheWheel(int targetNumber, engine::Callback<> onComplete, int slotIndex);
	// Shows at once what such a spin ends with.
	void ShowResult(int targetNumber);

	static void Describe(engine::Description<Component_Lumo_LiveEvent_RewardDisc_Slot> &d);

private:
	void Awake() override;
	void SetBlurred(bool isBlurred);

	engine::Ref<engine::SceneObject> m_frameGlow;
	engine::Ref<WheelFace> m_blurred;
	engine::Ref<WheelFace> m_sharp;
};
