#pragma once

#include "app/foundation/Singleton.h"

#include <string>

// The interface over a level: purse, goals, banners.
class InLevel_UIEventHandler : public Singleton<InLevel_UIEventHandler> {
public:
	// Across the screen, for a moment.
	void ShowBanner(const std::string &text) {}
};
