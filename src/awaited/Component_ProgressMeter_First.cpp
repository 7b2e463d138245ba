/*
 * Detach destroys the component itself, so callers must not use the meter afterwards.
 */
#include "board/behaviours/Component_ProgressMeter.h"

void Component_ProgressMeter::Detach() {
	engine::Destroy(this);
}
