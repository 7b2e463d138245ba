#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/core/Component.h"
#include "engine/core/Description.h"

#include <cstdint>
#include <vector>

namespace engine {

// Plays sounds at its object's place: one clip of its own, and any number of one-shots over it.
//
// What plays follows the fields at every frame. Time runs on without a sound card, so a sound always ends. Sounds rest
// while their source is inactive, which can't start any either, and go with it.
class AudioSource : public Component {
public:
	~AudioSource() override;

	// Starts the source's own clip from its beginning, after a wait in real seconds.
	void Play(float delay = 0);
	void Play(Ref<AudioClip> clip, float delay = 0);
	// Plays a clip over whatever else sounds here. It repeats when the source loops.
	void PlayOneShot(Ref<AudioClip> clip, float volumeFactor = 1);
	void Pause();
	void UnPause();
	// Ends the clip and all one-shots.
	void Stop();

	// Whether anything sounds or waits for its start; not while paused.
	bool IsPlaying() const;
	// Seconds into the source's own clip.
	float Time() const;

	Ref<AudioClip> clip;
	// 1 is the clip as it was recorded; more is allowed.
	float volume = 1;
	// Speed and height together.
	float pitch = 1;
	bool loop = false;
	bool mute = false;
	bool playAtStart = false;
	// From 0, heard alike everywhere, to 1: fully placed. A placed sound moves to its side, and fades from the near
	// distance on until it is silent at the far one, as seen from the listener.
	float placed = 0;
	float nearDistance = 5;
	float farDistance = 30;

	static void Describe(Description<AudioSource> &d);

private:
	friend struct AudioStep;
	// One sound on its way.
	struct Voice {
		uint32_t id = 0;
		std::shared_ptr<const AudioClip::Samples> samples;
		float volumeFactor = 1;
		// Seconds into the clip at normal pitch; negative while it waits.
		double time = 0;
		bool isOwnClip = false;
		// Whether the sound card doesn't know the voice yet.
		bool isNew = true;
	};

	void Start() override;
	void OnDestroy() override { Stop(); }
	void Begin(Ref<AudioClip> started, float volumeFactor, float delay, bool isOwnClip);

	std::vector<Voice> m_voices;
	bool m_paused = false;
};

// The place from which sounds are heard: belongs on the camera. Without one, all are heard alike.
class AudioListener : public Component {
public:
	static void Describe(Description<AudioListener> &d);

private:
	void OnEnable() override;
	void OnDisable() override;
};

} // namespace engine
