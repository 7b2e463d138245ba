#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

// Tells how far its object has moved since the last frame. The camera adds that of its own one to itself.
class Component_ShakeWatcher : public engine::Component {
public:
	static void Describe(engine::Description<Component_ShakeWatcher> &d);

	engine::Vec2 ShakeAmountThisFrame;

private:
	void Start() override;
	void Update() override;
	void RecordPosition();

	engine::Vec2 m_lastFramePosition;
};
