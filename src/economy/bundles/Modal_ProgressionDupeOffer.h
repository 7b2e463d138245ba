#pragma once

#include "engine/core/Component.h"

#include <string>

namespace engine {
class Label;
class Slider;
} // namespace engine

class Component_Lumo_DrawnObjectIcon;
class Component_Lumo_UITransition;
class DrawnObject;
class MatchObjectDefinition;

// Sells the copy in a glass case for gems, while the case's countdown runs. The HUD of a level holds it.
class Modal_ProgressionDupeOffer : public engine::Component {
public:
	void Show(engine::Ref<DrawnObject> offeredCase, const std::string &itemInCase);
	void OnPurchase();
	void Hide();

	static void Describe(engine::Description<Modal_ProgressionDupeOffer> &d);

private:
	void Update() override;

	int Price() const;
	// False once the case has gone, or its time is up.
	bool IsOnOffer() const;
	void HandOver(int price);

	engine::Ref<Component_Lumo_DrawnObjectIcon> drawnObjectIcon;
	engine::Ref<engine::Label> itemName;
	engine::Ref<engine::Label> description;
	engine::Ref<engine::Label> timer;
	engine::Ref<engine::Label> purchaseButtonLabel;
	engine::Ref<engine::Slider> slider;
	engine::Ref<Component_Lumo_UITransition> transitioner;

	std::string timerId;
	engine::Def<MatchObjectDefinition> matchObjectDefinition;
	engine::Ref<DrawnObject> glassCase;
	// The seconds that the label shows.
	double m_shownSeconds = -1;
};
