/*
 * Start is empty, so watching for shakes is not set up here.
 */
#include "ui/motion/ScreenFit.h"

void Component_ShakeWatcher::Start() {}
