#pragma once

#include "ui/sound/AudioManager.h"

#include <memory>
#include <unordered_map>

// Picks the sounds of a bundle, and remembers where it is when they come in turn.
class AudioBundle {
public:
	explicit AudioBundle(const AudioClips &clips) : m_clips(clips) {}

	static engine::Ref<engine::AudioClip> GetClip(const AudioClips &clips, BundlePlayTypeID bundlePlayType);
	static engine::Ref<engine::AudioClip> GetClip(const AudioClips &clips, BundlePlayTypeID bundlePlayType,
												  int itemLevel);
	engine::Ref<engine::AudioClip> GetClip(BundlePlayTypeID bundlePlayType, int itemLevel = 0);
	static void ResetSequentialPlayIndicesForAllBundles();

	// All bundles that were ever played, by their lists of clips.
	static std::unordered_map<const AudioClips *, std::unique_ptr<AudioBundle>> s_bundles;

private:
	const AudioClips &m_clips;
	int m_nextIndexForSequentialPlay = 0;
};
