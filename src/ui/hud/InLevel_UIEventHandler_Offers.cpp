// The dialogs of offers and rewards that the HUD holds.
#include "ui/hud/InLevel_UIEventHandler.h"

#include "ads_crm/offers/Component_Lumo_CRMOfferButton.h"
#include "economy/bundles/Modal_ProgressionDupeOffer.h"
#include "engine/core/SceneObject.h"
#include "liveops/alarms/Modal_TimedBonus.h"
#include "liveops/egg_bank/HwEggBankManager.h"
#include "liveops/egg_bank/Modal_DecisionEgg.h"
#include "liveops/egg_bank/Modal_EggBank.h"

// Hands the case and the item name straight to the modal; nothing is kept here.
void InLevel_UIEventHandler::ShowProgressionDupeOffer(engine::Ref<DrawnObject> glassCase,
													  const std::string &itemInsideCase) {
	Modal_ProgressionDupeOffer_->Show(glassCase, itemInsideCase);
}

// ---- Rewards by the clock ----

void InLevel_UIEventHandler::ShowTimedBonusObjectOffer(engine::Def<const HwAlarmClock> alarmClock,
													   float timeRemaining) {
	// Without the modal the bonus offer is dropped silently, with no retry later.
	if (TimedBonusModal)
		TimedBonusModal->Show(alarmClock, timeRemaining);
}

void InLevel_UIEventHandler::ShowEggBank() {
	// The feature is asked about only when opening. HideEggBank skips that check, so a bank that
	// is open can still be closed after the feature has ended.
	if (Modal_EggBank_ && HwEggBankManager::IsFeatureActive())
		Modal_EggBank_->Show();
}

void InLevel_UIEventHandler::HideEggBank() {
	if (Modal_EggBank_)
		Modal_EggBank_->Hide();
}

// Swaps the two dialogs, and HideDecisionEggSelection swaps them back. That way back shows the egg
// bank directly rather than through ShowEggBank, so IsFeatureActive is not asked again.
void InLevel_UIEventHandler::ShowDecisionEggSelection() {
	Modal_DecisionEgg_->Show();
	Modal_EggBank_->Hide();
}

void InLevel_UIEventHandler::HideDecisionEggSelection() {
	Modal_DecisionEgg_->Hide();
	Modal_EggBank_->Show();
}

// ---- The makers' offers ----

void InLevel_UIEventHandler::ShowCRMOfferButton(std::shared_ptr<QDCRMOffer> offer) {
	// An offer that comes while the button's own object is active is ignored and not queued, so
	// the call leaves the button as it is.
	if (crmOfferButton && !crmOfferButton->Object()->IsActiveSelf())
		crmOfferButton->Show(offer);
}

void InLevel_UIEventHandler::HideCRMOfferButton() {
	if (crmOfferButton)
		crmOfferButton->Hide();
}
