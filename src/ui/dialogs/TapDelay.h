#pragma once

#include "engine/core/Component.h"
#include "engine/widgets/TouchGate.h"

#include <cstdint>

// Nothing on its object or below it takes a tap in the first half second after it has come: such a tap was meant for
// what stood there before.
class TapDelay : public engine::Component, public engine::TouchGate {
public:
	// The half second begins anew, for what stands there now.
	void Begin();
	// Something has changed where it stands, and takes no tap for so long.
	void Begin(float seconds);
	// It takes taps from now on, as where the player has asked for it.
	void End();
	bool HoldsBack(const engine::SceneObject &touched) const override;

	static void Describe(engine::Description<TapDelay> &d);

private:
	void OnEnable() override;
	void OnDisable() override;
	void Update() override;
	void ShowOnPrice(bool waits) const;

	bool m_waits = false;
	float m_secondsToWait = 0;
	// Known once what has come is seen.
	double m_end = 0;
	double m_latestEnd = 0;
	uint64_t m_lastUnseenFrame = 0;
	uint64_t m_frameOfLeaving = 0;
	// A price in gems takes a whole second, for half of one would let through who taps on every 0.7 s.
	float m_seconds = 0.5f;
	// Whether that time must be free of taps. It ends after three seconds all the same. That is for what comes while
	// somebody taps on in one place.
	bool m_awaitsRest = false;
	// The room around a menu, which closes it. That may be tapped at once.
	engine::Ref<engine::SceneObject> m_beside;
};
