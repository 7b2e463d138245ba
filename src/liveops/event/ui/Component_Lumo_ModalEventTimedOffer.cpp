/*
 * Shows the running event's timed offer and passes a purchase on to the billing. Opening remembers
 * the event and builds one grid cell per item; the tick then keeps the time and the price current.
 * Both the tick and the purchase ask IsStillOffered, so a dialog that outlives its event hides
 * itself or declines to buy.
 */
#include "liveops/event/ui/Component_Lumo_ModalEventTimedOffer.h"

#include "economy/billing/Billing.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Description.h"
#include "engine/text/Format.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/lists/Grid.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/event/HwEventDefinition.h"
#include "liveops/event/HwEventManager.h"
#include "liveops/event/HwTimedEventOfferManager.h"
#include "liveops/event/ui/Modal_FinalEventMissionReward.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

using engine::Ref;
using View = Component_Lumo_ModalEventTimedOffer;
namespace Offer = HwTimedEventOfferManager;

namespace {

constexpr const char *DISCOUNT = "45%";

engine::Def<PremiumCurrencyPackDefinition> Pack() {
	return PremiumCurrencyPackDefinition::GetTimedEventOffer(Offer::GetCurrentOfferKey());
}

} // namespace

void View::InitFromDefinition(std::shared_ptr<ModalDialogDefinition>) {
	m_event = HwEventManager::eventDefinition;
	// The event is already remembered here, so without an offer the next tick decides whether the
	// dialog closes.
	if (!Offer::GetCurrentOffer())
		return;
	Offer::SetCurrentOfferShown(true);
	// The old cells go at once, so that Reposition lays out the new items alone.
	for (const Ref<engine::SceneObject> &row : m_rewardGrid->Cells())
		engine::DestroyNow(row);
	for (const HwEventRewardItem &item : *Offer::GetCurrentOffer())
		engine::Instantiate(PrefabDB::GetPrefab("ModalEventReward_Item"), m_rewardGrid->Object())
			->Get<Modal_FinalEventMissionReward_Item>()
			->SetItem(item);
	m_rewardGrid->Reposition();
	m_discount->SetText(engine::Format(ScriptLocalization::Script::Discount_Off(), DISCOUNT));
}

bool View::IsStillOffered() const {
	// Comparing the pointers rejects another event's definition, even while that event has an
	// offer for sale itself.
	return m_event && m_event == HwEventManager::eventDefinition && Offer::IsOfferForSale();
}

void View::Tick() {
	// This also catches a null m_event, which is dereferenced below.
	if (!IsStillOffered())
		return Hide();
	m_timeLeft->SetText(HwEventDefinition::FormatTimeSpanWithUnits(m_event->GetTimeUntilEventEnds()));
	// The mall may name another price while the offer stands.
	if (engine::Def<PremiumCurrencyPackDefinition> pack = Pack())
		m_price->SetText(pack->LocalizedCost);
}

// The dialog hides first, or it would come back after a message that the billing stacks on it.
void View::Purchase() {
	// Purchase hides the dialog itself, so a second tap during the fade stops here and doesn't
	// start another payment.
	if (!Get<Component_Lumo_UITransition>()->IsShowing())
		return;
	Hide();
	// The offer may have gone, or given way to another event's, while the dialog stood.
	if (engine::Def<PremiumCurrencyPackDefinition> pack = Pack(); pack && IsStillOffered())
		Billing::Instance->TryMakePurchase(pack);
}

void View::Hide() {
	Get<Component_Lumo_UITransition>()->Hide();
}

void View::Describe(engine::Description<View> &d) {
	d.Field("timeLeft", &View::m_timeLeft);
	d.Field("rewardGrid", &View::m_rewardGrid);
	d.Field("price", &View::m_price);
	d.Field("discount", &View::m_discount);
	d.Operation("Purchase", &View::Purchase);
	d.Operation("Hide", &View::Hide);
}
REGISTER_COMPONENT(Component_Lumo_ModalEventTimedOffer)
