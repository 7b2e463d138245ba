#pragma once

#include "economy/shops/CatalogueLine.h"
#include "economy/shops/ShopButtonID.h"

class ShopMenu_ItemDefinition;
namespace engine {
class Template;
}

// A line of the chest or the egg view. On a full board what it sells comes in a loot orb.
class Component_Lumo_ShopMenu_Scroll_Item : public CatalogueLine {
public:
	void SetInfo(engine::Def<ShopMenu_ItemDefinition> row, ShopButtonID view);
	void UpdateInfo() override;
	// Shows how many are left of a limited row, after counting the purchase if there was one.
	void RefreshLimitUI(bool hasJustBeenPurchased);
	const CatalogueRow &Row() const override;

	static void Describe(engine::Description<Component_Lumo_ShopMenu_Scroll_Item> &d);

	engine::Def<ShopMenu_ItemDefinition> m_itemDefinition;
	ShopButtonID m_currentShopFilter = ShopButtonID::NONE;

private:
	void Sell() override;
	const char *StoreType() const override;
	void PlayUnlockFanfare() const override;
	void OnTemplateLoaded(engine::Ref<engine::Template> prefab);

	engine::Ref<engine::Label> QuantityLeftLabel;
	engine::Ref<engine::SceneObject> SoldOutContainer;
};
