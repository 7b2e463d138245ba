#pragma once

#include "engine/core/Component.h"
#include "engine/core/SceneObject.h"
#include "foundation/NotBuilt.h"

#include <memory>

class QDCRMOffer;

// The HUD's button for the offer that the makers are making to this player.
class Component_Lumo_CRMOfferButton : public engine::Component {
public:
	void Show(std::shared_ptr<QDCRMOffer> offer) {
		NotBuilt("offers"); // It counts the offer's time down.
		m_offer = std::move(offer);
		Object()->SetActive(true);
	}
	void Hide() { Object()->SetActive(false); }

	static void Describe(engine::Description<Component_Lumo_CRMOfferButton> &d) { NotBuilt("offers"); }

	std::shared_ptr<QDCRMOffer> m_offer;
};
