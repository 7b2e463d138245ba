#pragma once

#include "engine/core/Ref.h"

#include <string>
#include <utility>
#include <vector>

namespace engine {
class AudioClip;
}

using AudioClips = std::vector<engine::Ref<engine::AudioClip>>;

// A sound that a sheet names; it is looked up when it is first played.
class AudioClipRef {
public:
	AudioClipRef() = default;
	explicit AudioClipRef(std::string clipName) : _clipName(std::move(clipName)) {}

	// The sound itself. It is none before there is an AudioManager.
	engine::Ref<engine::AudioClip> AudioClip() const;

private:
	std::string _clipName;
	mutable engine::Ref<engine::AudioClip> _audioClip;
};

// A name in a sheet that stands for a single sound or for a bundle of them. Names of bundles hold the word "Bundle".
class AudioClipBundleRef {
public:
	AudioClipBundleRef() = default;
	explicit AudioClipBundleRef(std::string clipName) : _clipName(std::move(clipName)) {}

	engine::Ref<engine::AudioClip> AudioClip() const;
	engine::Def<const AudioClips> AudioBundleClip() const;

private:
	std::string _clipName;
	mutable engine::Ref<engine::AudioClip> _audioClip;
};
