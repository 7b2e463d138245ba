/*
 * Gives the sound calls empty weak bodies, so code that plays sounds links and runs in silence. A
 * strong definition of the same method replaces the weak one at link time, without a clash.
 */
#include "awaited/Awaited.h"
#include "ui/sound/AudioManager.h"

AWAITED void AudioManager::Update() {}
AWAITED void AudioManager::Play(Clip clip, float percentOfBaselineVolume) {}
AWAITED void AudioManager::Play(const AudioClips &bundle, BundlePlayTypeID playType) {}
AWAITED void AudioManager::PlayDialogClosedSound() {}
AWAITED void AudioManager::PlayAt(Clip clip, engine::Vec3 location, float percentOfBaselineVolume) {}
AWAITED void AudioManager::PlayAt(Clip clip, Object sourceObject) {}
AWAITED void AudioManager::PlayAt_ItemLevelBased(const AudioClips &bundle, BundlePlayTypeID playType,
	engine::Vec3 location, int itemLevel, float percentOfBaselineVolume) {}
AWAITED void AudioManager::PlayAt(const AudioClips &bundle, BundlePlayTypeID playType, engine::Vec3 location,
	float percentOfBaselineVolume) {}
// The clip is null here, so callers have to check it before they use it.
AWAITED engine::Ref<engine::AudioClip> AudioClipRef::AudioClip() const {
	return nullptr;
}
