// The dialogs of offers and rewards that the HUD holds.
#include "ui/hud/InLevel_UIEventHandler.h"

#include "foundation/NotBuilt.h"

void InLevel_UIEventHandler::ShowTimedBonusObjectOffer(engine::Def<const HwAlarmClock> alarmClock,
													   float timeRemaining) {
	NotBuilt("clock rewards");
}

void InLevel_UIEventHandler::ShowEggBank() {
	NotBuilt("clock rewards");
}

void InLevel_UIEventHandler::ShowUberShop() {
	NotBuilt("shops");
}

void InLevel_UIEventHandler::TryToStartLandOfferChecker() {
	NotBuilt("shops");
}
