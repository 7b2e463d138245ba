/*
 * Fills the offer of a copy, keeps its countdown in step with the timer service, and carries out
 * the sale. Show keeps the case, the id of its timer and the kind inside it, and the price, the
 * checks and the sale work from these three. Update closes the dialog as soon as the case or its
 * time has gone. OnPurchase asks the same question once more before it lets HandOver swap the
 * case, take the gems and stop the timer.
 */
#include "economy/bundles/Modal_ProgressionDupeOffer.h"

#include "app/Game.h"
#include "app/player/Handover.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/Currencies.h"
#include "economy/bundles/HwProgressionDupeController.h"
#include "economy/bundles/Modal_TimedBundle.h"
#include "economy/shops/ShopSaveManager.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/HwServices.h"
#include "framework/timer/ITimerService.h"
#include "level/Level.h"
#include "liveops/event/HwEventManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"

#include <algorithm>

using engine::Ref;

// The item must name a known kind, for its definition is used at once for the name and the price.
void Modal_ProgressionDupeOffer::Show(Ref<DrawnObject> offeredCase, const std::string &itemInCase) {
	glassCase = offeredCase;
	timerId = HwProgressionDupeController::GetDupeId(glassCase);
	matchObjectDefinition = MatchObjectDefinition::TryGetDef(itemInCase);
	DrawnObject::CreateIcon_ForLumo(itemInCase, drawnObjectIcon, false);
	purchaseButtonLabel->SetText(engine::ToText(Price()));
	std::string name = matchObjectDefinition->Name();
	if (matchObjectDefinition->HasVisibleLevel())
		name += ' ' + matchObjectDefinition->GetVisibleLevelTextShortParenthetical();
	itemName->SetText(name);
	description->SetText(engine::Format(ScriptLocalization::Script::ProgressionDupe_TimerLabel(), name, "\n\n"));
	// No running countdown stands at -1, so the first Update writes the label even if an earlier
	// case showed the same seconds.
	m_shownSeconds = -1;
	// Update leaves at once while nothing shows, so it can fill the bar only after this.
	transitioner->Show();
	Update();
}

void Modal_ProgressionDupeOffer::Hide() {
	transitioner->Hide();
}

int Modal_ProgressionDupeOffer::Price() const {
	// A cost below zero counts as free. The area has a say in the cost, so a sale works it out
	// anew.
	return std::max(0, matchObjectDefinition->GetDupeCostGems(Game::InAnEventArea()));
}

bool Modal_ProgressionDupeOffer::IsOnOffer() const {
	// A timer that is not found counts as one that has ended.
	std::shared_ptr<TimerData> countdown = HwServices::GetTimerService()->GetTimer(timerId);
	return glassCase && !glassCase->IsDying() && countdown && countdown->Status != EnumTimerStatus::EXPIRED;
}

void Modal_ProgressionDupeOffer::Update() {
	if (!transitioner->IsShowing())
		return;
	if (!IsOnOffer())
		return Hide();
	std::shared_ptr<TimerData> countdown = HwServices::GetTimerService()->GetTimer(timerId);
	// The bar fills as the time runs out: with 0.25 of it left, it stands at 0.75.
	slider->SetValue(float(1 - countdown->GetRemainingTimePercentage()));
	if (std::exchange(m_shownSeconds, countdown->RemainingTime) != countdown->RemainingTime)
		timer->SetText(Modal_TimedBundle::FormatTimeSpanWithUnits(engine::TimeSpan::FromSeconds(m_shownSeconds)));
}

void Modal_ProgressionDupeOffer::OnPurchase() {
	if (!transitioner->IsShowing())
		return;
	// Each refusal below leaves the dialog closed, and a second tap stops at the check above.
	Hide();
	if (!IsOnOffer() || HwEventManager::RefusesSale())
		return;
	int price = Price();
	if (!Currencies::CanAfford(CurrencyID::Premium, price))
		return Currencies::ShowNotEnoughPremiumCurrency(false);
	Handover::InOneWrite([&] { HandOver(price); });
}

// Nothing is charged unless the bought case could be made.
void Modal_ProgressionDupeOffer::HandOver(int price) {
	std::string kindOfCase = HwProgressionDupeController::GetPrefabForWidthAndHeight(matchObjectDefinition, true);
	glassCase->Deselect();
	Ref<DrawnObject> bought = glassCase->DestroyAndReplaceWith(MatchObjectDefinition::TryGetDef(kindOfCase), false);
	if (!bought)
		return;
	bought->UpdateZ(true);
	// The dialog has kept the kind since Show, so it is still known after the old case has gone.
	bought->CustomLootBundle()->AddLoot(matchObjectDefinition->PrefabName);
	Currencies::Charge(CurrencyID::Premium, price);
	ShopSaveManager::PurchasedProgressionDupe(timerId);
	Handover::Garnish([&] {
		std::shared_ptr<TimerData> countdown = HwServices::GetTimerService()->GetTimer(timerId);
		HwAnalyticsHelper::SendProgressionDupeEvent("purchase", matchObjectDefinition, 0,
													countdown ? float(countdown->RemainingTime) : -1, price);
		HwAnalyticsHelper::SendEconSpendEvent(CurrencyID::Premium, EnumEconSpendType::DUPLICATE,
											  Game::Instance->CurrentLevel->ID, matchObjectDefinition, -1, price, "",
											  "");
	});
	// The event above reads the time left, so the timer may stop only now.
	HwProgressionDupeController::StopTimer(timerId);
}

void Modal_ProgressionDupeOffer::Describe(engine::Description<Modal_ProgressionDupeOffer> &d) {
	using View = Modal_ProgressionDupeOffer;
	d.Field("drawnObjectIcon", &View::drawnObjectIcon);
	d.Field("itemName", &View::itemName);
	d.Field("description", &View::description);
	d.Field("timer", &View::timer);
	d.Field("purchaseButtonLabel", &View::purchaseButtonLabel);
	d.Field("slider", &View::slider);
	d.Field("transitioner", &View::transitioner);
	d.Operation("OnPurchase", &View::OnPurchase);
	d.Operation("Hide", &View::Hide);
}
REGISTER_COMPONENT(Modal_ProgressionDupeOffer)
