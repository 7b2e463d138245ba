#pragma once

#include "engine/core/Component.h"
#include "engine/core/Description.h"
#include "engine/motion/Animation.h"

#include <memory>
#include <string_view>
#include <vector>

namespace engine {

// Plays the clips of an animation on the objects below it. Triggers lead from clip to clip, and events in a clip call
// operations of components.
class Animator : public Component {
public:
	Animator();
	~Animator() override;

	// Starts the clip that answers to the trigger, at once; none may do so.
	void SetTrigger(const std::string &trigger);
	void Play(const std::string &clip);
	// Moves the clip on without its events, for look-alikes that should not move in step.
	void Advance(float seconds);

	// Empty before the first clip.
	const std::string &CurrentClip() const;
	float ClipTime() const { return m_time; }
	// Whether the clip is still on its way; a looping one always is.
	bool IsPlaying() const;

	Ref<Animation> GetAnimation() const { return m_animation; }
	void SetAnimation(Ref<Animation> animation);

	float speed = 1;
	// Goes on while the game's time stands still.
	bool realTime = false;

	static void Describe(Description<Animator> &d);

private:
	struct BoundClip;

	void Awake() override;
	void Update() override;
	void Begin(const Animation::Clip &clip);
	void Move(float seconds, bool withEvents);
	void Show();

	Ref<Animation> m_animation;
	const Animation::Clip *m_clip = nullptr;
	std::vector<std::unique_ptr<BoundClip>> m_bound;
	BoundClip *m_current = nullptr;
	float m_time = 0;
};

} // namespace engine
