/*
 * Turns names from sheets into clips or bundles by asking the AudioManager, and keeps a clip once
 * it is found.
 */
#include "ui/sound/AudioClipRef.h"

#include "ui/sound/AudioManager.h"

using Clip = engine::Ref<engine::AudioClip>;

namespace {

bool IsBundle(const std::string &name) {
	return name.find("Bundle") != name.npos;
}

} // namespace

Clip AudioClipRef::AudioClip() const {
	// An empty result isn't remembered as final, so a call made before there is a manager is made
	// good by a later one.
	if (!_audioClip && !_clipName.empty() && AudioManager::Exists())
		_audioClip = AudioManager::Instance()->GetClipByVariableName(_clipName);
	return _audioClip;
}

Clip AudioClipBundleRef::AudioClip() const {
	// A bundle's name gives no clip here and no error report; AudioBundleClip answers for it.
	if (!_audioClip && !_clipName.empty() && !IsBundle(_clipName) && AudioManager::Exists())
		_audioClip = AudioManager::Instance()->GetClipByVariableName(_clipName);
	return _audioClip;
}

engine::Def<const AudioClips> AudioClipBundleRef::AudioBundleClip() const {
	if (!IsBundle(_clipName) || !AudioManager::Exists())
		return nullptr;
	return AudioManager::Instance()->GetBundleByVariableName(_clipName);
}
