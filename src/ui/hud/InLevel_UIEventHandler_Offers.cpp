// The dialogs of offers and rewards that the HUD holds.
#include "ui/hud/InLevel_UIEventHandler.h"

#include "foundation/NotBuilt.h"

// ---- Rewards by the clock ----

void InLevel_UIEventHandler::ShowTimedBonusObjectOffer(engine::Def<const HwAlarmClock> alarmClock,
													   float timeRemaining) {
	NotBuilt("clock rewards");
}

void InLevel_UIEventHandler::ShowEggBank() {
	NotBuilt("clock rewards");
}

void InLevel_UIEventHandler::HideEggBank() {
	NotBuilt("clock rewards");
}

void InLevel_UIEventHandler::ShowDecisionEggSelection() {
	NotBuilt("clock rewards");
}

void InLevel_UIEventHandler::HideDecisionEggSelection() {
	NotBuilt("clock rewards");
}

// ---- The makers' offers ----

void InLevel_UIEventHandler::ShowCRMOfferButton(std::shared_ptr<QDCRMOffer> offer) {
	NotBuilt("offers");
}

void InLevel_UIEventHandler::HideCRMOfferButton() {
	NotBuilt("offers");
}
