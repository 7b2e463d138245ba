/*
 * Asks the player to confirm a daily pass before paying. ShowForSubscription stores the pack and
 * fills in the texts, Update keeps the price current, and the two buttons either pass the pack to
 * Billing or report a cancel. Both then hide the dialog.
 */
#include "economy/billing/Component_Lumo_ModalDailyPassConfirm.h"

#include "economy/billing/Billing.h"
#include "economy/billing/PackGrants.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "economy/billing/StoreFunnel.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "foundation/text/ScriptLocalization.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/hud/HudParts.h"

using View = Component_Lumo_ModalDailyPassConfirm;

void View::Start() {
	ShowHudIcon(m_giantGemIcon, "Premium_1_Root", false);
}

void View::ShowForSubscription(engine::Def<PremiumCurrencyPackDefinition> pack) {
	m_pack = pack;
	m_body->SetText(engine::Format(ScriptLocalization::Script::Dialog_DailyGems_Confirm_Body(), pack->NumberOfGems,
								   pack->SubscriptionDays));
	// Called by hand so that the price is already right when the dialog opens. It reads m_pack,
	// which must be set first.
	Update();
	m_transitioner->Show();
}

// The mall may name another price while the question stands.
void View::Update() {
	// There is no pack until the dialog is first asked to show.
	if (m_pack)
		m_cost->SetText(m_pack->LocalizedCost);
}

void View::Event_OkayClicked() {
	// Drops a click that arrives when the dialog isn't showing, so it can't start a payment.
	if (!m_transitioner->IsShowing())
		return;
	HwAnalyticsHelper::SendUIEvent("DailyPassConfirm", "Okay");
	// A slow payment for the same pass may have ended while this question stood.
	if (!PackGrants::WouldGiveNothing(*m_pack))
		Billing::Instance->TryMakePurchase(m_pack);
	// Hides the dialog even when no payment was started.
	m_transitioner->Hide();
}

void View::Event_CancelClicked() {
	if (!m_transitioner->IsShowing())
		return;
	HwAnalyticsHelper::SendUIEvent("DailyPassConfirm", "Cancel");
	// Only a cancel sends a store step from here.
	SendGemStoreStep(QDConsts::STORE_FUNNEL_EVENT_TYPE__CANCEL, m_pack);
	m_transitioner->Hide();
}

void View::Describe(engine::Description<View> &d) {
	d.Field("m_body", &View::m_body);
	d.Field("m_cost", &View::m_cost);
	d.Field("m_transitioner", &View::m_transitioner);
	d.Field("m_giantGemIcon", &View::m_giantGemIcon);
	d.Operation("Event_OkayClicked", &View::Event_OkayClicked);
	d.Operation("Event_CancelClicked", &View::Event_CancelClicked);
}
REGISTER_COMPONENT(Component_Lumo_ModalDailyPassConfirm)
