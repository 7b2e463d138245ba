#pragma once

#include "engine/core/Component.h"

// Keeps an animation of the world before the player's eyes, as large as ever, wherever the camera goes and however it
// zooms. What lies below it is laid out for a screen that is 6 units high.
class InFrontOfCamera : public engine::Component {
public:
	// An animation that is over calls it.
	void Leave();

	static void Describe(engine::Description<InFrontOfCamera> &d);

private:
	void OnEnable() override { LateUpdate(); }
	void LateUpdate() override;
};
