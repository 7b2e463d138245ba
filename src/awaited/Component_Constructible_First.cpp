/*
 * Awake is empty, so a constructible prepares nothing when it wakes.
 */
#include "board/behaviours/Component_Constructible.h"

void Component_Constructible::Awake() {}
