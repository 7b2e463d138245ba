#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

class DrawnObject;

// Carries its object in from the left of the screen and over the board, until it is caught or far out at sea.
class Component_WindCarried : public engine::Component {
public:
	static constexpr engine::Vec2 k_WindDirection{1, 0};
	// So far past the board its object is gone, as a share of the board's width.
	static constexpr float k_killWhenThisFarPastBoardRatio = 0.35f;

	void Init(float speed) { m_speed = speed; }

	static void Describe(engine::Description<Component_WindCarried> &d);

private:
	void Awake() override;
	void Update() override;

	engine::Ref<DrawnObject> m_drawnObject;
	float m_speed = 0;
};
