/*
 * Shows one golden land with its picture, price and discount, and starts its purchase.
 * ShowForPremiumLandId stores the id, and both ShowPrice and the purchase button look the pack up
 * again from it through PackOf. So a price that changes while the panel is open reaches the label,
 * and the press buys the pack that is current at that moment.
 */
#include "economy/billing/Component_Lumo_PremiumLand.h"

#include "economy/billing/Billing.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Description.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/sound/AudioManager.h"

namespace Script = ScriptLocalization::Script;
using Definition = PremiumCurrencyPackDefinition;
using View = Component_Lumo_PremiumLand;

namespace {

// In percent.
constexpr int DISCOUNT = 58;
constexpr int DISCOUNT_OF_TIMED_OFFER = 79;

// The pack is held as a function, not as a value, because a land may be sold by different packs at
// different times.
struct Land {
	std::string_view id;
	Definition::Pack (*pack)();
	const char *picture;
	int squares;
};

constexpr Land LANDS[] = {
	{"premium_land", Definition::GetPremiumLandDefinition, "Premium Land 1", 33},
	{"premium_land_2", Definition::GetPremiumLand2Definition, "Premium Land 2", 17},
	{"premium_land_3", Definition::GetPremiumLand3Definition, "Premium_Land_3", 33},
};

// The result points into the constant table, so it stays valid; null stands for an unknown id.
engine::Def<const Land> FindLand(std::string_view id) {
	for (const Land &land : LANDS)
		if (land.id == id)
			return &land;
	return nullptr;
}

} // namespace

Definition::Pack View::PackOf(std::string_view landId) {
	engine::Def<const Land> land = FindLand(landId);
	return land ? land->pack() : nullptr;
}

void View::ShowForPremiumLandId(const std::string &id, bool isGoalComplete) {
	premiumLandId = id;
	engine::Def<const Land> land = FindLand(id);
	if (!land)
		return engine::Log::Error("Premium land Id unknown: " + id);
	// Needs premiumLandId, which is why the id is stored first.
	ShowPrice();
	LandPreview->SetSpriteName(land->picture);
	Object()->SetActive(true);
	PurchaseButton->SetEnabled(isGoalComplete);
	PremiumLandDescription->SetText(engine::Format(
		isGoalComplete ? Script::PremiumLand_Description() : Script::PremiumLand_Description_Locked(), land->squares));
}

void View::ShowPrice() {
	Definition::Pack pack = PackOf(premiumLandId);
	// Update calls this as well, so an id without a pack has to leave the labels as they are.
	if (!pack)
		return;
	PriceText->SetText(pack->LocalizedCost);
	// The timed pack shows "-79%", the others "-58%". The figures are fixed here and aren't worked
	// out from the price.
	DiscountPercentageLabel->SetText(
		engine::Format("-{0}%", pack->CorvaID == "premium_land_2c" ? DISCOUNT_OF_TIMED_OFFER : DISCOUNT));
}

void View::Hide() {
	Object()->SetActive(false);
}

void View::Event_HidePressed() {
	AudioManager::PlayDialogClosedSound();
	Hide();
}

// While purchases are switched off, Billing says so.
void View::Event_PurchaseButtonPressed() {
	Billing::Instance->TryMakePurchase(PackOf(premiumLandId));
	// Goes straight to Hide, so that the closing sound belongs to Event_HidePressed alone.
	Hide();
}

void View::Describe(engine::Description<View> &d) {
	d.Field("PurchaseButton", &View::PurchaseButton);
	d.Field("PriceText", &View::PriceText);
	d.Field("LandPreview", &View::LandPreview);
	d.Field("PremiumLandDescription", &View::PremiumLandDescription);
	d.Field("DiscountPercentageLabel", &View::DiscountPercentageLabel);
	d.Field("premiumLandIcon", &View::premiumLandIcon);
	d.Operation("Event_HidePressed", &View::Event_HidePressed);
	d.Operation("Event_PurchaseButtonPressed", &View::Event_PurchaseButtonPressed);
}
REGISTER_COMPONENT(Component_Lumo_PremiumLand)
