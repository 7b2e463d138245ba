#include "awaited/Awaited.h"
#include "ui/sound/AudioManager.h"

AWAITED void AudioManager::Update() {}
AWAITED void AudioManager::Play(Clip clip, float percentOfBaselineVolume) {}
AWAITED void AudioManager::PlayAt(Clip clip, engine::Vec3 location, float percentOfBaselineVolume) {}
AWAITED void AudioManager::PlayAt(Clip clip, Object sourceObject) {}
