/*
 * Carries a shop card from the tap to the stored sale, while the derived card decides what a press
 * does, how the object is made and which store is reported. Event_Pressed runs the derived Press;
 * StartPurchase either opens a confirmation or goes on to CompletePurchase, which checks once more
 * and runs the derived Sell within one write. CreateAbovePage, Pay, Celebrate and ShowNameBeside
 * are the steps offered to Sell. SetGoods must come first, since the icons, the payment and the
 * reports read m_kind and m_currency.
 */
#include "economy/shops/ShopLine.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/PurchaseHistoryManager.h"
#include "economy/shops/ShopPages.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/graphics/Camera.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Rarity.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/Track.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/GuiManager.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/dialogs/TapDelay.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"
#include "world/camera/CameraManager.h"

#include <algorithm>
#include <utility>

namespace Script = ScriptLocalization::Script;
using engine::Ref;

namespace {

constexpr float PARTICLE_DEPTH_PUSH = 0.5f;
// Who has bought so shortly before taps on, and knows that the price rises.
constexpr double SECONDS_OF_TAPPING_ON = 0.9;

} // namespace

// ---- The look ----

void ShopLine::SetGoods(engine::Def<MatchObjectDefinition> kind, CurrencyID currency) {
	m_kind = kind;
	m_currency = currency;
	Object()->SetName("Card_" + kind->PrefabName);
	FillNameAndLevel(m_labelName, m_labelLevel);
	m_labelDesc->SetText(kind->DescriptionShort_Base());
}

void ShopLine::FillNameAndLevel(Ref<engine::Label> name, Ref<engine::Label> level) const {
	name->SetText(m_kind->Name());
	if (m_kind->Rarity_)
		m_kind->Rarity_->FormatRarityLabel(name);
	// The empty text clears a level that an earlier kind has left in the label.
	level->SetText(m_kind->HasVisibleLevel() ? Script::ObjectLevelLabel() + " " + engine::ToText(m_kind->VisibleLevel)
											 : "");
}

bool ShopLine::IsRare() const {
	// The comparison is strict, so an Uncommon kind isn't rare, and neither is one without a
	// rarity.
	return m_kind->Rarity_ && m_kind->Rarity_->Rareness > RarityID::Uncommon;
}

void ShopLine::ShowItemIcon() {
	DrawnObject::CreateIcon_ForLumo(m_kind->PrefabName, m_drawnMainIcon, true);
}

void ShopLine::ShowCurrencyIcon() {
	DrawnObject::CreateIcon_ForLumo(Currencies::CurrencyIconPrefabs[m_currency], m_drawnCurrencyIcon, false, true);
}

void ShopLine::SetButtonEnabled(bool isEnabled) {
	// The colour is set only when the state flips, so repeated refreshes stop at this check.
	if (m_button->Enabled() == isEnabled)
		return;
	m_button->SetEnabled(isEnabled);
	m_labelCost->SetColor(isEnabled ? Currencies::Color_CurrencyText : Currencies::Color_CurrencyTextUnaffordable);
}

// ---- From the tap to the sale ----

std::string ShopLine::PriceInSight() const {
	return m_labelCost->Object()->IsActive() ? m_labelCost->Text() : "";
}

// The second click of a double click isn't meant for a price that the first has put there.
void ShopLine::Event_Pressed() {
	// The price has to be read before Press, which may sell and so change or hide the label.
	std::string before = PriceInSight();
	Press();
	if (before.empty()) {
		Get<TapDelay>()->Begin();
	} else if (before != PriceInSight()) {
		double now = engine::Clock::RealNow();
		// The exchange stores the moment of every price change, whether or not a delay begins.
		// Changes at 10.0, 10.5 and 11.0 seconds begin one delay, at 10.0, since the later gaps of
		// 0.5 are below 0.9; a change at 12.5 begins another.
		if (now - std::exchange(m_lastPriceChange, now) > SECONDS_OF_TAPPING_ON)
			Get<TapDelay>()->Begin(SECONDS_FOR_ANOTHER_PRICE);
	}
}

bool ShopLine::IsPurchaseInProgress() const {
	std::shared_ptr<ModalDialogDefinition> confirmation = _purchaseInProgress.lock();
	// A live record isn't enough, as something else may still hold it: the dialog must also be in
	// the popup list, at whatever depth.
	return confirmation && std::ranges::count(PopupManager::ModalDialogs, confirmation) > 0;
}

// The click is reported before anything can refuse it. A price out of reach skips the question and
// goes straight to CompletePurchase, which turns it down.
void ShopLine::StartPurchase() {
	SendFunnelEvent("itemClicked");
	if (HwEventManager::RefusesSale())
		return;
	if (NeedsConfirmation() && Currencies::CanAfford(m_currency, CurrentCost))
		TryConfirmPurchase();
	else
		CompletePurchase();
}

void ShopLine::TryConfirmPurchase() {
	ModalDialogDefinition::Shared confirmation = ModalDialogDefinition::Presets::PurchaseConfirmation(
		Script::Dialog_ConfirmPurchase_Header(),
		engine::Replace(Script::Dialog_ConfirmPurchase_Body(), "{NAME}", m_kind->Name()), m_currency, CurrentCost, true,
		m_kind, true, {this, &ShopLine::CompletePurchase}, {this, &ShopLine::ResetPurchaseInProgressFlag});
	_purchaseInProgress = confirmation;
	PopupManager::Show(confirmation, PopupAdditionMode::STACK);
}

void ShopLine::CompletePurchase() {
	// This comes first, so that none of the early returns below leaves the purchase marked as in
	// progress.
	ResetPurchaseInProgressFlag();
	// The board that is being left is stored already, and would lack the object.
	if (Game::IsChangingScenes)
		return;
	// An event may have come to its end while the question stood.
	if (HwEventManager::RefusesSale())
		return;
	// The balance may have changed while the question stood. For a line that needs no confirmation
	// this is the first check.
	if (Currencies::CanAfford(m_currency, CurrentCost)) {
		Handover::InOneWrite([this] { Sell(); });
		return;
	}
	// Only a price that can't be paid leads here. The card is refreshed for any currency, but just
	// a lack of gems brings the notice and the "fail" event.
	UpdateInfo();
	if (m_currency == CurrencyID::Premium)
		RefuseForLackOfGems();
}

void ShopLine::RefuseForLackOfGems() const {
	Currencies::ShowNotEnoughPremiumCurrency(true);
	SendFunnelEvent("fail");
}

// A click need not end in "success" or "fail": a dismissed question, a refusal by the event
// manager or a lack of another currency sends neither.
void ShopLine::SendFunnelEvent(const char *type) const {
	HwAnalyticsHelper::SendStoreFunnelEvent(StoreType(), type, m_kind, -1, ShopPages::FunnelScreen());
}

// ---- The steps of a sale ----

Ref<DrawnObject> ShopLine::CreateAbovePage(const std::string &prefabName, int pageHeight, bool allowLootOrb) const {
	// Half the page's height above the centre is the middle of what the page leaves free. With a
	// page over the lower 400 of 1000 pixels that is 500 + 200 = 700, midway between 400 and 1000.
	engine::Vec3 onScreen = GuiManager::GetScreenCenterInScreenSpace();
	onScreen.y += float(pageHeight / 2);
	return DrawnObject::CreateInFreeCell(prefabName, PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_ShopBuyImpact),
										 true, allowLootOrb, true, CameraManager::Camera()->ScreenToWorld(onScreen),
										 PARTICLE_DEPTH_PUSH, false);
}

void ShopLine::Pay(EnumEconSpendType reason) const {
	Currencies::Charge(m_currency, CurrentCost, reason, m_kind);
	PurchaseHistoryManager::IncPurchaseCount(m_kind->Name());
	// The lambda holds this and not the price, so CurrentCost must still be the price paid when it
	// runs.
	Handover::Garnish([this] {
		Track::PurchasedStoreOrBuildItem(m_kind->PrefabName, CurrentCost, m_currency);
		SendFunnelEvent("success");
	});
}

void ShopLine::Celebrate(Ref<DrawnObject> bought, int pageHeight) const {
	AudioManager::Play(&AudioManager::SFX_BuyFromShop);
	CameraManager::Instance->SetFollowTarget(bought, true);
	CameraManager::Instance->SetCameraCenterOffset(0, 0, float(pageHeight), 0);
}

// The name comes from the object itself, so it fits even where that is of another kind than the
// card.
void ShopLine::ShowNameBeside(Ref<DrawnObject> bought) {
	FloatingText::CreateInfoText("+" + bought->Definition->Name() + "!", InfoTextColorID::Green, bought,
								 TextAppearLocationID::Right);
}

void ShopLine::Describe(engine::Description<ShopLine> &d) {
	d.Field("m_button", &ShopLine::m_button);
	d.Field("m_drawnMainIcon", &ShopLine::m_drawnMainIcon);
	d.Field("m_drawnCurrencyIcon", &ShopLine::m_drawnCurrencyIcon);
	d.Field("m_labelName", &ShopLine::m_labelName);
	d.Field("m_labelLevel", &ShopLine::m_labelLevel);
	d.Field("m_labelDesc", &ShopLine::m_labelDesc);
	d.Field("m_labelCost", &ShopLine::m_labelCost);
	d.Field("m_rays", &ShopLine::m_rays);
	d.Operation("Event_Pressed", &ShopLine::Event_Pressed);
}
REGISTER_COMPONENT(ShopLine)
