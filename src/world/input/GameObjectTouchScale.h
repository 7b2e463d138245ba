#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

// Grows its object while somebody calls Pressed or Hovered in every frame, and then shrinks it back.
class GameObjectTouchScale : public engine::Component {
public:
	void Pressed() { IncreaseScale(maxScaleAddPressed); }
	void Hovered() { IncreaseScale(maxScaleAddHovered); }
	// Goes on towards that size, from above too: what was pressed shrinks softly to the size under the mouse.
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
