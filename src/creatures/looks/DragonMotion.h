#pragma once

#include "creatures/looks/CreatureMotion.h"

class Monster;
namespace engine {
class Sprite;
}

// Picks a dragon's clips: one for what it is doing, and one for the wings that keep it in the air. All breeds share
// them; a breed has its manner of hovering, its tempo, and a trick for idle moments.
class DragonMotion final : public CreatureMotion {
public:
	void Start() override;
	void Update() override;
	// Sets the wings going. They go on without this component, as for a dragon that is only a picture.
	void Hover();

	static void Describe(engine::Description<DragonMotion> &d);

private:
	enum class Doing { Resting, Flying, Rushing, Harvesting, Building, Carrying, Aiming, Held, Tired };

	Doing Watch();
	void Hatch();
	void Show(Doing doing);

	int m_level = 1;
	std::string m_manner;
	std::string m_trick;
	float m_tempo = 1;
	engine::Ref<engine::Sprite> m_shell;
	engine::Ref<engine::Animator> m_wings;

	// The dragon whose clips these are. An icon, which only hovers, has none.
	engine::Ref<Monster> m_dragon;
	float m_beatsASecond = 1;
	Doing m_doing = Doing::Resting;
	float m_secondsToTrick = 0;
};
