/*
 * Shows one offer on the button. Show starts the countdown of that offer, each tick rewrites the
 * label, and the end of the countdown hides the button. A press passes no offer on: the menu's
 * class decides what to open from the offers that run at that moment.
 */
#include "ads_crm/offers/Component_Lumo_CRMOfferButton.h"

#include "ads_crm/offers/Component_Lumo_CRMOfferMenu.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/values/Timer.h"

using OfferButton = Component_Lumo_CRMOfferButton;

void OfferButton::Show(std::shared_ptr<QDCRMOffer> offer) {
	m_offer = std::move(offer);
	Object()->SetActive(true);
	// Followed by Id, not by record, since each load of the offers makes new records.
	m_countdown.Follow(m_offer->Id, {this, &OfferButton::OnCRMOfferUpdated}, {this, &OfferButton::OnCRMOfferEnded});
	Background->SetSpriteName(OfferParts::SpritesOf(*m_offer).button);
	// Until the first tick the label would show the time of the offer before.
	OnCRMOfferUpdated(m_offer->RemainingTime);
}

void OfferButton::Hide() {
	Object()->SetActive(false);
	m_countdown.Stop();
}

void OfferButton::OnCRMOfferUpdated(double secondsLeft) {
	m_remainingTime->SetText(Timer::GetDisplayString(float(secondsLeft), false, 2));
}

void OfferButton::Event_Pressed() {
	Component_Lumo_CRMOfferMenu::TriggerMenu(false);
	OfferParts::SendStep("store_open", nullptr);
}

void OfferButton::Describe(engine::Description<OfferButton> &d) {
	d.Field("Background", &OfferButton::Background);
	d.Field("m_remainingTime", &OfferButton::m_remainingTime);
	d.Operation("Event_Pressed", &OfferButton::Event_Pressed);
}
REGISTER_COMPONENT(Component_Lumo_CRMOfferButton)
