#pragma once

#include "economy/shops/ShopButtonID.h"
#include "economy/shops/ShopLine.h"

#include <vector>

class TimedShopMenu_ItemDefinition;

// One offer of the merchant. It has three faces: the goods, sold out, and the mystery that a first tap reveals.
class Component_Lumo_TimedShopMenu_Scroll_Item : public ShopLine {
public:
	void SetInfo(engine::Def<TimedShopMenu_ItemDefinition> row, bool isMysteryLocked);
	void UpdateInfo() override;
	void UpdateCost();
	void SetMysteryItemLocked(bool isLocked);

	static void Describe(engine::Description<Component_Lumo_TimedShopMenu_Scroll_Item> &d);

	engine::Def<TimedShopMenu_ItemDefinition> m_itemDefinition;
	// Only the store's funnel reads it.
	ShopButtonID m_currentShopFilter = ShopButtonID::NONE;

private:
	void Press() override;
	void Sell() override;
	const char *StoreType() const override;
	// An offer that costs nothing is taken without a question.
	bool NeedsConfirmation() const override { return ShopLine::NeedsConfirmation() && CurrentCost != 0; }
	// 0 as well for an offer that has left the stock.
	int QuantityLeft() const;

	engine::Ref<engine::SceneObject> m_mysteryContainer;
	engine::Ref<engine::SceneObject> m_buyableContainer;
	engine::Ref<engine::SceneObject> m_soldOutContainer;
	engine::Ref<engine::Label> m_labelSoldOutName;
	engine::Ref<engine::Label> m_labelSoldOutLevel;
	engine::Ref<engine::Label> m_labelQuantityLeft;
	bool m_isMysteryLocked = false;
};

// Stands for the mystery offer until the three others are sold out, with a tick for each that is.
class Component_Lumo_TimedShopMenu_Mystery_Item : public engine::Component {
public:
	void RefreshTicks();

	static void Describe(engine::Description<Component_Lumo_TimedShopMenu_Mystery_Item> &d);

private:
	std::vector<engine::Ref<engine::SceneObject>> m_ticks;
};
