#pragma once

#include "engine/core/Component.h"
#include "engine/core/Description.h"
#include "engine/motion/Animation.h"

#include <memory>
#include <string>
#include <vector>

namespace engine {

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
	// By the clip's name; an unknown one is reported.
	void Play(const std::string &clip);
	// Moves on without calling events, so that look-alikes don't move in step.
	void Advance(float seconds);

	// Empty while it is inactive.
	std::string CurrentClip() const;
	// Whether the clip still moves; a looping one always does.
	bool IsPlaying() const;

	Ref<Animation> CurrentAnimation() const { return m_animation; }
	void SetAnimation(Ref<Animation> animation);

	float speed = 1;
	// Goes on while the game's time stands still.
	bool realTime = false;

	static void Describe(Description<Animator> &d);

private:
	struct BoundClip;

	void OnEnable() override;
	void OnDisable() override;
	void Update() override;

	void Begin(size_t clip);
	void Move(float seconds, bool withEvents);
	// False when an event has started another clip.
	bool CallEvents(float until, bool withEvents);
	void Show();

	Ref<Animation> m_animation;
	// By clip, each once it has played.
	std::vector<std::shared_ptr<BoundClip>> m_bound;
	std::shared_ptr<BoundClip> m_current;
	float m_time = 0;
	size_t m_nextEvent = 0;
	// Asked for before it was active.
	float m_lead = 0;
};

} // namespace engine
