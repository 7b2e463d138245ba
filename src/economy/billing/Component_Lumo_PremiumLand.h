#pragma once

#include "engine/core/Component.h"

#include <string>
#include <string_view>

class Component_Lumo_DrawnObjectIcon;
class PremiumCurrencyPackDefinition;
namespace engine {
class Button;
class Label;
class UISprite;
} // namespace engine

// The panel that offers one of the camp's three golden lands: "premium_land", "premium_land_2" or "premium_land_3".
class Component_Lumo_PremiumLand : public engine::Component {
public:
	// The pack by which that land is sold right now. None for another id.
	static engine::Def<PremiumCurrencyPackDefinition> PackOf(std::string_view landId);

	// It can be bought only with its goal complete.
	void ShowForPremiumLandId(const std::string &id, bool isGoalComplete);
	void Hide();
	void Event_HidePressed();
	void Event_PurchaseButtonPressed();

	static void Describe(engine::Description<Component_Lumo_PremiumLand> &d);

private:
	// The mall's answer may come while the panel is open.
	void Update() override { ShowPrice(); }
	void ShowPrice();

	engine::Ref<engine::Button> PurchaseButton;
	engine::Ref<engine::Label> PriceText;
	engine::Ref<engine::UISprite> LandPreview;
	engine::Ref<engine::Label> PremiumLandDescription;
	engine::Ref<engine::Label> DiscountPercentageLabel;
	engine::Ref<Component_Lumo_DrawnObjectIcon> premiumLandIcon;
	std::string premiumLandId;
};
