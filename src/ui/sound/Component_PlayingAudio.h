#pragma once

#include "engine/core/Component.h"
#include "engine/core/Vector.h"
#include "foundation/values/Timer.h"

namespace engine {
class AudioClip;
class AudioSource;
} // namespace engine

// Whether a sound has begun, plays, rests, fades or is over.
enum class AudioStateID { NotStarted, PlayingNormally, Paused, FadingIn, FadingOut, Finished };

// One sound on its way: an effect that ends by itself, a loop, or the music, which can also fade and rest.
class Component_PlayingAudio : public engine::Component {
public:
	using Clip = engine::Ref<engine::AudioClip>;
	using Source = engine::Ref<engine::SceneObject>;
	using Player = engine::Ref<Component_PlayingAudio>;

	static constexpr int k_MUSIC = -2;
	static constexpr int k_NONE = -1;
	// The volume at which a sound plays when nothing lowers it.
	static inline float k_MASTER_BASELINE_VOLUME = 0;

	Player Init(Clip clip, Source sourceObject, float percentOfBaselineVolume);
	Player Init(Clip clip, engine::Vec3 location, float percentOfBaselineVolume);
	Player InitLoop(Clip clip, Source sourceObject, engine::Vec3 location, int clipLoopID, bool autoKillIfParentDies);
	engine::Ref<engine::AudioSource> InitMusic(Clip clip, float volume, float delay, bool fadeIn, float fadeInTime);
	void SharedInit(Clip clip, float percentOfBaselineVolume);
	void SharedInit(Clip clip, bool loop, int clipLoopID, bool autoKillIfParentDies, float percentOfBaselineVolume);

	void SetCurrentVolume(float newVolume, bool makeThisNewBaselineVolume);
	void SetBaseVolume(float newVolume);
	void ResetVolume();
	void Pause(bool fadeOut);
	void UnPause(bool fadeIn);
	void FadeIn(float fadeSeconds, bool forceToNoVolumeFirst);
	void FadeOut(float fadeSeconds, float percentOfBaselineVolumeToFadeTo = 0, bool pauseAfterFade = false);
	void FadeToSoft(float fadeSeconds);
	void SetFadeTimer(float fadeSeconds);
	void FadeComplete();
	void KillAudioManually();
	void Invokable_AudioDone();
	bool IsLooped() const { return m_clipLoopID != k_NONE; }

	static void Describe(engine::Description<Component_PlayingAudio> &d);

	engine::Ref<engine::AudioSource> m_source;
	AudioStateID AudioState = AudioStateID::NotStarted;
	int m_clipLoopID = k_NONE;
	Source m_attachedTo;
	bool m_autoKillIfParentDies = false;
	bool m_isMusic = false;

private:
	void EndFade();
	void Awake() override;
	void Update() override;
	void OnDestroy() override;
	void StepFade();
	// Has the AudioManager forget this sound.
	void Forget();

	// How long a sound that ends by itself still plays.
	float m_secondsLeft = 0;
	Timer m_fadeTimer;
	float m_baselineVolume = 0;
	float m_fadeFromVolume = 0;
	float m_fadeToVolume = 0;
	bool m_fadeToPause = false;
};
