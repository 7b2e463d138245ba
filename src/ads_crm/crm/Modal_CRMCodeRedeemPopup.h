#pragma once

#include "engine/core/Component.h"
#include "engine/core/SceneObject.h"
#include "foundation/NotBuilt.h"

// Asks on the world map for a gift code. It is no dialog of the queue; the map's interface holds it.
class Modal_CRMCodeRedeemPopup : public engine::Component {
public:
	void Show() {
		NotBuilt("offers"); // It comes by its transition, with an empty field.
		Object()->SetActive(true);
	}

	static void Describe(engine::Description<Modal_CRMCodeRedeemPopup> &d) { NotBuilt("offers"); }
};
