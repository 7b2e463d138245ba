#include "ui/sound/Component_PlayingAudio.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "ui/GuiManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/sound/MusicManager.h"

#include <algorithm>

namespace {

constexpr float SOFT = 0.25f;
constexpr float PAUSE_SECONDS = 1;

} // namespace

void Component_PlayingAudio::Awake() {
	if (m_source)
		k_MASTER_BASELINE_VOLUME = m_source->volume;
}

// ---- Beginnings ----

Component_PlayingAudio::Player Component_PlayingAudio::Init(Clip clip, Source sourceObject, float percentOfBaselineVolume) {
	Object()->SetPosition(sourceObject->Position());
	Object()->SetParent(sourceObject);
	m_attachedTo = sourceObject;
	SharedInit(clip, percentOfBaselineVolume);
	return this;
}

Component_PlayingAudio::Player Component_PlayingAudio::Init(Clip clip, engine::Vec3 location, float percentOfBaselineVolume) {
	Object()->SetPosition({location.x, location.y, 0});
	SharedInit(clip, percentOfBaselineVolume);
	return this;
}

Component_PlayingAudio::Player Component_PlayingAudio::InitLoop(Clip clip, Source sourceObject, engine::Vec3 location,
	int clipLoopID, bool autoKillIfParentDies) {
	if (sourceObject) {
		Object()->SetParent(sourceObject);
		m_attachedTo = sourceObject;
	}
	Object()->SetPosition({location.x, location.y, 0});
	// At a mere place there is nobody whose end could end it.
	SharedInit(clip, true, clipLoopID, autoKillIfParentDies && sourceObject, 1);
	return this;
}

void Component_PlayingAudio::SharedInit(Clip clip, float percentOfBaselineVolume) {
	SharedInit(clip, false, k_NONE, false, percentOfBaselineVolume);
}

void Component_PlayingAudio::SharedInit(Clip clip, bool loop, int clipLoopID, bool autoKillIfParentDies,
	float percentOfBaselineVolume) {
	SetCurrentVolume(k_MASTER_BASELINE_VOLUME * percentOfBaselineVolume, true);
	m_source->loop = loop;
	m_source->PlayOneShot(clip);
	m_secondsLeft = clip->Length();
	m_clipLoopID = clipLoopID;
	m_autoKillIfParentDies = autoKillIfParentDies;
	AudioState = AudioStateID::PlayingNormally;
}

engine::Ref<engine::AudioSource> Component_PlayingAudio::InitMusic(Clip clip, float volume, float delay, bool fadeIn,
	float fadeInTime) {
	m_clipLoopID = k_MUSIC;
	m_autoKillIfParentDies = false;
	m_isMusic = true;
	SetCurrentVolume(volume, true);
	m_source->mute = !MusicManager::IsMusicOn;
	m_source->Play(clip, delay);
	AudioState = AudioStateID::PlayingNormally;
	if (fadeIn)
		FadeIn(fadeInTime, true);
	return m_source;
}

// ---- Volume ----

void Component_PlayingAudio::SetCurrentVolume(float newVolume, bool makeThisNewBaselineVolume) {
	m_source->volume = newVolume;
	if (makeThisNewBaselineVolume)
		SetBaseVolume(newVolume);
}

void Component_PlayingAudio::SetBaseVolume(float newVolume) {
	m_baselineVolume = std::max(newVolume, 0.0f);
}

void Component_PlayingAudio::ResetVolume() {
	m_source->volume = m_baselineVolume;
}

void Component_PlayingAudio::Pause(bool fadeOut) {
	if (!m_source || AudioState == AudioStateID::NotStarted)
		return;
	if (fadeOut) {
		FadeOut(PAUSE_SECONDS, 0, true);
	} else {
		m_source->Pause();
		AudioState = AudioStateID::Paused;
	}
}

void Component_PlayingAudio::UnPause(bool fadeIn) {
	if (!m_source)
		return;
	if (fadeIn)
		FadeIn(PAUSE_SECONDS, false);
	// Also when it was paused at full volume, so that there is nothing to fade; and one that still fades to its pause
	// doesn't pause any more.
	if (AudioState == AudioStateID::Paused || (!fadeIn && AudioState == AudioStateID::FadingOut))
		AudioState = AudioStateID::PlayingNormally;
	m_source->UnPause();
}

void Component_PlayingAudio::FadeOut(float fadeSeconds, float percentOfBaselineVolumeToFadeTo, bool pauseAfterFade) {
	if (AudioState == AudioStateID::NotStarted || AudioState == AudioStateID::Paused ||
		AudioState == AudioStateID::FadingOut || m_source->volume <= 0) {
		FadeComplete();
		return;
	}
	m_fadeToPause = pauseAfterFade;
	AudioState = AudioStateID::FadingOut;
	m_fadeToVolume = m_baselineVolume * percentOfBaselineVolumeToFadeTo;
	SetFadeTimer(fadeSeconds);
}

void Component_PlayingAudio::FadeToSoft(float fadeSeconds) {
	FadeOut(fadeSeconds, SOFT, false);
}

void Component_PlayingAudio::FadeIn(float fadeSeconds, bool forceToNoVolumeFirst) {
	if (AudioState == AudioStateID::FadingIn || AudioState == AudioStateID::NotStarted)
		return;
	if (forceToNoVolumeFirst)
		m_source->volume = 0;
	else if (m_source->volume == m_baselineVolume)
		return;
	if (AudioState == AudioStateID::Paused) {
		m_source->volume = 0;
		m_source->UnPause();
	}
	AudioState = AudioStateID::FadingIn;
	m_fadeToVolume = m_baselineVolume;
	SetFadeTimer(fadeSeconds);
}

void Component_PlayingAudio::SetFadeTimer(float fadeSeconds) {
	m_fadeTimer.Set(fadeSeconds);
	m_fadeFromVolume = m_source->volume;
}

void Component_PlayingAudio::FadeComplete() {
	// One that has not begun stays so: as a sound without an end to wait for it would be taken away.
	if (AudioState != AudioStateID::NotStarted)
		EndFade();
	if (MusicManager::Exists())
		MusicManager::Instance()->Event_FadeOutComplete();
}

void Component_PlayingAudio::EndFade() {
	m_source->volume = m_fadeToVolume;
	if (m_fadeToPause) {
		m_source->Pause();
		AudioState = AudioStateID::Paused;
	} else {
		AudioState = AudioStateID::PlayingNormally;
	}
}

void Component_PlayingAudio::StepFade() {
	m_fadeTimer.Update(engine::Clock::Delta());
	bool done = m_fadeTimer.Done();
	float volume = done ? m_fadeToVolume
						: m_fadeFromVolume + (m_fadeToVolume - m_fadeFromVolume) * m_fadeTimer.PercentElapsed();
	m_source->volume = volume;
	if (AudioState == AudioStateID::FadingOut) {
		if (done || volume <= m_fadeToVolume)
			FadeComplete();
	} else if (done || volume >= m_fadeToVolume) {
		m_source->volume = m_fadeToVolume;
		AudioState = AudioStateID::PlayingNormally;
	}
}

// ---- Ends ----

void Component_PlayingAudio::Update() {
	if (AudioState == AudioStateID::FadingIn || AudioState == AudioStateID::FadingOut)
		StepFade();
	if (m_autoKillIfParentDies && !m_attachedTo) {
		KillAudioManually();
	} else if (!IsLooped() && AudioState != AudioStateID::NotStarted && AudioState != AudioStateID::Finished) {
		m_secondsLeft -= engine::Clock::Delta();
		if (m_secondsLeft <= 0)
			Invokable_AudioDone();
	}
}

void Component_PlayingAudio::KillAudioManually() {
	AudioState = AudioStateID::Finished;
	if (m_source)
		m_source->Stop();
	Invokable_AudioDone();
}

void Component_PlayingAudio::Invokable_AudioDone() {
	AudioState = AudioStateID::Finished;
	if (m_isMusic)
		return;
	if (!m_source) {
		GuiManager::ErrorMessage("AudioManager is trying to destroy an audio clip that is null. Perhaps something else "
								 "destroyed it first?");
		return;
	}
	Forget();
	engine::Destroy(Object());
}

// It may also go with the object that it is heard on.
void Component_PlayingAudio::OnDestroy() {
	if (!m_isMusic && AudioState != AudioStateID::NotStarted)
		Forget();
}

void Component_PlayingAudio::Forget() {
	if (AudioManager::Exists())
		AudioManager::Instance()->AudioStopped(this);
}

void Component_PlayingAudio::Describe(engine::Description<Component_PlayingAudio> &d) {
	d.Field("m_source", &Component_PlayingAudio::m_source);
}
REGISTER_COMPONENT(Component_PlayingAudio)
