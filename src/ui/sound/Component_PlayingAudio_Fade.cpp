// A sound pauses and fades; music also begins with a fade, and its end lets the next track begin.
#include "engine/audio/AudioSource.h"
#include "engine/core/Clock.h"
#include "ui/sound/Component_PlayingAudio.h"
#include "ui/sound/MusicManager.h"

namespace {

constexpr float SOFT = 0.25f;
constexpr float PAUSE_SECONDS = 1;

} // namespace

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
	float volume =
		done ? m_fadeToVolume : m_fadeFromVolume + (m_fadeToVolume - m_fadeFromVolume) * m_fadeTimer.PercentElapsed();
	m_source->volume = volume;
	if (AudioState == AudioStateID::FadingOut) {
		if (done || volume <= m_fadeToVolume)
			FadeComplete();
	} else if (done || volume >= m_fadeToVolume) {
		m_source->volume = m_fadeToVolume;
		AudioState = AudioStateID::PlayingNormally;
	}
}
