/*
 * The per-frame update of a fog area changes nothing.
 */
#include "engine/core/Description.h"
#include "level/Component_FogArea.h"

void Component_FogArea::Update() {}
