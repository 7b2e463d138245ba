/*
 * Turns a bundle into a dialog with cards, a price and a running countdown, and starts its sale.
 * InitFromDefinition takes the bundle from the record and fills the dialog; Update then refreshes
 * what can change, which is the time and a price in money. Both share _bundleData with the
 * purchase, and a null there means that there is nothing to offer, which makes Update hide the
 * dialog. A price in gems is charged and its bundle awarded from here, while a price in money is
 * handed on to Billing.
 */
#include "economy/bundles/Modal_TimedBundle.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/billing/Billing.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/bundles/BundleData.h"
#include "economy/bundles/ModalTimedBundleDefinition.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogRows.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/dialogs/PopupManager.h"

using engine::Def;
using engine::Ref;
namespace Script = ScriptLocalization::Script;

namespace {

std::string TimeLeftText(const std::string &time) {
	return engine::Format(Script::Daily_Quest__Giver_UI_TimeLeft(), time);
}

// How much a currency among the items is worth, or 0.
int AmountOf(const BundleData &bundle, const std::string &itemID) {
	// Entries of one kind add up: two of 500 give 1000.
	int amount = 0;
	for (const BundleItem &item : bundle.BundleItems)
		if (item.BundleItemID == itemID)
			amount += item.Amount;
	return amount;
}

} // namespace

void Modal_TimedBundle::Awake() {
	// timerLabel keeps these bare words, for its time stands in a label of its own.
	// timerLabelCustom gets words and time together from Update.
	timerLabel->SetText(TimeLeftText(""));
	timerLabelCustom->SetText(TimeLeftText(""));
}

void Modal_TimedBundle::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// Null comes out for a record of another type as well as for no record at all.
	auto *record = dynamic_cast<ModalTimedBundleDefinition *>(definition.get());
	_bundleData = record ? record->bundleData : nullptr;
	if (!_bundleData || _bundleData->BundleItems.empty()) {
		engine::Log::Warning("[Modal_TimedBundle] Tried to show popup without bundle data!");
		// A bundle without items is dropped too, so the later checks need to look at this pointer
		// alone.
		_bundleData = nullptr;
		return;
	}
	_isGenericOffer = !IsBabyDragonPack(_bundleData);
	genericOfferContainer->SetActive(_isGenericOffer);
	customOfferContainer->SetActive(!_isGenericOffer);
	Discount->SetText(engine::Format(Script::Discount_Off(), "85%"));
	ShowItems();
	ShowPrice();
	// The dialog may be filled again for another bundle, and -1 makes Update write its time even
	// if the last one shown was the same.
	m_shownSeconds = -1;
	Update();
	Get<DialogRows>()->LayOut();
}

// Each item has a card, which holds its name. The cards that are left over make room, and so do rows without any.
void Modal_TimedBundle::ShowItems() {
	// The lists of names, icons and amounts run side by side, so a card has the same place in all
	// three. Kinds beyond the last name get no card.
	UberDictionary<std::string, int> counts = GetItemsAndQuantityFromBundleData(_bundleData);
	std::vector<std::string> kinds = counts.Keys();
	for (size_t i = 0; i < names.size(); i++) {
		names[i]->Object()->Parent()->SetActive(i < kinds.size());
		Def<MatchObjectDefinition> kind = i < kinds.size() ? MatchObjectDefinition::TryGetDef(kinds[i]) : nullptr;
		if (!kind)
			continue;
		int count = counts[kinds[i]];
		// Three entries of one kind give its name with " x3", and a single one gives the name
		// alone.
		names[i]->SetText(kind->Name() + (count > 1 ? " x" + engine::ToText(count) : ""));
		int amount = AmountOf(*_bundleData, kinds[i]);
		m_amounts.at(i)->SetText(amount > 0 ? engine::ToText(amount, "n0") : "");
		DrawnObject::CreateIcon_ForLumo(kinds[i], drawnObjectIcons.at(i), false);
	}
	for (Ref<engine::Grid> row : Object()->GetAllBelow<engine::Grid>(true)) {
		// A row may still be hidden from an earlier bundle. It is switched on to be laid out, and
		// hidden again if no cells are left in it.
		row->Object()->SetActive(true);
		row->Reposition();
		row->Object()->SetActive(!row->Cells().empty());
	}
}

void Modal_TimedBundle::ShowPrice() {
	bool forGems = _bundleData->Config.PurchaseType == BundlePurchaseType::GEM;
	// Stays empty when a price in money has no row in the catalogue.
	std::string price;
	if (forGems)
		price = engine::ToText(GetPremiumCostForTimedBundle(_bundleData));
	else if (Def<PremiumCurrencyPackDefinition> pack = GetCurrencyDefinition(_bundleData))
		price = pack->LocalizedCost;
	for (auto [label, icon] :
		 {std::pair(buttonLabel, m_drawnCurrencyIcon), std::pair(buttonLabelCustom, m_drawnCurrencyIcon_Custom)}) {
		label->SetText(price);
		icon->Object()->SetActive(forGems);
		// Without its icon the price stands in the middle of the button.
		if (!forGems)
			label->Object()->SetLocalPosition({0, label->Object()->LocalPosition().y, 0});
	}
	if (forGems)
		DrawnObject::CreateIcon_ForLumo(Currencies::CurrencyIconPrefabs[CurrencyID::Premium], m_drawnCurrencyIcon,
										false);
}

void Modal_TimedBundle::Update() {
	// The queue shows a dialog after filling it, so one without a bundle can hide only now.
	if (!_bundleData)
		return Hide();
	// The mall may name another price while the offer stands.
	if (_bundleData->Config.PurchaseType != BundlePurchaseType::GEM)
		ShowPrice();
	std::shared_ptr<TimerData> countdown = HwServices::GetTimerService()->GetTimer(_bundleData->ID);
	// Update runs far more often than the seconds change, so the texts are built only for a new
	// value. Without a timer they stay as they are.
	if (!countdown || countdown->RemainingTime == m_shownSeconds)
		return;
	m_shownSeconds = countdown->RemainingTime;
	std::string time = FormatTimeSpanWithUnits(engine::TimeSpan::FromSeconds(m_shownSeconds));
	timer->SetText(time);
	timerLabelCustom->SetText(TimeLeftText(time));
}

void Modal_TimedBundle::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

void Modal_TimedBundle::OnPurchase() {
	if (!Get<Component_Lumo_UITransition>()->IsShowing())
		return;
	if (!Game::CanMakePurchase())
		return PopupManager::Show(PurchasesAreOff(), PopupAdditionMode::STACK);
	if (!_bundleData)
		return Globals::RecordException("NullTimedBundleException", "Tried to purchase a null timed bundle!");
	if (_bundleData->Config.PurchaseType == BundlePurchaseType::GEM)
		return BuyForGems();
	Hide();
	// The contents are not given here, for the payment has yet to be made.
	Billing::Instance->TryMakePurchase(GetCurrencyDefinition(_bundleData));
}

void Modal_TimedBundle::BuyForGems() {
	// Nothing has been charged yet if the row turns out to be missing.
	Def<PremiumCurrencyPackDefinition> pack = PremiumCurrencyPackDefinition::DefinitionMap[_bundleData->ID];
	if (!pack)
		return Globals::RecordException("UndefinedTimedBundleException",
										"Bundle ID '" + _bundleData->ID +
											"' was not found in PremiumCurrencyPackDefinition");
	// Worked out once, so that the check, the charge and the event of the sale use the same sum.
	int cost = GetPremiumCostForTimedBundle(_bundleData);
	if (!Currencies::CanAfford(CurrencyID::Premium, cost)) {
		SendOfferStep("purchase_fail", pack->CorvaID);
		return Currencies::ShowNotEnoughPremiumCurrency(false);
	}
	Hide();
	// The charge and the award share one write, so that the gems and what they paid for are saved
	// together.
	Handover::InOneWrite([&] {
		Currencies::Charge(CurrencyID::Premium, cost);
		AwardGenericBundleContents(_bundleData, pack, cost);
	});
}

void Modal_TimedBundle::Describe(engine::Description<Modal_TimedBundle> &d) {
	using View = Modal_TimedBundle;
	d.Field("genericOfferContainer", &View::genericOfferContainer);
	d.Field("customOfferContainer", &View::customOfferContainer);
	d.Field("timer", &View::timer);
	d.Field("timerLabel", &View::timerLabel);
	d.Field("timerLabelCustom", &View::timerLabelCustom);
	d.Field("buttonLabel", &View::buttonLabel);
	d.Field("buttonLabelCustom", &View::buttonLabelCustom);
	d.Field("m_drawnCurrencyIcon", &View::m_drawnCurrencyIcon);
	d.Field("m_drawnCurrencyIcon_Custom", &View::m_drawnCurrencyIcon_Custom);
	d.Field("names", &View::names);
	d.Field("drawnObjectIcons", &View::drawnObjectIcons);
	d.Field("m_amounts", &View::m_amounts);
	d.Field("Discount", &View::Discount);
	d.Operation("Hide", &View::Hide);
	d.Operation("OnPurchase", &View::OnPurchase);
}
REGISTER_COMPONENT(Modal_TimedBundle)
