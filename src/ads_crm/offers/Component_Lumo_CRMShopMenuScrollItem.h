/*
 * Declares a row that holds its offer together with the countdown. SetInfo has to come first, as
 * ticks and taps use m_offer without a check.
 */
#pragma once

#include "ads_crm/offers/OfferParts.h"
#include "engine/core/Component.h"

namespace engine {
class UISprite;
}

// One row of the menu of offers. A tap opens its offer's dialog.
class Component_Lumo_CRMShopMenuScrollItem : public engine::Component {
public:
	void SetInfo(std::shared_ptr<QDCRMOffer> offer);
	void Event_Pressed();

	static void Describe(engine::Description<Component_Lumo_CRMShopMenuScrollItem> &d);

	std::shared_ptr<QDCRMOffer> m_offer;

private:
	// The countdown's callbacks point to this row, so it must not outlive it.
	void OnDestroy() override { m_countdown.Stop(); }
	void OnCRMOfferUpdated(double secondsLeft);
	void OnCRMOfferEnded();

	engine::Ref<engine::Label> m_cost;
	engine::Ref<engine::Label> m_productName;
	engine::Ref<engine::Label> m_remainingTime;
	engine::Ref<engine::Label> m_discount;
	engine::Ref<engine::SceneObject> gemIcon;
	engine::Ref<engine::UISprite> m_icon;
	OfferParts::Countdown m_countdown;
	// Never goes back to false: the menu makes new rows instead of filling old ones again.
	bool isExpired = false;
};
