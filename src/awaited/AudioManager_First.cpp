/*
 * Awake sets nothing up; being strong, this definition must stay the only strong one.
 */
#include "ui/sound/AudioManager.h"

void AudioManager::Awake() {}
