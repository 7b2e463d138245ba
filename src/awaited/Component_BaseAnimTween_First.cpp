/*
 * Waking a tween component through this base method sets nothing up.
 */
#include "ui/motion/Component_BaseAnimTween.h"

void Component_BaseAnimTween::Awake() {}
