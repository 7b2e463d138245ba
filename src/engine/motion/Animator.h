#pragma once

#include "engine/core/Action.h"
#include "engine/core/Component.h"
#include "engine/core/Description.h"
#include "engine/motion/Animation.h"

#include <string>
#include <vector>

namespace engine {

class Renderer;

// Plays an animation's clips on its object and those below. Triggers lead from clip to clip, and events in a clip call
// operations of components.
//
// It begins with the first clip whenever it becomes active.
class Animator : public Component {
public:
	Animator();
	~Animator() override;

	// Starts the clip that answers to the trigger, at once. When none does, nothing happens.
	void SetTrigger(const std::string &trigger);
	// Plays the clip of that name; an unknown one is reported.
	void Play(const std::string &clip);
	// Moves on without calling events, so that look-alikes don't move in step.
	void Advance(float seconds);

	// The name of the clip that plays; empty while the animator is inactive.
	std::string CurrentClip() const;
	// Whether the clip still moves; a looping one always does.
	bool IsPlaying() const;
	bool IsLooping() const { return m_current && m_current->loop; }

	Ref<Animation> CurrentAnimation() const { return m_animation; }
	void SetAnimation(Ref<Animation> animation);

	float speed = 1;
	// Goes on while the game's time stands still.
	bool realTime = false;
	// The seconds in which positions, scales and rotations pass over from one clip into the next.
	float blend = 0;
	// Its clips are poses of one body: their keys count from how the objects stood at first, and what a clip leaves
	// alone goes back there.
	bool poses = false;
	// While no camera sees this, the clips run on and call their events, but move nothing.
	Ref<Renderer> restsWith;

	static void Describe(Description<Animator> &d);

private:
	struct Target;

	void OnEnable() override;
	void OnDisable() override;
	void Update() override;

	void Bind();
	void Begin(const Animation::Clip &clip);
	void Move(float seconds, bool withEvents);
	// False when an event has started another clip.
	bool CallEvents(float until, bool withEvents);
	void Show();

	Ref<Animation> m_animation;
	// One for each channel of the animation.
	std::vector<Target> m_targets;
	const Animation::Clip *m_current = nullptr;
	// The events of all clips, one clip after the other.
	std::vector<Action> m_actions;
	size_t m_firstAction = 0;
	// Counts the clips that were begun.
	unsigned m_run = 0;
	// How far the current clip has taken over, from 0, where the last one left off, to 1.
	float m_blended = 1;
	float m_time = 0;
	size_t m_nextEvent = 0;
	// The seconds of an Advance that came before the animator was active.
	float m_lead = 0;
};

} // namespace engine
