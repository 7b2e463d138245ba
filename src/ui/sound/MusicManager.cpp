#include "ui/sound/MusicManager.h"

#include "engine/audio/AudioSource.h"
#include "engine/core/Description.h"
#include "foundation/Reports.h"

using engine::Ref;

namespace {

constexpr float FADE_OUT = 1;
constexpr float RESUME = 1;

} // namespace

Ref<Component_PlayingAudio> MusicManager::AudioPlayer() {
	return Exists() ? Instance()->m_audioPlayer : nullptr;
}

bool MusicManager::Is(AudioStateID state) {
	Ref<Component_PlayingAudio> player = AudioPlayer();
	return player && player->AudioState == state;
}

void MusicManager::MusicToggled(bool isOn) {
	IsMusicOn = isOn;
	UpdateMute();
}

void MusicManager::UpdateMute() {
	CurrentMusicSource->mute = !IsMusicOn;
}

void MusicManager::ReadTracks() const {
	for (const AudioClips *tracks : {&MUSIC_Home, &MUSIC_Level, &MUSIC_World})
		for (const Ref<engine::AudioClip> &track : *tracks)
			if (track)
				track->Prepare();
}

void MusicManager::TryStartOrContinueTrack() {
	switch (m_audioPlayer->AudioState) {
	case AudioStateID::Paused:
		m_audioPlayer->UnPause(true);
		break;
	case AudioStateID::NotStarted:
		StartTrack();
		break;
	case AudioStateID::FadingOut:
		// If the old track came back, the one that waits for its end would never begin.
		if (m_nextTrack)
			break;
		[[fallthrough]];
	case AudioStateID::PlayingNormally:
		// Does nothing when it is as loud as it should be.
		m_audioPlayer->FadeIn(RESUME, false);
		break;
	case AudioStateID::FadingIn:
	case AudioStateID::Finished:
		break;
	}
}

void MusicManager::RequestTrack(Ref<engine::AudioClip> requestedMusicTrack, float volume, bool fadeOutCurrentTrack,
								float fadeOutTime, float pauseBetweenTracks, bool fadeInNextTrack, float fadeInTime) {
	if (!requestedMusicTrack || requestedMusicTrack == CurrentMusicTrack)
		return;
	// The track is read beside the game while the last one fades out.
	requestedMusicTrack->Prepare();
	m_nextTrack = requestedMusicTrack;
	m_nextTrackVolume = volume;
	m_delayBetweenTracks = pauseBetweenTracks;
	m_fadeInNextTrack = fadeInNextTrack;
	m_fadeInNextTrackTime = fadeInTime;
	if (fadeOutCurrentTrack && CurrentMusicTrack) {
		m_audioPlayer->FadeOut(fadeOutTime);
		return;
	}
	// One that was stopped may still fade out, and its end lets this one begin.
	if (fadeOutCurrentTrack && Is(AudioStateID::FadingOut))
		return;
	if (CurrentMusicTrack)
		m_audioPlayer->KillAudioManually();
	BeginNextTrack(fadeInNextTrack, fadeInTime);
}

void MusicManager::BeginNextTrack(bool fadeIn, float fadeInTime) {
	CurrentMusicTrack = nullptr;
	if (!m_nextTrack) {
		Globals::ReportError("BeginNextTrack() in MusicManager cannot play next track because m_nextTrack is null.");
		return;
	}
	m_audioPlayer->InitMusic(m_nextTrack, m_nextTrackVolume, m_delayBetweenTracks, fadeIn, fadeInTime);
	// The camp's music is silent until a dragon is up.
	if (IsCampAsleep())
		m_audioPlayer->SetCurrentVolume(0, false);
	CurrentMusicTrack = std::exchange(m_nextTrack, nullptr);
	UpdateMute();
}

void MusicManager::StopTrack() {
	m_audioPlayer->FadeOut(FADE_OUT);
	CurrentMusicTrack = nullptr;
}

void MusicManager::Event_FadeOutComplete() {
	if (m_nextTrack)
		BeginNextTrack(m_fadeInNextTrack, m_fadeInNextTrackTime);
}

void MusicManager::Describe(engine::Description<MusicManager> &d) {
	d.Field("MUSIC_Home", &MusicManager::MUSIC_Home);
	d.Field("MUSIC_Level", &MusicManager::MUSIC_Level);
	d.Field("MUSIC_World", &MusicManager::MUSIC_World);
	d.Field("VOLUME_Home", &MusicManager::VOLUME_Home);
	d.Field("VOLUME_Level", &MusicManager::VOLUME_Level);
	d.Field("VOLUME_World", &MusicManager::VOLUME_World);
	d.Field("m_audioPlayer", &MusicManager::m_audioPlayer);
	d.Field("CurrentMusicSource", &MusicManager::CurrentMusicSource);
}
REGISTER_COMPONENT(MusicManager)
