#pragma once

#include "ads_crm/offers/OfferParts.h"
#include "engine/core/Component.h"

namespace engine {
class UISprite;
}

// The HUD's button while offers run. It counts one of them down, and leads to all of them.
class Component_Lumo_CRMOfferButton : public engine::Component {
public:
	void Show(std::shared_ptr<QDCRMOffer> offer);
	void Hide();
	void Event_Pressed();

	static void Describe(engine::Description<Component_Lumo_CRMOfferButton> &d);

	std::shared_ptr<QDCRMOffer> m_offer;

private:
	void OnDestroy() override { m_countdown.Stop(); }
	void OnCRMOfferUpdated(double secondsLeft);
	void OnCRMOfferEnded() { Hide(); }

	engine::Ref<engine::UISprite> Background;
	engine::Ref<engine::Label> m_remainingTime;
	OfferParts::Countdown m_countdown;
};
