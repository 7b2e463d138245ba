#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/core/Vector.h"
#include "engine/text/EnumNames.h"
#include "foundation/Singleton.h"
#include "foundation/collections/UberDictionary.h"
#include "foundation/ids/CurrencyID.h"
#include "ui/sound/AudioClipRef.h"
#include "ui/sound/SoundNames.h"

#include <string>
#include <string_view>
#include <vector>

class Component_PlayingAudio;

// Which sound of a bundle is played.
enum class BundlePlayTypeID { Sequential, Random, BasedOnItemLevel };
ENUM_NAMES(BundlePlayTypeID, Sequential, Random, BasedOnItemLevel)

// Plays the game's sound effects. Each sound is a field; others pick it there and say where it is heard.
//
//	AudioManager::PlayAt(&AudioManager::SFX_Unlock, object);
class AudioManager : public Singleton<AudioManager> {
public:
	using Clip = engine::Ref<engine::AudioClip>;
	using Source = engine::Ref<engine::SceneObject>;

	static constexpr const char *k_prefabName_AudioPlayer3D = "AudioPlayer3D";

	// These play the sound of a field, and of a bundle one by chance. Where the scene has no manager they play none.
	static void Play(Clip AudioManager::*sound, float percentOfBaselineVolume = 1);
	static void Play(AudioClips AudioManager::*bundle, BundlePlayTypeID playType = BundlePlayTypeID::Random);
	static void PlayAt(Clip AudioManager::*sound, engine::Vec3 location);
	static void PlayAt(Clip AudioManager::*sound, Source sourceObject);
	static void PlayAt(AudioClips AudioManager::*bundle, engine::Vec3 location);
	static void PlayAt(AudioClips AudioManager::*bundle, Source sourceObject);
	static void PlayAtGui(Clip AudioManager::*sound, Source guiObject);

	// These play what a sheet or a template names. `Play` does so where the camera is, so that it is heard at full
	// volume.
	void Play(Clip clip, float percentOfBaselineVolume = 1);
	void Play(const AudioClips &bundle, BundlePlayTypeID playType);
	void PlayAt(Clip clip, engine::Vec3 location, float percentOfBaselineVolume = 1);
	void PlayAt(Clip clip, Source sourceObject);
	void PlayAt(Clip clip, Source sourceObject, engine::Vec3 location, float percentOfBaselineVolume);
	void PlayAt(const AudioClips &bundle, BundlePlayTypeID playType, engine::Vec3 location,
				float percentOfBaselineVolume = 1);
	void PlayAt(const AudioClips &bundle, BundlePlayTypeID playType, Source sourceObject,
				float percentOfBaselineVolume = 1);
	void PlayAt_ItemLevelBased(const AudioClips &bundle, BundlePlayTypeID playType, Source sourceObject, int itemLevel,
							   float percentOfBaselineVolume = 1);
	void PlayAt_ItemLevelBased(const AudioClips &bundle, BundlePlayTypeID playType, engine::Vec3 location,
							   int itemLevel, float percentOfBaselineVolume = 1);
	static void PlayDialogClosedSound();

	// Starts a sound that goes on until StopLoop, or until its object is gone. The answer is the loop's id, or -1 while
	// sound is off.
	int LoopAt(Clip clip, Source sourceObject, bool killSoundWhenSourceDies = true);
	int LoopAt(const AudioClips &bundle, Source sourceObject, bool killSoundWhenSourceDies = true);
	int LoopAt(Clip clip, engine::Vec3 location, bool killSoundWhenSourceDies = true);
	int LoopAt(const AudioClips &bundle, engine::Vec3 location, bool killSoundWhenSourceDies = true);
	int LoopAt(Clip clip, Source sourceObject, bool killSoundWhenSourceDies, engine::Vec3 location);
	void StopLoop(int loopedClipID);
	void AudioStopped(engine::Ref<Component_PlayingAudio> playingAudioComponent);

	// Names are those of the fields; an unknown one is reported and gives none.
	Clip GetClipByVariableName(std::string_view variableName) const;
	engine::Def<const AudioClips> GetBundleByVariableName(std::string_view variableName) const;

	static bool IsSoundOff() { return !IsSoundOn; }
	void SoundToggled(bool isOn) { IsSoundOn = isOn; }

	static void Describe(engine::Description<AudioManager> &d);

	// The player's choice in the settings.
	static inline bool IsSoundOn = true;
	UberDictionary<CurrencyID, Clip> CurrencyHitUI_SFX{"s_currencyHitUI_SFX", "AudioManager"};

	// The clips of these names, unless the template sets others.
#define CLIP(name) Clip name;
	SOUND_CLIPS(CLIP)
#undef CLIP
#define BUNDLE(name) AudioClips name;
	SOUND_BUNDLES(BUNDLE)
#undef BUNDLE

private:
	void Awake() override;
	void PlayByName(const std::string &variableName);
	// Tells whether the sound may begin now, and remembers that it did.
	bool TryBegin(const engine::AudioClip &clip);

	int m_currentLoopClipGuid = 1;
	UberDictionary<int, engine::Ref<Component_PlayingAudio>> m_loopedSounds{"LoopedSounds", "AudioManager"};
	std::vector<engine::Ref<Component_PlayingAudio>> m_playingAudio;
	// What has just begun, so that the same isn't heard twice at once.
	struct Beginning {
		const engine::AudioClip::Samples *samples;
		double time;
	};
	std::vector<Beginning> m_beginnings;
};
