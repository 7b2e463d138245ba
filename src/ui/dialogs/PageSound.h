#pragma once

#include "ui/sound/AudioManager.h"

// Plays the sound of a page that is turned, for a dialog that opens or a tip that goes on. Nothing is heard as long as
// the sounds aren't loaded.
inline void PlayPageSound() {
	if (AudioManager::Exists())
		AudioManager::Instance()->Play(AudioManager::Instance()->SFX_Bundle_PageFlipSound, BundlePlayTypeID::Random);
}
