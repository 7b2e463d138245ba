#pragma once

#include "app/foundation/Singleton.h"

#include <string>

class HwCinematicController;
class HwIvroHud;
class Localization_TextObjectToggler;

// The interface over a level: purse, goals, banners.
class InLevel_UIEventHandler : public Singleton<InLevel_UIEventHandler> {
public:
	// Across the screen, for a moment.
	void ShowBanner(const std::string &text) {}
	// For something rare, with a text that is translated already.
	void ShowVictoryAnimation(const std::string &victoryText) {}

	bool IsAnyShopShowing() const { return false; }

	engine::Ref<HwCinematicController> HwCinematicController_;
	engine::Ref<HwIvroHud> ivroHud;
	// The hint over what a dragged creature would act on.
	engine::Ref<engine::SceneObject> DropTargetInfo;
	engine::Ref<Localization_TextObjectToggler> DropTargetText;
};
