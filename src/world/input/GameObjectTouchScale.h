#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

// Grows its object while it is pressed or the mouse is over it, and shrinks it back.
class GameObjectTouchScale : public engine::Component {
public:
	void Pressed() { IncreaseScale(maxScaleAddPressed); }
	void Hovered() { IncreaseScale(maxScaleAddHovered); }
	void IncreaseScale(float maxScaleIncrease);
	void DecreaseScale();

	static void Describe(engine::Description<GameObjectTouchScale> &d);

	float scalePerSecond = 2;
	float maxScaleAddPressed = 0.35f;
	float maxScaleAddHovered = 0.16f;

private:
	void Awake() override;
	void Update() override;

	engine::Vec3 m_originalScale;
	int m_framesWithNoIncrease = 0;
};
