/*
 * Shows a row of the stock in the face that its saved entry calls for, and sells it. SetInfo has
 * to come first, since the other methods read its row. The number left is worked out from the
 * entry each time, so an offer keeps no count of its own. A sale refreshes the whole page, because
 * the last of the three ordinary offers to sell out also frees the mystery offer. The panel that
 * stands in for that offer reads the same entries for its ticks.
 */
#include "economy/shops/Component_Lumo_TimedShopMenu_Scroll_Item.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/Component_Lumo_TimedShopMenu.h"
#include "economy/shops/ShopPages.h"
#include "economy/shops/ShopSaveManager.h"
#include "economy/shops/TimedShopMenu_ItemDefinition.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/QDConsts.h"
#include "foundation/text/ScriptLocalization.h"
#include "save/records/SaveData_Shop.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"

#include <algorithm>

namespace Script = ScriptLocalization::Script;
using engine::Ref;
using MysteryPanel = Component_Lumo_TimedShopMenu_Mystery_Item;
using Offer = Component_Lumo_TimedShopMenu_Scroll_Item;

void Offer::SetInfo(engine::Def<TimedShopMenu_ItemDefinition> row, bool isMysteryLocked) {
	m_itemDefinition = row;
	SetGoods(row->ObjectDef, row->CurrencyType);
	FillNameAndLevel(m_labelSoldOutName, m_labelSoldOutLevel);
	ShowItemIcon();
	ShowCurrencyIcon();
	// Comes last, for it runs UpdateInfo, which needs the row and the goods set above.
	SetMysteryItemLocked(isMysteryLocked);
}

int Offer::QuantityLeft() const {
	std::shared_ptr<SaveData_TimedShopEntry> entry =
		ShopSaveManager::GetSaveDataForTimedShopDefinition(m_itemDefinition);
	// A limit of 3 with 1 bought leaves 2. The floor of 0 matters to callers, which test for
	// exactly 0.
	return entry ? std::max(0, entry->m_saleLimit - entry->m_timesPurchased) : 0;
}

void Offer::UpdateInfo() {
	SetShown(this, bool(ShopSaveManager::GetSaveDataForTimedShopDefinition(m_itemDefinition)));
	// One of the three containers shows at a time, and sold out wins over the mystery. With 0 left
	// the sold out face shows even if the offer is still locked. With some left, the lock decides
	// between the mystery and the goods.
	bool isSoldOut = QuantityLeft() == 0;
	bool isHidden = m_isMysteryLocked && !isSoldOut;
	SetShown(m_mysteryContainer, isHidden);
	SetShown(m_buyableContainer, !isHidden && !isSoldOut);
	SetShown(m_soldOutContainer, isSoldOut);
	SetShown(m_drawnMainIcon, !isHidden);
	SetShown(m_rays, !isHidden && !isSoldOut && IsRare());
	m_labelQuantityLeft->SetText(engine::Format(Script::Smart_Timed_Shop_Quantity_Left(), QuantityLeft()));

	// The label and the button below both read CurrentCost, so it is brought up to date first.
	UpdateCost();
	m_labelCost->SetText(CurrentCost < 1 ? Script::FreeExclamation() : engine::ToText(CurrentCost, "n0"));
	// A price in gems that is too high leads to the gem store.
	SetButtonEnabled(m_currency == CurrencyID::Premium ? Game::CanMakePurchase()
													   : Currencies::CanAfford(m_currency, CurrentCost));
}

void Offer::UpdateCost() {
	CurrentCost = m_itemDefinition->GetCurrentCost();
}

void Offer::SetMysteryItemLocked(bool isLocked) {
	m_isMysteryLocked = isLocked;
	UpdateInfo();
}

void Offer::Press() {
	// Nothing left or a purchase under way makes the tap do nothing, so a quick second tap starts
	// no second purchase.
	if (QuantityLeft() == 0 || IsPurchaseInProgress())
		return;
	// The tap that reveals the mystery costs nothing. Buying takes another one.
	if (m_isMysteryLocked)
		SetMysteryItemLocked(false);
	else
		StartPurchase();
}

void Offer::Sell() {
	int height = ShopPages::HeightOfLastView();
	// Made before payment, so that a failed creation costs the player nothing and leaves the stock
	// as it was.
	Ref<DrawnObject> bought = CreateAbovePage(m_itemDefinition->PrefabName, height, true);
	if (!bought)
		return;
	Pay(EnumEconSpendType::BUY_ITEM_MIRT);
	// Has to precede the update of the page, which reads the entries to choose the faces and to
	// see whether the mystery panel gives way.
	ShopSaveManager::PurchaseSmartTimedShopItem(m_itemDefinition);
	Component_Lumo_TimedShopMenu::UpdateAllMenuItems();
	// The new object may raise the prices of other pages.
	DrawnObject::InitializeNewborns();
	Currencies::UpdateShopPips();
	Handover::Garnish([&] {
		ShowNameBeside(bought);
		Celebrate(bought, height);
	});
}

const char *Offer::StoreType() const {
	return m_currentShopFilter == ShopButtonID::EggShop ? QDConsts::STORE_TYPE__EGG : QDConsts::STORE_TYPE__SHOP;
}

void Offer::Describe(engine::Description<Offer> &d) {
	d.Base<ShopLine>();
	d.Field("m_mysteryContainer", &Offer::m_mysteryContainer);
	d.Field("m_buyableContainer", &Offer::m_buyableContainer);
	d.Field("m_soldOutContainer", &Offer::m_soldOutContainer);
	d.Field("m_labelSoldOutName", &Offer::m_labelSoldOutName);
	d.Field("m_labelSoldOutLevel", &Offer::m_labelSoldOutLevel);
	d.Field("m_labelQuantityLeft", &Offer::m_labelQuantityLeft);
	d.Field("m_currentShopFilter", &Offer::m_currentShopFilter);
}
REGISTER_COMPONENT(Component_Lumo_TimedShopMenu_Scroll_Item)

void MysteryPanel::RefreshTicks() {
	// A tick's place in the list is the position of its offer in the stock. A position without an
	// entry doesn't count as sold out, so its tick stays hidden.
	for (size_t position = 0; position < m_ticks.size(); position++)
		SetShown(m_ticks[position], Component_Lumo_TimedShopMenu::IsSoldOut(position));
}

void MysteryPanel::Describe(engine::Description<MysteryPanel> &d) {
	d.Field("m_ticks", &MysteryPanel::m_ticks);
}
REGISTER_COMPONENT(Component_Lumo_TimedShopMenu_Mystery_Item)
