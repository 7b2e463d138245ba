#pragma once

#include "engine/core/Component.h"
#include "engine/time/DateTime.h"
#include "foundation/collections/UberDictionary.h"
#include "ui/dialogs/ModalDialogDefinition.h"

namespace engine {
class Label;
}

class Component_Lumo_DrawnObjectIcon;
class PremiumCurrencyPackDefinition;
struct BundleData;

// Offers a bundle while its countdown runs: what is in it, the time that is left, and the price. It sells for gems
// itself, and hands a price in money on to Billing.
class Modal_TimedBundle : public engine::Component, public IModalDialog {
public:
	using Bundle = std::shared_ptr<BundleData>;

	void InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) override;
	void Hide();
	void OnPurchase();

	static bool IsBabyDragonPack(Bundle bundle);
	// Counts the bundle's things by kind, in the order in which the kinds first appear.
	static UberDictionary<std::string, int> GetItemsAndQuantityFromBundleData(Bundle bundle);
	static int GetPremiumCostForTimedBundle(Bundle bundle);
	// The bundle's row of the catalogue, or none.
	static engine::Def<PremiumCurrencyPackDefinition> GetCurrencyDefinition(Bundle bundle);
	static std::string FormatTimeSpanWithUnits(engine::TimeSpan span);
	// Unlocks the chest that gems have paid for.
	static void AwardGenericBundleContents(Bundle bundle, engine::Def<PremiumCurrencyPackDefinition> pack, int cost);
	// Hands out a bundle that has no chest on the board.
	static void AwardPremiumBundleContents(Bundle bundle);

	static void Describe(engine::Description<Modal_TimedBundle> &d);

private:
	void Awake() override;
	void Update() override;

	void ShowItems();
	void ShowPrice();
	void BuyForGems();
	// The step is sent with the time that the timer of that id has left.
	static void SendOfferStep(const std::string &step, const std::string &id);

	engine::Ref<engine::SceneObject> genericOfferContainer;
	engine::Ref<engine::SceneObject> customOfferContainer;
	engine::Ref<engine::Label> timer;
	engine::Ref<engine::Label> timerLabel;
	engine::Ref<engine::Label> timerLabelCustom;
	engine::Ref<engine::Label> buttonLabel;
	engine::Ref<engine::Label> buttonLabelCustom;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnCurrencyIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnCurrencyIcon_Custom;
	std::vector<engine::Ref<engine::Label>> names;
	std::vector<engine::Ref<Component_Lumo_DrawnObjectIcon>> drawnObjectIcons;
	// These labels tell on the picture of a currency how much of it there is.
	std::vector<engine::Ref<engine::Label>> m_amounts;
	engine::Ref<engine::Label> Discount;

	Bundle _bundleData;
	bool _isGenericOffer = true;
	// The seconds that the labels show.
	double m_shownSeconds = -1;
};
