/*
 * Runs the two popups that sell something after an event's end, both on top of the live event
 * dialog's track. InitTrack casts the definition, keeps it in m_popup and lays out the track from
 * its saved event; nothing that reads m_popup may run in InitFromDefinition before that succeeds.
 * Purchases, spins, collecting and closing are passed to the definition, which holds the results,
 * while the views keep what is on screen, such as the count of turning wheels.
 */
#include "liveops/event/ui/EndOfEventPopups.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/UISprite.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/event/ui/EventRewardPopupDefinition.h"
#include "liveops/event/ui/RewardDiscs.h"
#include "save/records/SaveData_Retention.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/hud/HudParts.h"

using engine::Format;
using engine::Ref;
using DoubleItems = Component_Lumo_ModalLiveEvent_DoubleItems;
using Upsell = Component_Lumo_ModalLiveEvent_Upsell;
namespace Script = ScriptLocalization::Script;

namespace {

// Half the distance of two slots: for each one that is hidden, the others move by this much to stay in the middle.
constexpr float SHIFT_PER_HIDDEN_SLOT = 73.75f;

} // namespace

// ---- Both ----

bool EndOfEventPopup::InitTrack(std::shared_ptr<ModalDialogDefinition> definition, bool withSlots) {
	// The cast gives null for another kind of definition. The tap handlers test m_popup for that
	// case.
	m_popup = std::dynamic_pointer_cast<EventRewardPopupDefinition>(definition);
	if (!m_popup)
		return false;
	m_popup->MarkSeen();
	// The back button leads straight to HidePopup, without the question that OnCloseClicked asks.
	Object()->GetOrAdd<Component_Lumo_CloseWithBackButton>()->HideCallback = {this, &EndOfEventPopup::HidePopup};
	InitProgressDividers(m_popup->EventSave->m_rewardProgressThresholds, !withSlots);
	InitRewards(m_popup->EventSave->m_rewardIds, false, withSlots);
	SetShown(m_currencyIcon, false);
	SetProgress(m_popup->position.tier, m_popup->position.current, m_popup->position.target);
	return true;
}

bool EndOfEventPopup::CanPay(int gems) {
	if (Currencies::CanAfford(CurrencyID::Premium, gems))
		return true;
	Currencies::ShowNotEnoughPremiumCurrency(false);
	return false;
}

// The question destroys this view, so its answer goes to the definition.
void EndOfEventPopup::OnCloseClicked() {
	if (!IsShowing())
		return;
	if (!m_popup) {
		Hide();
		return;
	}
	// The lambda holds its own shared pointer, because m_popup is destroyed along with the view.
	PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
						   "", Script::Thanksgiving_End_of_Event_Offer2_Confirm_Exit(), Script::Button_Okay(), true,
						   [popup = m_popup] { popup->Close(); }),
					   PopupAdditionMode::STACK);
}

void EndOfEventPopup::HidePopup() {
	Hide();
	m_popup->Close();
}

void EndOfEventPopup::Describe(engine::Description<EndOfEventPopup> &d) {
	d.Base<Component_Lumo_ModalLiveEvent>();
	d.Field("itemDescription", &EndOfEventPopup::m_itemDescription);
	d.Field("price", &EndOfEventPopup::m_price);
	d.Operation("OnCloseClicked", &EndOfEventPopup::OnCloseClicked);
}
REGISTER_COMPONENT(EndOfEventPopup)

// ---- The upsell ----

void Upsell::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	if (!InitTrack(definition, false))
		return;
	m_title->SetText(Format(Script::Thanksgiving_End_of_Event_Title(), m_popup->EventSave->m_eventName));
	// A share of 1 out of 1 fills the whole next tier. With a width of 400, four tiers and one
	// done, the preview ends at 200, while the real progress stops somewhere between 100 and 200.
	Fill(m_previewFill, m_popup->position.tier, 1, 1);
	m_itemDescription->SetText(Format(Script::Thanksgiving_End_of_Event_Offer1(),
									  MatchObjectDefinition::TryGetDef(m_popup->NextPrize())->Name()));
	m_price->SetText(engine::ToText(m_popup->UpsellCost()));
}

void Upsell::OnPurchaseClicked() {
	// CanPay stands last because it opens a message when the gems don't suffice. A tap that
	// doesn't count, or comes after the prize was awarded, must not trigger it.
	if (IsShowing() && m_popup && !m_popup->hasItemBeenAwarded && CanPay(m_popup->UpsellCost()))
		AwardExtraReward();
}

void Upsell::AwardExtraReward() {
	m_popup->BuyNextPrize();
}

void Upsell::Describe(engine::Description<Upsell> &d) {
	d.Base<EndOfEventPopup>();
	d.Field("previewFill", &Upsell::m_previewFill);
	d.Operation("OnPurchaseClicked", &Upsell::OnPurchaseClicked);
}
REGISTER_COMPONENT(Component_Lumo_ModalLiveEvent_Upsell)

// ---- The double popup ----

void DoubleItems::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	// InitRewards places the discs by world position. A shift left from an earlier call would be
	// worked into their local places and spoil the shift set below.
	m_rewardsContainer->SetLocalPosition({0, m_rewardsContainer->LocalPosition().y, 0});
	if (!InitTrack(definition, true))
		return;
	m_title->SetText(Script::Thanksgiving_End_of_Event_Offer2_Title());
	numSlotsSpinning = 0;
	int levelReached = m_popup->position.tier;
	for (const Ref<Component_Lumo_LiveEvent_RewardDisc_Slot> &slot : m_slots) {
		// InitTrack has already marked the won tiers as completed through SetProgress. That look
		// is taken back here before the slots show their results.
		slot->ShowUncompleted();
		SetShown(slot, slot->tier < levelReached);
		// If spins were already made, the slots show that result without turning. Side 0 stands
		// for doubled and 1 for not doubled, as in SpinWheel.
		if (size_t(slot->tier) < m_popup->doublingVector.size())
			slot->ShowResult(m_popup->doublingVector[size_t(slot->tier)] ? 0 : 1);
	}
	// The hidden slots are the ones at the right end, so the rest moves right. With five slots and
	// three tiers won, two are hidden and the shift is 2 * 73.75 = 147.5.
	float shift = float(int(m_slots.size()) - levelReached) * SHIFT_PER_HIDDEN_SLOT;
	m_rewardsContainer->SetLocalPosition({shift, m_rewardsContainer->LocalPosition().y, 0});
	ShowButtons();
}

void DoubleItems::ShowButtons() {
	bool hasSpun = m_popup->spinCount > 0;
	m_collectButton->SetActive(hasSpun);
	m_respinText->SetActive(hasSpun);
	m_callToActionText->SetActive(!hasSpun);
	// The purchase button makes room for the collect button, which appears after the first spin.
	if (hasSpun)
		m_purchaseButton->SetLocalPosition(m_leftButtonPosition->LocalPosition());
	m_price->SetText(engine::ToText(GetNextPurchaseCost()));
}

int DoubleItems::GetNextPurchaseCost() const {
	return m_popup->SpinCost();
}

bool DoubleItems::TakesTaps() const {
	// While a wheel turns, neither another spin nor collecting is accepted, so the player sees a
	// result before acting on it.
	return IsShowing() && m_popup && numSlotsSpinning == 0 && !m_popup->prizeCollected;
}

void DoubleItems::OnPurchaseClicked() {
	if (!TakesTaps() || !CanPay(GetNextPurchaseCost()))
		return;
	// The order matters: Spin draws the result, SpinWheel reads it from doublingVector, and
	// ShowButtons then reads the new spin count and the next price.
	m_popup->Spin();
	SpinWheel();
	ShowButtons();
}

void DoubleItems::SpinWheel() {
	const std::vector<bool> &isDoubled = m_popup->doublingVector;
	// The full count is set before the first wheel starts, so a wheel that stops early is counted
	// correctly. Each callback takes one off, and taps count again at zero.
	numSlotsSpinning = int(isDoubled.size());
	for (size_t i = 0; i < isDoubled.size(); i++)
		m_slots.at(i)->SpinTheWheel(isDoubled[i] ? 0 : 1, {Ref(this), [this] { numSlotsSpinning--; }}, int(i));
}

void DoubleItems::OnCollectClicked() {
	if (TakesTaps())
		m_popup->Collect();
}

void DoubleItems::Describe(engine::Description<DoubleItems> &d) {
	// Registers the inherited fields and operations too, among them the price label and the close
	// button's handler.
	d.Base<EndOfEventPopup>();
	d.Field("collectButton", &DoubleItems::m_collectButton);
	d.Field("purchaseButton", &DoubleItems::m_purchaseButton);
	d.Field("leftButtonPosition", &DoubleItems::m_leftButtonPosition);
	d.Field("respinText", &DoubleItems::m_respinText);
	d.Field("callToActionText", &DoubleItems::m_callToActionText);
	d.Operation("OnPurchaseClicked", &DoubleItems::OnPurchaseClicked);
	d.Operation("OnCollectClicked", &DoubleItems::OnCollectClicked);
}
REGISTER_COMPONENT(Component_Lumo_ModalLiveEvent_DoubleItems)
