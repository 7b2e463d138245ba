#pragma once

#include "engine/core/Action.h"
#include "engine/core/Callback.h"
#include "engine/widgets/TouchListener.h"
#include "engine/widgets/Widget.h"

namespace engine {

class UISprite;

// A value from 0 to 1, seen as the filled part of a bar. One with a thumb can be moved by the player; without a thumb
// it is a progress bar.
class Slider : public Component, public TouchListener {
public:
	Event<float> Changed;

	float Value() const { return m_value; }
	void SetValue(float value);
	// How many places the value can take, such as 11 for tenths; 0 is any.
	int Steps() const { return m_steps; }
	void SetSteps(int steps) { m_steps = steps; }
	Ref<UISprite> FillSprite() const { return m_fill; }

	static void Describe(Description<Slider> &d);

protected:
	void Awake() override;
	void LateUpdate() override;
	void OnPress(bool pressed) override;
	bool WantsDrag(Vec2 way) const override;
	void OnDrag(Vec2 delta) override;

private:
	void Show();
	void FollowFinger();
	bool IsVertical() const;
	Rect ThumbWay(const Widget &bar) const;

	std::vector<Action> m_onChange;
	Ref<UISprite> m_fill;
	Ref<Widget> m_thumb;
	float m_value = 1;
	int m_steps = 0;
	uint32_t m_shownSize = 0;
};

} // namespace engine
