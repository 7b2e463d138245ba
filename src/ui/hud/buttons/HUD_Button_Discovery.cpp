/*
 * Links the HUD to the list of new discoveries kept by Menu_ItemsDiscovered. The button wants to
 * show while a level is being played and that list is not empty, and a tap opens the menu at the
 * first kind in it. The button itself is found through the HUD's event handler, so it is none
 * whenever there is no board or no handler.
 */
#include "ui/hud/buttons/HUD_Button_Discovery.h"

#include "app/Game.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "level/Level.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/DiscoveryMenuDefinition.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/hud/Menu_ItemsDiscovered.h"

using engine::Ref;

namespace {

// Both parts are needed: the area may be right while no level is set yet, and WantsToShow uses the
// level without another check.
bool IsOnABoard() {
	return Game::InLevelOrHome() && Game::Instance->CurrentLevel;
}

} // namespace

Ref<HUD_Button_Discovery> HUD_Button_Discovery::Instance() {
	return IsOnABoard() && InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->DiscoveryHudButton
															: nullptr;
}

Ref<engine::SceneObject> HUD_Button_Discovery::DiscoveryButtonObj() {
	Ref<HUD_Button_Discovery> button = Instance();
	return button ? button->Object() : nullptr;
}

bool HUD_Button_Discovery::WantsToShow() const {
	return IsOnABoard() && Game::Instance->CurrentLevel->State() == LevelStateID::Playing &&
		   !Menu_ItemsDiscovered::NewDiscoveryList.empty();
}

bool HUD_Button_Discovery::IsShowing() const {
	// Reads the object's own flag, so it can be true while a parent is hidden.
	return Object()->IsActiveSelf();
}

void HUD_Button_Discovery::Pressed() {
	// The list can be emptied while the button is still up. The tap then reports the mismatch and
	// hides the button, since front() of an empty list is undefined.
	if (Menu_ItemsDiscovered::NewDiscoveryList.empty()) {
		Globals::ReportError("The Discovery button was showing, but the Discovery Queue is empty! Inconcievable!");
		Object()->SetActive(false);
		return;
	}
	// The front is the kind found earliest. It is not removed here, so another tap would open the
	// same one.
	auto menu = std::make_shared<DiscoveryMenuDefinition>(Menu_ItemsDiscovered::NewDiscoveryList.front(),
														  DiscoveryMenuTypeID::Discovery);
	// A tap outside the menu does not close it.
	PopupManager::Show(menu->SetExternalTapClose(false), PopupAdditionMode::STACK);
}

void HUD_Button_Discovery::Describe(engine::Description<HUD_Button_Discovery> &d) {
	d.Operation("Pressed", &HUD_Button_Discovery::Pressed);
}
REGISTER_COMPONENT(HUD_Button_Discovery)
