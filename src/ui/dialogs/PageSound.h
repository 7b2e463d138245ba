#pragma once

#include "ui/sound/AudioManager.h"

// A page is turned: a dialog opens, or a tip goes on. Silent as long as the sounds aren't loaded.
inline void PlayPageSound() {
	if (AudioManager::Exists())
		AudioManager::Instance()->Play(AudioManager::Instance()->SFX_Bundle_PageFlipSound, BundlePlayTypeID::Random);
}
