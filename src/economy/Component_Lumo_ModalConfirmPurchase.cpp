/*
 * Fills and answers a dialog that asks for the payment of a price. InitFromDefinition copies the
 * currency, the cost and both callbacks from the record, then sets up labels, icons and buttons.
 * Confirming drops the cancel callback and cancelling drops the confirm callback, and either is
 * emptied before it is called, so at most one of them runs, and only once. Disabling the object
 * destroys it.
 */
#include "economy/Component_Lumo_ModalConfirmPurchase.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/BeingDefinition.h"
#include "economy/Component_Lumo_LootInfoButton.h"
#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/DialogClosers.h"
#include "ui/dialogs/DialogRows.h"
#include "ui/dialogs/FeatureDialogDefinitions.h"
#include "ui/motion/Component_BaseAnimTween.h"

#include <utility>

using engine::Ref;

void Component_Lumo_ModalConfirmPurchase::ShowGoods(Ref<Component_Lumo_DrawnObjectIcon> holder,
													engine::Def<MatchObjectDefinition> kind) {
	// The kind is read without a check, so a caller must have one, as InitFromDefinition makes
	// sure.
	DrawnObject::CreateIcon_ForLumo(kind->PrefabName, holder, false);
	// The tween is optional. Nothing here switches it on again, so a holder that has shown a
	// creature would keep a later thing still.
	if (Ref<Component_GameObjBaseAnimTween> floating = holder->Get<Component_GameObjBaseAnimTween>();
		floating && kind.As<BeingDefinition>())
		floating->SetEnabled(false);
}

// This only reports. The dialog stays open, and its buttons work as before.
void Component_Lumo_ModalConfirmPurchase::ReportIfUnanswerable(const ModalDialogDefinition &record) {
	if (!record.ConfirmCallback)
		Globals::ReportError("A purchase confirmation callback must be passed in to the Purchase Confirmation Modal "
							 "dialog. Currently, null is being passed.");
}

void Component_Lumo_ModalConfirmPurchase::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	auto *record = dynamic_cast<ModalConfirmPurchaseDefinition *>(definition.get());
	// A record of another type switches the object off before any field is filled from it.
	if (!record) {
		Object()->SetActive(false);
		return;
	}
	m_currencyType = record->CurrencyType;
	m_currencyAmount = record->Cost;
	m_purchaseConfirmedCallback = record->ConfirmCallback;
	m_purchaseCancelledCallback = record->CloseCallback;
	m_header->SetText(record->HeaderText);
	m_costLabel->SetText(engine::ToText(m_currencyAmount, "n0"));
	DrawnObject::CreateIcon_ForLumo(Currencies::CurrencyIconPrefabs[m_currencyType], m_drawnCurrencyIcon, false);

	engine::Def<MatchObjectDefinition> focalObject = record->FocalObjectDefinition;
	// With an object the text goes into the short label, without one into the tall label. The
	// other label is emptied, so that the text never shows twice.
	m_body_tall->SetText(focalObject ? "" : record->BodyText);
	m_body_short->SetText(focalObject ? record->BodyText : "");
	// The holder floats in a row of its own.
	m_drawnFocalObject->Object()->Parent()->SetActive(bool(focalObject));
	m_spinningRays->SetActive(focalObject && record->ShowRaysForFocalObject);
	if (focalObject)
		ShowGoods(m_drawnFocalObject, focalObject);
	bool tellsLoot = focalObject && focalObject->TapBehavior &&
					 !focalObject->HasCategory(CategoryID::HideLootInfoButtonInBuyConf) &&
					 BrightmarrowAppConfig::LOOT_BOX_INFO_ENABLED();
	// The button's own Start asks the same setting, so it doesn't undo this choice when it runs
	// later.
	m_lootInfoButton->Object()->SetActive(tellsLoot);
	if (tellsLoot)
		m_lootInfoButton->SetObject(focalObject);
	// Gems can be had at once.
	m_confirmButton->SetEnabled(m_currencyType == CurrencyID::Premium ||
								Currencies::CanAfford(m_currencyType, m_currencyAmount));
	// Comes after the parts have been filled, shown or hidden, since that decides what there is to
	// lay out.
	if (Ref<DialogRows> rows = Get<DialogRows>())
		rows->LayOut();
	ReportIfUnanswerable(*record);
}

// Both closers hide the dialog themselves, so they call Cancelled and not CloseBoxPressed, which
// would hide it a second time.
void Component_Lumo_ModalConfirmPurchase::Start() {
	if (Ref<Component_Lumo_CloseWithExternalTap> closer = Get<Component_Lumo_CloseWithExternalTap>())
		closer->Event_ToCallWhenHideIsActivated = {this, &Component_Lumo_ModalConfirmPurchase::Cancelled};
	if (Ref<Component_Lumo_CloseWithBackButton> closer = Get<Component_Lumo_CloseWithBackButton>())
		closer->HideCallback = {this, &Component_Lumo_ModalConfirmPurchase::Cancelled};
}

void Component_Lumo_ModalConfirmPurchase::OnDisable() {
	engine::Destroy(Object());
}

void Component_Lumo_ModalConfirmPurchase::ConfirmButtonPressed() {
	Ref<Component_Lumo_UITransition> transition = Get<Component_Lumo_UITransition>();
	// A tap that arrives when the dialog is no longer showing is dropped before it can reach the
	// callback.
	if (!transition->IsShowing())
		return;
	transition->Hide();
	// Another finger may still be on the close box.
	m_purchaseCancelledCallback = nullptr;
	// Asked again, because for gems the button is enabled whatever the purse holds. With 30 gems
	// and a cost of 50 the callback isn't run and the dialog about missing gems opens instead. Any
	// other currency that falls short just closes the dialog.
	if (Currencies::CanAfford(m_currencyType, m_currencyAmount))
		std::exchange(m_purchaseConfirmedCallback, nullptr)();
	else if (m_currencyType == CurrencyID::Premium)
		Currencies::ShowNotEnoughPremiumCurrency(false);
}

void Component_Lumo_ModalConfirmPurchase::CloseBoxPressed() {
	Get<Component_Lumo_UITransition>()->Hide();
	Cancelled();
}

void Component_Lumo_ModalConfirmPurchase::Cancelled() {
	// Dropped first, so that a confirm tap that comes after the refusal can't buy anything.
	m_purchaseConfirmedCallback = nullptr;
	std::exchange(m_purchaseCancelledCallback, nullptr)();
}

void Component_Lumo_ModalConfirmPurchase::Describe(engine::Description<Component_Lumo_ModalConfirmPurchase> &d) {
	using View = Component_Lumo_ModalConfirmPurchase;
	// InitFromDefinition uses these fields without asking whether they are set, so a template has
	// to fill them.
	d.Field("m_header", &View::m_header);
	d.Field("m_body_tall", &View::m_body_tall);
	d.Field("m_body_short", &View::m_body_short);
	d.Field("m_costLabel", &View::m_costLabel);
	d.Field("m_drawnCurrencyIcon", &View::m_drawnCurrencyIcon);
	d.Field("m_confirmButton", &View::m_confirmButton);
	d.Field("m_spinningRays", &View::m_spinningRays);
	d.Field("m_drawnFocalObject", &View::m_drawnFocalObject);
	d.Field("m_lootInfoButton", &View::m_lootInfoButton);
	d.Operation("ConfirmButtonPressed", &View::ConfirmButtonPressed);
	d.Operation("CloseBoxPressed", &View::CloseBoxPressed);
}
REGISTER_COMPONENT(Component_Lumo_ModalConfirmPurchase)
