#pragma once

#include "app/foundation/Singleton.h"

#include <string>

class HwCinematicController;
class HwIvroHud;

// The interface over a level: purse, goals, banners.
class InLevel_UIEventHandler : public Singleton<InLevel_UIEventHandler> {
public:
	// Across the screen, for a moment.
	void ShowBanner(const std::string &text) {}
	// For something rare, with a text that is translated already.
	void ShowVictoryAnimation(const std::string &victoryText) {}

	engine::Ref<HwCinematicController> HwCinematicController_;
	engine::Ref<HwIvroHud> ivroHud;
};
