/*
 * Fills one row of the gem store from its pack and handles the taps on it. SetInfo stores the pack
 * and draws everything; later only UpdateInfo and SetSoldOutAndSpecialStateIfApplicable run again,
 * for new prices and for purchases made since. A tap on the button leads to the purchase, or to a
 * confirmation for a subscription, and closes the store. A tap on a bonus object closes it too,
 * shows a dialog about the object, and has Event_ItemInfoClosed bring the store back.
 */
#include "economy/billing/Component_Lumo_PremiumMenuScrollItem.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/billing/Billing.h"
#include "economy/billing/Component_Lumo_PremiumCurrencyMenu.h"
#include "economy/billing/DailyPass.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/billing/StoreFunnel.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "world/map/WorldMap_UIEventHandler.h"

namespace Script = ScriptLocalization::Script;
using Menu = Component_Lumo_PremiumCurrencyMenu;
using Row = Component_Lumo_PremiumMenuScrollItem;

// ---- What it shows ----

bool Row::IsSoldOut(Pack pack) {
	// For a subscription it matters only whether a pass exists; its days left aren't looked at.
	return (pack->LimitToOne && ShopSaveManager::HardCoinEverPurchased(pack)) ||
		   (pack->IsSubscription() && DailyPass::Instance);
}

void Row::SetInfo(Pack pack) {
	// Has to come first, since all the steps below read the pack from this member.
	m_packDefinition = pack;
	UpdateInfo();
	ShowAmount();
	SetSoldOutAndSpecialStateIfApplicable();
	SetValueStamp();
	// A holder that already has a picture keeps it, so a second call doesn't draw another over it.
	if (!m_mainIcon->HasDrawnObject() && !pack->IconPrefab().empty())
		DrawnObject::CreateIcon_ForLumo(pack->IconPrefab(), m_mainIcon, true);
	ShowBonusItems();
}

void Row::UpdateInfo() {
	m_cost->SetText(m_packDefinition->LocalizedCost);
	m_productName->SetText(m_packDefinition->LocalizedProductName);
}

// The two labels exclude each other. A subscription of 30 days with 50 gems shows 30, the word for
// days and "x 50"; a plain pack of 500 shows "+500".
void Row::ShowAmount() {
	bool isDaily = m_packDefinition->IsSubscription();
	std::string gems = engine::ToText(m_packDefinition->NumberOfGems, "n0");
	SetShown(m_premiumCurrencyAmount, !isDaily);
	SetShown(m_premiumCurrencyAmount_small, isDaily);
	if (isDaily)
		m_premiumCurrencyAmount_small->SetText(engine::ToText(m_packDefinition->SubscriptionDays) + " " +
											   Script::Days() + " x " + gems);
	else
		m_premiumCurrencyAmount->SetText("+" + gems);
}

void Row::SetValueStamp() {
	SetShown(m_valueStamp, m_packDefinition->HasValueStamp());
	if (m_packDefinition->HasValueStamp())
		m_valueLabel->SetText(engine::Format(Script::ValueMultiple(), m_packDefinition->ValueStampText));
}

void Row::SetSoldOutAndSpecialStateIfApplicable() {
	bool isSoldOut = IsSoldOut(m_packDefinition);
	// The sold-out mark takes precedence over the caption, so a row never shows both.
	bool hasCaption = !isSoldOut && !m_packDefinition->SizzleTextLocKey.empty();
	SetShown(m_sizzleLabelObj, hasCaption);
	if (hasCaption)
		m_sizzleLabel->SetText(ScriptLocalization::Get(m_packDefinition->SizzleTextLocKey));

	bool isSpecial = m_packDefinition->LimitToOne || m_packDefinition->IsSubscription();
	SetShown(m_starEmblem, isSpecial);
	if (isSpecial) {
		m_button->SetNormalSprite(m_specialButtonSprite);
		// The tint would also lie over the grey of a button that is switched off.
		m_button->SetNormalColor(isSoldOut || !m_button->Enabled() ? engine::Color{1, 1, 1, 1} : k_colorDarkPurple);
	}
	SetShown(m_soldOut, isSoldOut);
	if (isSoldOut)
		m_button->SetEnabled(false);
}

void Row::ShowBonusItems() {
	// State 0 shows the decoration of an empty bundle, and every other state the label for bonus
	// objects. Only state 1 goes on to fill the places.
	int state = BrightmarrowAppConfig::PREMIUM_SHOP_2_STATE();
	SetShown(m_emptyBundleDecor, state == 0);
	SetShown(m_bonusObjectLabel, state != 0);
	if (state != 1)
		return;
	// Moves on only for items that have a definition, so skipped ones leave no gap: with an
	// unknown item before one of amount 3, the latter takes place 0 and shows " x3". A bundle may
	// hold no more known items than there are places, or at() throws.
	size_t slot = 0;
	for (const BundleItem &item : m_packDefinition->BundleItems) {
		if (!MatchObjectDefinition::Definitions.ContainsKey(item.BundleItemID))
			continue;
		names.at(slot)->SetText(item.Amount > 1 ? " x" + engine::ToText(item.Amount) : "");
		// Switched on before the picture is made, because pictures are fitted only into what is
		// active.
		drawnObjectIcons.at(slot)->Object()->Parent()->SetActive(true);
		DrawnObject::CreateIcon_ForLumo(item.BundleItemID, drawnObjectIcons[slot], false, true,
										RenderQueueModifierID::BACK);
		slot++;
	}
	// Places that are left over lose the text that their labels came with.
	for (; slot < names.size(); slot++)
		names[slot]->SetText("");
}

// ---- What the player does ----

void Row::Event_Pressed() {
	// A store that fades takes no more orders.
	if (!Billing::Ready() || !Menu::IsShowing())
		return;
	// Sent before the ways part, so that it counts packs and subscriptions alike.
	SendGemStoreStep(QDConsts::STORE_FUNNEL_EVENT_TYPE__ITEM_CLICKED, m_packDefinition);
	// A plain pack goes to Billing at once. A subscription is first confirmed in a panel of
	// whichever HUD is present.
	if (!m_packDefinition->IsSubscription())
		Billing::Instance->TryMakePurchase(m_packDefinition);
	else if (Game::InWorld())
		WorldMap_UIEventHandler::Instance()->ShowForPremiumCurrencySubscription(m_packDefinition);
	else
		InLevel_UIEventHandler::Instance()->ShowDailyPassConfirmation(m_packDefinition);
	Menu::HideMenu();
}

void Row::BonusItemPressed(size_t index) {
	// A place beyond the end of the bundle ignores the tap.
	if (Menu::IsShowing() && index < m_packDefinition->BundleItems.size())
		ShowInfoForBonusItem(m_packDefinition->BundleItems[index]);
}

void Row::ShowInfoForBonusItem(const BundleItem &item) {
	// Other types have no object to describe, and the store stays open for them.
	if (item.Type != BundleItemType::IN_GAME_ITEM && item.Type != BundleItemType::MONSTER)
		return;
	// Looked up before the store is hidden, so an unknown object is reported without closing it.
	auto *found = MatchObjectDefinition::Definitions.TryGetValue(item.BundleItemID);
	if (!found)
		return Globals::ReportError("Cannot find Definition for item: " + item.BundleItemID);
	engine::Def<MatchObjectDefinition> kind = *found;
	std::string body;
	// The level, if the object shows one, gets a line of its own above the power of a monster or
	// the description of anything else.
	if (kind->HasVisibleLevel())
		body = engine::Format(Script::ObjectLevelLabel_WithNumber(), kind->VisibleLevel) + "\n";
	body += item.Type == BundleItemType::MONSTER || kind->IsAMonsterDef()
				? Script::DragonPower() + ": " + engine::ToText(kind->DragonPower)
				: kind->DescriptionShort_Base();
	Menu::HideMenu();
	PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
						   kind->Name(), body, Script::Button_Okay(), true, kind, true, Event_ItemInfoClosed, nullptr),
					   PopupAdditionMode::STACK);
}

void Row::Event_ItemInfoClosed() {
	// Takes the same way as a tap, including the wait for the mall.
	Menu::TriggerMenu(false);
}

void Row::Describe(engine::Description<Row> &d) {
	d.Field("m_button", &Row::m_button);
	d.Field("m_specialButtonSprite", &Row::m_specialButtonSprite);
	d.Field("m_mainIcon", &Row::m_mainIcon);
	d.Field("m_premiumCurrencyAmount", &Row::m_premiumCurrencyAmount);
	d.Field("m_premiumCurrencyAmount_small", &Row::m_premiumCurrencyAmount_small);
	d.Field("m_productName", &Row::m_productName);
	d.Field("m_cost", &Row::m_cost);
	d.Field("names", &Row::names);
	d.Field("drawnObjectIcons", &Row::drawnObjectIcons);
	d.Field("m_sizzleLabelObj", &Row::m_sizzleLabelObj);
	d.Field("m_sizzleLabel", &Row::m_sizzleLabel);
	d.Field("m_starEmblem", &Row::m_starEmblem);
	d.Field("m_soldOut", &Row::m_soldOut);
	d.Field("m_bonusObjectLabel", &Row::m_bonusObjectLabel);
	d.Field("m_emptyBundleDecor", &Row::m_emptyBundleDecor);
	d.Field("m_valueStamp", &Row::m_valueStamp);
	d.Field("m_valueLabel", &Row::m_valueLabel);
	d.Operation("Event_Pressed", &Row::Event_Pressed);
	// These three differ only in the index that they hand to BonusItemPressed, 0 to 2.
	d.Operation("Event_BonusItem_1_Pressed", &Row::Event_BonusItem_1_Pressed);
	d.Operation("Event_BonusItem_2_Pressed", &Row::Event_BonusItem_2_Pressed);
	d.Operation("Event_BonusItem_3_Pressed", &Row::Event_BonusItem_3_Pressed);
}
REGISTER_COMPONENT(Component_Lumo_PremiumMenuScrollItem)
