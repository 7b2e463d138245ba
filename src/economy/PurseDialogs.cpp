/*
 * Shows what the purse holds in two kinds of dialog. The one for coins and stone fills its label
 * and bar once, when it gets its definition. The energy dialog reads the purse anew with each
 * update, since its amount and countdown go on while it is open, and it can lead on to the refill
 * dialog.
 */
#include "economy/PurseDialogs.h"

#include "economy/Currencies.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/text/ScriptLocalization.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

// ---- Coins and stone ----

void Component_Lumo_ModalCurrencyInfo::InitFromDefinition(std::shared_ptr<ModalDialogDefinition> definition) {
	int amount = Currencies::CurrencyAmounts[m_currencyType];
	int cap = Currencies::CurrencyCaps[m_currencyType];
	Label_CurrentAmount->SetText(engine::Format("{0:n0} / {1:n0}", amount, cap));
	// The cast keeps the fraction, so 50 of 200 fills a quarter of the bar. Without a cap the bar
	// is empty and nothing is divided by zero.
	Slider_CurrencyBar->SetValue(cap > 0 ? float(amount) / float(cap) : 0);
}

void Component_Lumo_ModalCurrencyInfo::Describe(engine::Description<Component_Lumo_ModalCurrencyInfo> &d) {
	// The currency is a described field, so one class can serve both coins and stone.
	d.Field("m_currencyType", &Component_Lumo_ModalCurrencyInfo::m_currencyType);
	d.Field("Label_CurrentAmount", &Component_Lumo_ModalCurrencyInfo::Label_CurrentAmount);
	d.Field("Slider_CurrencyBar", &Component_Lumo_ModalCurrencyInfo::Slider_CurrencyBar);
}
REGISTER_COMPONENT(Component_Lumo_ModalCurrencyInfo)

// ---- Energy ----

void Component_Lumo_ModalEnergyInfo::Update() {
	EnergyCount->SetText(engine::ToText(Currencies::Energy()));
	bool isFull = Currencies::IsFull(CurrencyID::Energy);
	// A full purse has no next energy to wait for, so the countdown gives way to a fixed text. If
	// it isn't full and no time is set, the label keeps what it showed last.
	if (isFull)
		EnergyCountdown->SetText(ScriptLocalization::Script::Dialog_Energy_Full());
	else if (Currencies::s_nextEnergyTime)
		EnergyCountdown->SetText(Currencies::s_nextEnergyTime->GetDisplayStringOfCountdown(false, 2));
	// The button should be enabled exactly when the purse isn't full, so equal values mean that it
	// is in the wrong state. Testing first avoids setting it in every frame.
	if (ButtonRefill->Enabled() == isFull)
		ButtonRefill->SetEnabled(!isFull);
}

void Component_Lumo_ModalEnergyInfo::Event_Show() {
	m_transitioner->Show();
}

void Component_Lumo_ModalEnergyInfo::Event_OkayClicked() {
	HwAnalyticsHelper::SendUIEvent("EnergyInfo", "Okay");
	m_transitioner->Hide();
}

void Component_Lumo_ModalEnergyInfo::Event_RefillClicked() {
	// The button can still be hit while the dialog fades.
	if (!m_transitioner->IsShowing())
		return;
	HwAnalyticsHelper::SendUIEvent("EnergyInfo", "Refill");
	// Hiding comes before the next dialog opens, so a second hit on the fading button ends at the
	// test above.
	m_transitioner->Hide();
	Currencies::ShowRefillEnergyDialog();
}

void Component_Lumo_ModalEnergyInfo::Describe(engine::Description<Component_Lumo_ModalEnergyInfo> &d) {
	using View = Component_Lumo_ModalEnergyInfo;
	// The widgets and the transition are bound by these names, and the handlers use them without a
	// null test, so a template has to supply them all.
	d.Field("EnergyCount", &View::EnergyCount);
	d.Field("EnergyCountdown", &View::EnergyCountdown);
	d.Field("ButtonRefill", &View::ButtonRefill);
	d.Field("m_transitioner", &View::m_transitioner);
	d.Operation("Event_Show", &View::Event_Show);
	d.Operation("Event_OkayClicked", &View::Event_OkayClicked);
	d.Operation("Event_RefillClicked", &View::Event_RefillClicked);
}
REGISTER_COMPONENT(Component_Lumo_ModalEnergyInfo)
