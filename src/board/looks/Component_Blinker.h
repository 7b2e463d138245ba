#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"

// Makes eyes blink. It sits on the picture of the shut eyes, a sprite in the world or in the interface, and shows that
// picture for a moment now and then.
class Component_Blinker : public engine::Component {
public:
	// Counts one of the frames that pass before the eyes open for the first time.
	void TryFirstUnblink();

	static void Describe(engine::Description<Component_Blinker> &d);

private:
	void Start() override;
	void Update() override;
	void Blink();
	void Unblink();

	// The sprite renderer, or else the sprite widget.
	engine::Ref<engine::Component> m_shutEyes;
	Timer m_blinkDelay;
	Timer m_blinkDuration{0.2f};
	bool m_blinking = false;
	// An icon switches all its sprites on when it has been laid out, so the eyes open only after that.
	int m_updatesToFirstUnblink = 3;
	bool m_firstUnblinkHappened = false;
};
