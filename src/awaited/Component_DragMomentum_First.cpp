/*
 * Awake is empty, so drag momentum starts without any setup.
 */
#include "world/Component_DragMomentum.h"

void Component_DragMomentum::Awake() {}
