#pragma once

#include "engine/core/Component.h"
#include "foundation/NotBuilt.h"

// Where developers type commands into the running game.
class DeveloperConsole : public engine::Component {
public:
	static void Describe(engine::Description<DeveloperConsole> &d) { NotBuilt("developer tools"); }

	// The HUD's button raises it, and the console takes it back.
	static inline bool ShowConsoleButtonPressed = false;
};
