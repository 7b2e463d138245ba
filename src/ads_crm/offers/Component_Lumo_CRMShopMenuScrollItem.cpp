/*
 * Shows one offer as a row and keeps it current. SetInfo fills the labels and starts the
 * countdown, whose ticks rewrite the time and the price. When it ends, the row says so and ignores
 * taps, but stays in place until the menu's own check rebuilds the list.
 */
#include "ads_crm/offers/Component_Lumo_CRMShopMenuScrollItem.h"

#include "ads_crm/offers/Component_Lumo_CRMOfferMenu.h"
#include "ads_crm/offers/QDCRMOffer.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Timer.h"

using Row = Component_Lumo_CRMShopMenuScrollItem;

void Row::SetInfo(std::shared_ptr<QDCRMOffer> offer) {
	m_offer = std::move(offer);
	OfferParts::ShowPrice(m_cost, gemIcon, *m_offer);
	m_productName->SetText(m_offer->GetLocalizedName());
	// Blank until the first tick, so the label doesn't show a text left in it.
	m_remainingTime->SetText("");
	OfferParts::ShowSaving(m_discount, *m_offer);
	m_icon->SetSpriteName(OfferParts::SpritesOf(*m_offer).icon);
	m_countdown.Follow(m_offer->Id, {this, &Row::OnCRMOfferUpdated}, {this, &Row::OnCRMOfferEnded});
}

void Row::OnCRMOfferUpdated(double secondsLeft) {
	m_remainingTime->SetText(Timer::GetDisplayString(float(secondsLeft), false, 3));
	// A price can change while the row is on screen, so it is written again with the time.
	OfferParts::ShowPrice(m_cost, gemIcon, *m_offer);
}

void Row::OnCRMOfferEnded() {
	m_remainingTime->SetText(ScriptLocalization::Get("SpecialOffer/Expired"));
	isExpired = true;
}

void Row::Event_Pressed() {
	if (!isExpired)
		Component_Lumo_CRMOfferMenu::OpenOffer(*m_offer);
}

void Row::Describe(engine::Description<Row> &d) {
	d.Field("m_cost", &Row::m_cost);
	d.Field("m_productName", &Row::m_productName);
	d.Field("m_remainingTime", &Row::m_remainingTime);
	d.Field("m_discount", &Row::m_discount);
	d.Field("gemIcon", &Row::gemIcon);
	d.Field("m_icon", &Row::m_icon);
	d.Operation("Event_Pressed", &Row::Event_Pressed);
}
REGISTER_COMPONENT(Component_Lumo_CRMShopMenuScrollItem)
