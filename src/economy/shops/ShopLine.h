#pragma once

#include "engine/core/Component.h"
#include "foundation/ids/CurrencyID.h"
#include "foundation/ids/EconReasons.h"

#include <memory>
#include <string>

class Component_Lumo_DrawnObjectIcon;
class DrawnObject;
class MatchObjectDefinition;
class ModalDialogDefinition;
namespace engine {
class Button;
class Label;
} // namespace engine

// A card in one of the shop's pages, which shows a kind and its price, and sells it. A price in gems is confirmed
// first. The object lands in view above the page, and is stored in one write with its price.
class ShopLine : public engine::Component {
public:
	// For so long no tap buys where the last one has put another price. That is longer than a double click takes, and
	// shorter than the pause of who buys twice a second.
	static constexpr float SECONDS_FOR_ANOTHER_PRICE = 0.28f;

	// Shows the price, and whether the line takes a tap, as they are now.
	virtual void UpdateInfo() = 0;
	void Event_Pressed();
	void TryConfirmPurchase();
	// Asks the wallet once more, and sells.
	void CompletePurchase();
	void ResetPurchaseInProgressFlag() { _purchaseInProgress.reset(); }

	static void Describe(engine::Description<ShopLine> &d);

	// The price that is shown, which is the one that a purchase takes.
	int CurrentCost = 0;

protected:
	// What a tap does to the line as it is now.
	virtual void Press() = 0;
	// Makes the object, charges for it and counts the purchase, all within the one write.
	virtual void Sell() = 0;
	// The shop, as the store's funnel names it.
	virtual const char *StoreType() const = 0;
	virtual bool NeedsConfirmation() const { return m_currency == CurrencyID::Premium; }

	// Says what the line sells, and fills the name, the level and the description.
	void SetGoods(engine::Def<MatchObjectDefinition> kind, CurrencyID currency);
	void FillNameAndLevel(engine::Ref<engine::Label> name, engine::Ref<engine::Label> level) const;
	bool IsRare() const;
	void ShowItemIcon();
	void ShowCurrencyIcon();
	// The price takes the colour that goes with it.
	void SetButtonEnabled(bool isEnabled);

	// Tells whether the confirmation is open, or waits below another dialog.
	bool IsPurchaseInProgress() const;
	void StartPurchase();
	// The steps of a sale. The height is that of the page, in pixels of the screen.
	engine::Ref<DrawnObject> CreateAbovePage(const std::string &prefabName, int pageHeight, bool allowLootOrb) const;
	void Pay(EnumEconSpendType reason) const;
	void Celebrate(engine::Ref<DrawnObject> bought, int pageHeight) const;
	static void ShowNameBeside(engine::Ref<DrawnObject> bought);

	engine::Def<MatchObjectDefinition> m_kind;
	CurrencyID m_currency = CurrencyID::NONE;

	engine::Ref<engine::Button> m_button;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnMainIcon;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_drawnCurrencyIcon;
	engine::Ref<engine::Label> m_labelName;
	engine::Ref<engine::Label> m_labelLevel;
	engine::Ref<engine::Label> m_labelDesc;
	engine::Ref<engine::Label> m_labelCost;
	engine::Ref<engine::SceneObject> m_rays;

private:
	// Empty while the line shows none.
	std::string PriceInSight() const;
	void SendFunnelEvent(const char *type) const;
	void RefuseForLackOfGems() const;

	// The moment at which a purchase has last changed the price.
	double m_lastPriceChange = 0;
	// The record of the confirmation, whose life tells whether it is still there: some ways of ending it call nobody
	// back.
	std::weak_ptr<ModalDialogDefinition> _purchaseInProgress;
};
