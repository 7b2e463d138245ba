// The live event on the map: its teaser and its promo, its button, and what a pause does to it.

#include "liveops/event/HwEventManager.h"
#include "liveops/event/ui/EventScreens.h"
#include "world/map/WorldMap_UIEventHandler.h"

void WorldMap_UIEventHandler::AnnounceEvent() {
	if (HwEventManager::ShouldShowEventTeaser())
		EventScreens::ShowFirmly(EventScreens::k_entry, PopupAdditionMode::STACK);
	else if (HwEventManager::ShouldShowEventPromo())
		EventScreens::ShowLiveEvent(PopupAdditionMode::STACK);
}

void WorldMap_UIEventHandler::EventButtonClicked() {
	EventScreens::ButtonClicked();
}

void WorldMap_UIEventHandler::EventConfirmationCancelled() {
	EventScreens::SendStep("confirm_cancel");
}

void WorldMap_UIEventHandler::OnApplicationPause(bool paused) {
	EventScreens::OnApplicationPause(*this, paused);
}
