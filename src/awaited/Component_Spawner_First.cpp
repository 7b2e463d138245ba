/*
 * Start is empty, so a spawner begins without any preparation.
 */
#include "board/behaviours/Component_Spawner.h"

void Component_Spawner::Start() {}
