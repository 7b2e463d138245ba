/*
 * Decides which of three HUD buttons takes the place they share. Daily gems come before the ad,
 * and the ad before discovery; if none wants to show, the place stays empty.
 * UpdateButtonVisibility sets all three by that choice, while Update steps in by itself just for
 * gems that are waiting.
 */
#include "ui/hud/HUDButtonSpotManager.h"

#include "app/Game.h"
#include "economy/billing/Component_Lumo_DailyPassHudButton.h"
#include "economy/billing/DailyPass.h"
#include "engine/core/Description.h"
#include "level/Level.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/buttons/HUD_Button_Ad.h"
#include "ui/hud/buttons/HUD_Button_Discovery.h"

using engine::Ref;
using engine::SceneObject;
using ID = HUDButtonSharedSpotIDs;

void HUDButtonSpotManager::UpdateButtonVisibility() {
	SetShown(DailyGemsButtonObj(), ShouldShow(ID::DailyGems));
	SetShown(AdButtonObj(), ShouldShow(ID::Ad));
	SetShown(DiscoveryButtonObj(), ShouldShow(ID::Discovery));
}

void HUDButtonSpotManager::HideAll() {
	for (const Ref<SceneObject> &button : {DailyGemsButtonObj(), AdButtonObj(), DiscoveryButtonObj()})
		SetShown(button, false);
}

// The window may stay open in one place for days. Once a level has ended, its celebration has the place.
void HUDButtonSpotManager::Update() {
	if (!DailyPass::AreGemsWaiting())
		return;
	Ref<Level> level = Game::Instance->CurrentLevel;
	Ref<SceneObject> gems = DailyGemsButtonObj();
	// Nothing is done if the gems button is missing or already active. Without a level it may come
	// up; with one, only while that is being played.
	if (!gems || gems->IsActiveSelf() || (level && level->State() != LevelStateID::Playing))
		return;
	// Whichever button has the place must go first, or two would lie on each other.
	HideAll();
	SetShown(gems, true);
}

ID HUDButtonSpotManager::GetButtonThatShouldBeShowing() const {
	// The order of these tests is the priority: if gems and ad both want to show, the gems win.
	if (DailyGemsWantsToShow())
		return ID::DailyGems;
	if (AdButtonWantsToShow())
		return ID::Ad;
	return DiscoveryButtonWantsToShow() ? ID::Discovery : ID::NONE;
}

bool HUDButtonSpotManager::DailyGemsWantsToShow() const {
	return DailyPass::HasGemsToCollectToday();
}

bool HUDButtonSpotManager::AdButtonWantsToShow() const {
	// The ad button may not exist, so that is tested before its instance is used.
	return HUD_Button_Ad::Exists() && HUD_Button_Ad::Instance()->WantsToShow();
}

bool HUDButtonSpotManager::DiscoveryButtonWantsToShow() const {
	Ref<HUD_Button_Discovery> button = HUD_Button_Discovery::Instance();
	// A missing discovery button counts as one that doesn't want to show.
	return button && button->WantsToShow();
}

Ref<SceneObject> HUDButtonSpotManager::DailyGemsButtonObj() const {
	return Component_Lumo_DailyPassHudButton::DailyPassButtonObj();
}

Ref<SceneObject> HUDButtonSpotManager::AdButtonObj() const {
	return HUD_Button_Ad::AdButtonObj();
}

Ref<SceneObject> HUDButtonSpotManager::DiscoveryButtonObj() const {
	return HUD_Button_Discovery::DiscoveryButtonObj();
}

// A template has nothing to set in it.
void HUDButtonSpotManager::Describe(engine::Description<HUDButtonSpotManager> &d) {}
REGISTER_COMPONENT(HUDButtonSpotManager)
