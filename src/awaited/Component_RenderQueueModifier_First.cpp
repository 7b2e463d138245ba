/*
 * Start is empty, so it leaves the render queue as it is.
 */
#include "ui/motion/ScreenFit.h"

void Component_RenderQueueModifier::Start() {}
