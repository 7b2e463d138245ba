#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <vector>

namespace engine {
class Button;
}

class Component_MonsterHome;
class Monster;

// Two buttons over a home, for players who decide themselves when their dragons sleep: one wakes this home's sleepers
// for nothing, the other sends every dragon to bed. It exists only where a test of the makers has switched it on.
class Component_DragonSleepControl : public engine::Component {
public:
	static constexpr engine::Vec3 SCALE{1 / 240.0f, 1 / 240.0f, 1};

	void AttachTo(engine::Ref<Component_MonsterHome> home);
	void OnWake();
	void OnForceSleeping();
	// All dragons that are not asleep. Those that only relax in a home are among them.
	static std::vector<engine::Ref<Monster>> GetNonSleepers();

	static void Describe(engine::Description<Component_DragonSleepControl> &d);

	// Where the buttons stand, seen from the home, in units of the world.
	engine::Vec3 PositionOffset{0, 0.6f, -1};

private:
	void LateUpdate() override;

	engine::Ref<engine::Button> ButtonWake;
	engine::Ref<engine::Button> ButtonForceSleeping;
	engine::Ref<Component_MonsterHome> _target;
};
