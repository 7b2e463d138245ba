#pragma once

#include "engine/core/Color.h"
#include "engine/core/Component.h"

#include <string>
#include <vector>

class Component_Lumo_DrawnObjectIcon;
class PremiumCurrencyPackDefinition;
struct BundleItem;
namespace engine {
class Button;
class Label;
} // namespace engine

// One pack in the gem store: its gems, the objects that come with them, and the button with its price.
class Component_Lumo_PremiumMenuScrollItem : public engine::Component {
public:
	using Pack = engine::Def<PremiumCurrencyPackDefinition>;

	// The button of what can't be bought again at once.
	static constexpr engine::Color k_colorDarkPurple{0.453f, 0.453f, 1, 1};

	// A pack that is limited to one and was bought, or a subscription while a pass runs.
	static bool IsSoldOut(Pack pack);

	void SetInfo(Pack pack);
	// Shows the price and title that the pack has now.
	void UpdateInfo();
	void SetValueStamp();
	void SetSoldOutAndSpecialStateIfApplicable();
	void UpdateAfterMenuReopened() { SetSoldOutAndSpecialStateIfApplicable(); }

	void Event_Pressed();
	void Event_BonusItem_1_Pressed() { BonusItemPressed(0); }
	void Event_BonusItem_2_Pressed() { BonusItemPressed(1); }
	void Event_BonusItem_3_Pressed() { BonusItemPressed(2); }
	// The store gives way to the object's description, and opens again after it.
	static void ShowInfoForBonusItem(const BundleItem &item);
	static void Event_ItemInfoClosed();

	static void Describe(engine::Description<Component_Lumo_PremiumMenuScrollItem> &d);

	Pack m_packDefinition;

private:
	void ShowAmount();
	void ShowBonusItems();
	void BonusItemPressed(size_t index);

	engine::Ref<engine::Button> m_button;
	// A pale picture for the button, on which the purple shows.
	std::string m_specialButtonSprite;
	engine::Ref<Component_Lumo_DrawnObjectIcon> m_mainIcon;
	engine::Ref<engine::Label> m_premiumCurrencyAmount;
	engine::Ref<engine::Label> m_premiumCurrencyAmount_small;
	engine::Ref<engine::Label> m_productName;
	engine::Ref<engine::Label> m_cost;
	// The three places for bonus objects: their counts and their pictures.
	std::vector<engine::Ref<engine::Label>> names;
	std::vector<engine::Ref<Component_Lumo_DrawnObjectIcon>> drawnObjectIcons;
	engine::Ref<engine::SceneObject> m_sizzleLabelObj;
	engine::Ref<engine::Label> m_sizzleLabel;
	engine::Ref<engine::SceneObject> m_starEmblem;
	engine::Ref<engine::SceneObject> m_soldOut;
	engine::Ref<engine::SceneObject> m_bonusObjectLabel;
	engine::Ref<engine::SceneObject> m_emptyBundleDecor;
	engine::Ref<engine::SceneObject> m_valueStamp;
	engine::Ref<engine::Label> m_valueLabel;
};
