/*
 * Sells the selected booster for premium currency. Show remembers the kind, switches on its
 * groups, writes its prices and opens the window. A purchase button looks the goods up again from
 * the remembered kind, so Show has to come first. The purchase then closes the window and either
 * reports too little currency or charges the price and credits the boosters.
 */
#include "liveops/event/ui/retired/Component_Lumo_Modal_BoosterShop.h"

#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/sound/AudioManager.h"

#include <optional>

using View = Component_Lumo_Modal_BoosterShop;

namespace {

constexpr int BUNDLE_SIZE = 5;

struct Goods {
	CurrencyID booster;
	// The bundle's price is for all five together and isn't multiplied by the quantity.
	int singlePrice, bundlePrice;
};
// What is sold while no known booster is selected.
constexpr Goods FALLBACK = {CurrencyID::Booster_Shovel, 5, 5};

std::optional<Goods> GoodsOf(HwBoosterType type) {
	using namespace Currencies;
	switch (type) {
	case HwBoosterType::ShovelSelected:
		return Goods{CurrencyID::Booster_Shovel, k_PremiumCostShovel, k_PremiumCostBundleShovel};
	case HwBoosterType::BombSelected:
		return Goods{CurrencyID::Booster_Bomb, k_PremiumCostBomb, k_PremiumCostBundleBomb};
	case HwBoosterType::SwapperSelected:
		return Goods{CurrencyID::Booster_Swapper, k_PremiumCostSwapper, k_PremiumCostBundleSwapper};
	}
	// Reached by a value without a name, such as the 0 that m_selected holds before the first
	// Show.
	return std::nullopt;
}

} // namespace

void View::Show(HwBoosterType type) {
	m_selected = type;
	// The kinds count from 1 and the lists from 0, so the bomb, with value 2, has the group at
	// index 1. Each list has to keep the order of the enum. An unknown kind hides all groups and
	// leaves the prices as they were.
	for (const Groups *groups : {&m_singles, &m_bundles, &m_descriptions, &m_headers})
		for (size_t i = 0; i < groups->size(); i++)
			(*groups)[i]->SetActive(HwBoosterType(i + 1) == type);
	if (std::optional<Goods> goods = GoodsOf(type)) {
		m_singlePrice->SetText(engine::ToText(goods->singlePrice));
		m_bundlePrice->SetText(engine::ToText(goods->bundlePrice));
	}
	Get<Component_Lumo_UITransition>()->Show();
}

void View::ClosePopup() {
	Get<Component_Lumo_UITransition>()->Hide();
}

void View::Purchase(bool isBundle) {
	Goods goods = GoodsOf(m_selected).value_or(FALLBACK);
	// A click while the window isn't showing buys nothing.
	if (Get<Component_Lumo_UITransition>()->IsShowing())
		PurchaseAndCreditBooster(isBundle ? BUNDLE_SIZE : 1, isBundle ? goods.bundlePrice : goods.singlePrice,
								 goods.booster);
}

void View::PurchaseAndCreditBooster(int quantity, int price, CurrencyID currency) {
	// Comes before the test, so the window closes whether or not the player can pay.
	ClosePopup();
	// Leaves before anything is charged or credited.
	if (!Currencies::CanAfford(CurrencyID::Premium, price)) {
		Currencies::ShowNotEnoughPremiumCurrency(false);
		return;
	}
	Currencies::Charge(CurrencyID::Premium, price, EnumEconSpendType::BOOSTER_PURCHASE);
	AudioManager::Play(&AudioManager::SFX_BuyFromShop);
	Currencies::Credit(currency, quantity);
}

void View::Describe(engine::Description<View> &d) {
	d.Field("singles", &View::m_singles);
	d.Field("bundles", &View::m_bundles);
	d.Field("descriptions", &View::m_descriptions);
	d.Field("headers", &View::m_headers);
	d.Field("singlePrice", &View::m_singlePrice);
	d.Field("bundlePrice", &View::m_bundlePrice);
	d.Operation("ClosePopup", &View::ClosePopup);
	d.Operation("OnPurchaseSingleClicked", &View::OnPurchaseSingleClicked);
	d.Operation("OnPurchaseBundleClicked", &View::OnPurchaseBundleClicked);
}
REGISTER_COMPONENT(Component_Lumo_Modal_BoosterShop)
