#pragma once

#include "engine/core/Component.h"
#include "foundation/values/Timer.h"

class DrawnObject;

// The steps of a healer, in their order.
enum class NeighborHealStateID { NotStarted, CountDownBeforeVFX, PlayVFX, CountDownToHeal, Done };

// An object that heals the four squares around it and is gone. It waits until its own square lives, and then for some
// seconds more or for a tap.
class Component_NeighborHealer : public engine::Component {
public:
	static constexpr float k_secondsUntilPulse = 10;
	static constexpr float k_secondsFromPulseToHeal = 0.75f;

	void Init();
	// A square beside it lives again, which wakes its own.
	void NeighborWasHealed();
	void Tapped();
	bool IsSelfHealed() const;

	static void Describe(engine::Description<Component_NeighborHealer> &d);

private:
	void Awake() override;
	void Start() override;
	void Update() override;
	void HealSelf();
	void PlayPulse();
	void HealNeighbors();

	bool m_initialized = false;
	engine::Ref<DrawnObject> m_drawnObject;
	NeighborHealStateID m_state = NeighborHealStateID::NotStarted;
	Timer m_delayTimer{k_secondsUntilPulse};
};
