#pragma once

#include "engine/core/Vector.h"

#include <string>
#include <vector>

namespace careless {

// Something that a finger could touch now.
struct Target {
	// A thing's kind, or the names that lead to a widget from its dialog or from the top of the scene.
	std::string path;
	engine::Vec2 pixel;
};

bool IsOnScreen(engine::Vec2 pixel);

// What one look at the screen shows.
struct Glance {
	Glance();

	// A level's id, or else the scene's name.
	std::string place;
	// The dialogs, menus and windows that have a widget within reach.
	std::vector<std::string> dialogs;
	std::vector<Target> targets;
};

} // namespace careless
