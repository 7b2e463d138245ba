/*
 * LateUpdate is empty, so it never moves the component after its target.
 */
#include "ui/motion/ScreenFit.h"

void Component_FollowUITarget::LateUpdate() {}
