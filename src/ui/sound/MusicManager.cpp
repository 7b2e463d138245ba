#include "ui/sound/MusicManager.h"

#include "app/Game.h"
#include "app/foundation/Chance.h"
#include "creatures/Monster.h"
#include "engine/audio/AudioSource.h"
#include "engine/core/Description.h"
#include "level/Level.h"
#include "level/LevelData.h"
#include "ui/GuiManager.h"

using engine::Ref;

namespace {

constexpr float FADE_OUT = 1;
constexpr float RESUME = 1;
constexpr float PAUSE_IN_LEVELS = 3;
constexpr float FADE_IN_ON_MAP = 3;

size_t RandomPlace(const AudioClips &tracks) {
	return size_t(Globals::RandomInt(0, int(tracks.size()) - 1));
}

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

void MusicManager::StartTrack() {
	if (Game::InAHomeArea() && !MUSIC_Home.empty()) {
		size_t track = RandomPlace(MUSIC_Home);
		float volume = Monster::ActiveMonsters.empty() ? 0 : VOLUME_Home.at(track);
		RequestTrack(MUSIC_Home[track], volume, true, FADE_OUT, PAUSE_IN_LEVELS, false, 1);
	} else if (Game::InAwayLevel() && !MUSIC_Level.empty()) {
		int index = Game::Instance->CurrentLevel->Data->MusicTrackIndex;
		// Levels that name no track, or one that is not there, have the first.
		size_t track = index < 0 || size_t(index) >= MUSIC_Level.size() ? 0 : size_t(index);
		RequestTrack(MUSIC_Level[track], VOLUME_Level.at(track), true, FADE_OUT, PAUSE_IN_LEVELS, false, 1);
	} else if (Game::InWorld() && !MUSIC_World.empty()) {
		size_t track = RandomPlace(MUSIC_World);
		RequestTrack(MUSIC_World[track], VOLUME_World.at(track), true, FADE_OUT, 0, true, FADE_IN_ON_MAP);
	} else {
		GuiManager::ErrorMessage("Trying to start a music track from an unhandled scene in MusicManager.");
	}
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
	m_nextTrack = requestedMusicTrack;
	m_nextTrackVolume = volume;
	m_delayBetweenTracks = pauseBetweenTracks;
	m_fadeInNextTrack = fadeInNextTrack;
	m_fadeInNextTrackTime = fadeInTime;
	if (fadeOutCurrentTrack && CurrentMusicTrack) {
		m_audioPlayer->FadeOut(fadeOutTime);
		return;
	}
	if (CurrentMusicTrack)
		m_audioPlayer->KillAudioManually();
	BeginNextTrack(fadeInNextTrack, fadeInTime);
}

void MusicManager::BeginNextTrack(bool fadeIn, float fadeInTime) {
	CurrentMusicTrack = nullptr;
	if (!m_nextTrack) {
		GuiManager::ErrorMessage("BeginNextTrack() in MusicManager cannot play next track because m_nextTrack is null.");
		return;
	}
	m_audioPlayer->InitMusic(m_nextTrack, m_nextTrackVolume, m_delayBetweenTracks, fadeIn, fadeInTime);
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
