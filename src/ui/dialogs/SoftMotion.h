#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <cstdint>
#include <optional>

// Lets its object come softly whenever it is activated: from a little smaller, and from nothing if its widget is to
// fade in as well. Switched off and on again within a frame, it was never gone.
class SoftAppearance : public engine::Component {
public:
	static void Describe(engine::Description<SoftAppearance> &d);

private:
	void Awake() override;
	void OnEnable() override;
	void OnDisable() override;

	float m_seconds = 0.22f;
	float m_fromScale = 0.94f;
	bool m_fades = false;
	// The scale and the opacity that the object comes to.
	engine::Vec2 m_scale{1, 1};
	float m_alpha = 1;
	std::optional<uint64_t> m_frameOfLeaving;
};

// Turns its object slowly, such as the rays behind a gift.
class SlowTurning : public engine::Component {
public:
	static void Describe(engine::Description<SlowTurning> &d);

private:
	void Update() override;

	float m_degreesPerSecond = -14;
};
