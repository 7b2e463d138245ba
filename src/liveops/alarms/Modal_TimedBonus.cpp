#include "liveops/alarms/Modal_TimedBonus.h"

#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "economy/billing/Billing.h"
#include "economy/billing/PremiumCurrencyPackDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/Component_Lumo_DrawnObjectIcon.h"
#include "ui/dialogs/Component_Lumo_UITransition.h"
#include "ui/dialogs/ModalGenericDefinitions.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"

namespace {

void SendStep(const char *step, const HwAlarmClock &alarm) {
	HwAnalyticsHelper::SendAlarmFunnelEvent(step, alarm.id, alarm.attachedDrawnObjectGuid);
}

std::string WithSleepBonus(const std::string &text, int percent) {
	return engine::Replace(text, "{SLEEPBONUS}", engine::ToText(percent));
}

} // namespace

void Modal_TimedBonus::Show(Alarm alarmClock, float timeRemaining) {
	if (!alarmClock)
		return;
	m_alarm = alarmClock;
	m_totalSecondsStartedWith = float(m_alarm->timeout);
	m_timeLeftSeconds = timeRemaining;
	SetUpValuesForOffer();
	m_transition->Show();
	AudioManager::Play(&AudioManager::SFX_OpenSpecialMenu);
	SendStep("click", *m_alarm);
}

void Modal_TimedBonus::Hide() {
	m_transition->Hide();
}

void Modal_TimedBonus::SetUpValuesForOffer() {
	engine::Def<MatchObjectDefinition> offer = MatchObjectDefinition::Definitions[m_alarm->prefabName];
	m_header->SetText(offer->Name());
	m_objectLevel->SetText(offer->GetVisibleLevelText());
	m_body->SetText(TryDoStringSubstitutions(ScriptLocalization::Get("Dialogs/TimedBonus_Alarm_Offer_Body"),
											 BonusType::ALARM, m_alarm));
	m_buttonHeader->SetText(ScriptLocalization::Get("Dialogs/TimedBonus_Alarm_Offer_ButtonLabel"));
	m_discountLabel->SetText("-" + engine::ToText(m_alarm->discount) + "%");
	m_discountBadge->SetActive(m_alarm->discount > 0);
	DrawnObject::CreateIcon_ForLumo(PrefabDB::kPrefabName_AlarmBonus_1, m_bonusObjectIcon, false);
	ShowPriceAndTime();
}

std::string Modal_TimedBonus::TryDoStringSubstitutions(const std::string &text, BonusType type, Alarm alarm) {
	if (type != BonusType::ALARM)
		return text;
	return WithSleepBonus(text, HwAlarmClockManager::totalSleepReduction + alarm->sleepReduction);
}

void Modal_TimedBonus::Update() {
	m_timeLeftSeconds -= engine::Clock::Delta();
	m_timeLeftSeconds < 0 ? Hide() : ShowPriceAndTime();
}

// The mall may name another price while the offer stands.
void Modal_TimedBonus::ShowPriceAndTime() {
	m_price->SetText(PremiumCurrencyPackDefinition::DefinitionMap[m_alarm->iapId]->LocalizedCost);
	m_timer->SetText(Timer::GetDisplayString(m_timeLeftSeconds, false));
	m_progressMeter->SetValue(m_timeLeftSeconds / m_totalSecondsStartedWith);
}

void Modal_TimedBonus::Event_CloseButtonPressed() {
	if (!m_transition->IsShowing())
		return;
	Hide();
	SendStep("close", *m_alarm);
}

void Modal_TimedBonus::Event_PurchaseButtonPressed() {
	if (!m_transition->IsShowing())
		return;
	Hide();
	SendStep("buyClick", *m_alarm);
	Billing::Instance->TryMakePurchase(PremiumCurrencyPackDefinition::DefinitionMap[m_alarm->iapId]);
}

void Modal_TimedBonus::Event_PurchaseSuccess(Alarm alarm) {
	SendStep("success", *alarm);
	std::string body = WithSleepBonus(ScriptLocalization::Get("Dialogs/TimedBonus_Alarm_Success_Body"),
									  HwAlarmClockManager::totalSleepReduction);
	PopupManager::Show(
		ModalGeneric1ButtonDefinition::Presets::Simple1Button(
			ScriptLocalization::Script::SuccessExclamation(), body, ScriptLocalization::Script::Button_Awesome(), true,
			MatchObjectDefinition::Definitions[PrefabDB::kPrefabName_AlarmBonus_1], true, nullptr, nullptr)
			->SetOutlastsScene(true),
		PopupAdditionMode::STACK);
	AudioManager::Play(&AudioManager::SFX_PremiumPurchased);
}

void Modal_TimedBonus::Describe(engine::Description<Modal_TimedBonus> &d) {
	using View = Modal_TimedBonus;
	d.Field("m_transition", &View::m_transition);
	d.Field("m_header", &View::m_header);
	d.Field("m_body", &View::m_body);
	d.Field("m_objectLevel", &View::m_objectLevel);
	d.Field("m_timer", &View::m_timer);
	d.Field("m_buttonHeader", &View::m_buttonHeader);
	d.Field("m_price", &View::m_price);
	d.Field("m_progressMeter", &View::m_progressMeter);
	d.Field("m_bonusObjectIcon", &View::m_bonusObjectIcon);
	d.Field("m_discountBadge", &View::m_discountBadge);
	d.Field("m_discountLabel", &View::m_discountLabel);
	d.Operation("Event_CloseButtonPressed", &View::Event_CloseButtonPressed);
	d.Operation("Event_PurchaseButtonPressed", &View::Event_PurchaseButtonPressed);
}
REGISTER_COMPONENT(Modal_TimedBonus)
