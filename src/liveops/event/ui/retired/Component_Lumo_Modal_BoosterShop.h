#pragma once

#include "engine/core/Component.h"
#include "foundation/ids/CurrencyID.h"

#include <vector>

namespace engine {
class Label;
}

enum class HwBoosterType { ShovelSelected = 1, BombSelected, SwapperSelected };

// Sells one kind of the competitions' boosters for gems, singly or five at a time. Nothing in the game opens it.
class Component_Lumo_Modal_BoosterShop : public engine::Component {
public:
	void Show(HwBoosterType type);
	void ClosePopup();
	void OnPurchaseSingleClicked() { Purchase(false); }
	void OnPurchaseBundleClicked() { Purchase(true); }
	// The price is in gems, and the currency is the booster's.
	void PurchaseAndCreditBooster(int quantity, int price, CurrencyID currency);

	static void Describe(engine::Description<Component_Lumo_Modal_BoosterShop> &d);

private:
	using Groups = std::vector<engine::Ref<engine::SceneObject>>;

	void Purchase(bool isBundle);

	// Each list has a group for the shovel, the bomb and the swapper.
	Groups m_singles;
	Groups m_bundles;
	Groups m_descriptions;
	Groups m_headers;
	engine::Ref<engine::Label> m_singlePrice;
	engine::Ref<engine::Label> m_bundlePrice;
	HwBoosterType m_selected{};
};
