#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"

#include <string>

class DrawnObject;
namespace engine {
class Animator;
}

// The base of the components that show what a creature is doing. They only watch: the creature's rules know nothing of
// them, and they take nothing from the game's random numbers.
class CreatureMotion : public engine::Component {
public:
	static void Describe(engine::Description<CreatureMotion> &d);

protected:
	// A random number between the two, from a generator that serves looks alone.
	static float Whim(float least, float most);

	// Finds the creature. False for an icon, which has nothing to do.
	bool Attach();
	// Whether the creature hangs from the player's finger. One that was only tapped is selected too.
	bool IsHeld() const;
	// Call it once in a frame. It stays true for a moment, so that a single frame of rest doesn't show.
	bool WatchTravel();
	// Shows a clip for as long as it is asked for, unless one that was played once is still running.
	void Keep(const std::string &clip);
	void PlayOnce(const std::string &clip);
	void CutShort() { m_isPlayingOnce = false; }

	engine::Ref<DrawnObject> m_creature;
	engine::Ref<engine::Animator> m_acts;

private:
	bool m_isPlayingOnce = false;
	engine::Vec2 m_lastPlace;
	float m_travelSecondsLeft = 0;
};
