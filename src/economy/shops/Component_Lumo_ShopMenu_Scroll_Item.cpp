/*
 * Ties a catalogue row to a line of the page, keeps the count of limited purchases and carries out
 * the sale. SetInfo has to come first, because the other methods read the row that it stores.
 * Purchases are counted by prefab name in the list of ShopSaveManager and not in the line, so a
 * line built anew finds the old count. A sale creates the object, pays, raises the price, counts
 * the purchase and only then refreshes the view.
 */
#include "economy/shops/Component_Lumo_ShopMenu_Scroll_Item.h"

#include "app/player/Handover.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/shops/Component_Lumo_ShopMenu.h"
#include "economy/shops/PermaCostIncManager.h"
#include "economy/shops/ShopMenu_ItemDefinition.h"
#include "economy/shops/ShopPages.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Description.h"
#include "engine/core/Template.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/QDConsts.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "save/HwSaveLoad.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/SaveData_Shop.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/hud/HudParts.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;
using Line = Component_Lumo_ShopMenu_Scroll_Item;

namespace {

// The purchases of a kind, made new where there are none yet. Of several entries the last one counts.
SaveData_ShopLimitedItem &PurchasesOf(const std::string &prefabName) {
	// The reference leads to the shared entry and not into the vector, so it stays good when the
	// list grows.
	auto &entries = ShopSaveManager::ShopLimitedItems;
	for (auto entry = entries.rbegin(); entry != entries.rend(); ++entry)
		if ((*entry)->m_prefabId == prefabName)
			return **entry;
	// The new entry is saved at once with a count of 0, so merely showing a limited row can write
	// the save.
	entries.push_back(std::make_shared<SaveData_ShopLimitedItem>(SaveData_ShopLimitedItem{prefabName, 0}));
	HwSaveLoad::SavePlayerData(SaveData_PlayerData::GetSaveDataObject());
	return *entries.back();
}

} // namespace

const CatalogueRow &Line::Row() const {
	return *m_itemDefinition;
}

void Line::SetInfo(engine::Def<ShopMenu_ItemDefinition> row, ShopButtonID view) {
	m_itemDefinition = row;
	m_currentShopFilter = view;
	SetGoods(row->ObjectDef, row->CurrencyType);
	m_drawnMainIcon->SetIconScale(row->IconScaleFactor);
	UpdateInfo();
	// Asked for last, since the icons are shown when the template arrives. If it comes back null,
	// OnTemplateLoaded leaves the icons alone.
	PrefabDB::GetPrefabAsync<engine::Template>(row->PrefabName(), {this, &Line::OnTemplateLoaded});
}

void Line::OnTemplateLoaded(Ref<engine::Template> prefab) {
	if (prefab)
		ShowIcons();
}

// Another line may sell the same kind, and shares its count.
void Line::UpdateInfo() {
	RefreshLimitUI(false);
	CatalogueLine::UpdateInfo();
}

void Line::RefreshLimitUI(bool hasJustBeenPurchased) {
	if (m_itemDefinition->HasLimit()) {
		SaveData_ShopLimitedItem &purchases = PurchasesOf(m_itemDefinition->PrefabName());
		// Adds 1 after a sale and 0 on a plain refresh. With a limit of 3 and 2 bought before, a
		// sale makes the count 3, so 0 are left and the line is sold out.
		purchases.m_totalPurchased += hasJustBeenPurchased;
		int left = m_itemDefinition->Limit - purchases.m_totalPurchased;
		// A line that was already sold out stays so. A saved count above the limit makes the
		// number negative, which is sold out too and hides the label.
		IsSoldOut |= left <= 0;
		QuantityLeftLabel->SetText(engine::Format(ScriptLocalization::Script::Smart_Timed_Shop_Quantity_Left(), left));
	}
	SetShown(QuantityLeftLabel, m_itemDefinition->HasLimit() && !IsSoldOut);
	SetShown(SoldOutContainer, IsSoldOut);
}

void Line::Sell() {
	int height = ShopPages::HeightOfLastView();
	// Creation comes before payment, so without an object nothing is paid and nothing is counted.
	Ref<DrawnObject> bought = CreateAbovePage(m_itemDefinition->PrefabName(), height, true);
	if (!bought)
		return;
	Pay(EnumEconSpendType::BUY_ITEM);
	if (m_itemDefinition->HasPermaCostIncrement())
		PermaCostIncManager::ItemPurchasedWithIncrementTag(m_itemDefinition->PermaIncrementTag,
														   m_itemDefinition->PermaCostIncrement);
	// The one place that counts a sale. UpdateInfo passes false, so later refreshes add nothing.
	RefreshLimitUI(true);
	// The new object would only count in the next frame, and a second tap would buy at the old price.
	DrawnObject::InitializeNewborns();
	Component_Lumo_ShopMenu::RefreshCurrentlyShowingMenuItems();
	Currencies::UpdateShopPips();
	Handover::Garnish([&] {
		ShowNameBeside(bought);
		Celebrate(bought, height);
	});
}

const char *Line::StoreType() const {
	// A view other than the egg view, NONE included, is reported as the shop.
	return m_currentShopFilter == ShopButtonID::EggShop ? QDConsts::STORE_TYPE__EGG : QDConsts::STORE_TYPE__SHOP;
}

void Line::PlayUnlockFanfare() const {
	AudioManager::Play(&AudioManager::SFX_LevelComplete_1);
}

void Line::Describe(engine::Description<Line> &d) {
	d.Base<CatalogueLine>();
	d.Field("QuantityLeftLabel", &Line::QuantityLeftLabel);
	d.Field("SoldOutContainer", &Line::SoldOutContainer);
}
REGISTER_COMPONENT(Component_Lumo_ShopMenu_Scroll_Item)
