#pragma once

#include "foundation/Singleton.h"
#include "ui/sound/AudioClipRef.h"
#include "ui/sound/Component_PlayingAudio.h"

#include <vector>

// Plays one track at a time, by where the player is, and leads over from one to the next.
class MusicManager : public Singleton<MusicManager> {
public:
	// The player of the music; others fade and soften it directly.
	static engine::Ref<Component_PlayingAudio> AudioPlayer();
	static bool Is(AudioStateID state);
	bool IsMusicOff() const { return !IsMusicOn; }
	void MusicToggled(bool isOn);
	void UpdateMute();

	// Reads all tracks. Each is some megabytes, so the loading screen does that before the first one plays.
	void ReadTracks() const;
	void StartTrack();
	void TryStartOrContinueTrack();
	void RequestTrack(engine::Ref<engine::AudioClip> requestedMusicTrack, float volume, bool fadeOutCurrentTrack,
					  float fadeOutTime, float pauseBetweenTracks, bool fadeInNextTrack, float fadeInTime);
	void BeginNextTrack(bool fadeIn, float fadeInTime);
	void StopTrack();
	void Event_FadeOutComplete();

	static void Describe(engine::Description<MusicManager> &d);

	AudioClips MUSIC_Home;
	AudioClips MUSIC_Level;
	AudioClips MUSIC_World;
	// The volume of each track, in the order of the lists above.
	std::vector<float> VOLUME_Home;
	std::vector<float> VOLUME_Level;
	std::vector<float> VOLUME_World;
	engine::Ref<Component_PlayingAudio> m_audioPlayer;
	engine::Ref<engine::AudioSource> CurrentMusicSource;
	engine::Ref<engine::AudioClip> CurrentMusicTrack;
	// The player's choice in the settings.
	static inline bool IsMusicOn = true;

private:
	// Tells whether the player is in their own camp and no dragon there is up.
	static bool IsCampAsleep();

	engine::Ref<engine::AudioClip> m_nextTrack;
	float m_nextTrackVolume = 0.5f;
	float m_delayBetweenTracks = 0;
	bool m_fadeInNextTrack = false;
	float m_fadeInNextTrackTime = 1;
};
