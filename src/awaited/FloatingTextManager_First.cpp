/*
 * Awake is empty, so the floating texts' manager sets nothing up.
 */
#include "ui/text/FloatingTextManager.h"

void FloatingTextManager::Awake() {}
