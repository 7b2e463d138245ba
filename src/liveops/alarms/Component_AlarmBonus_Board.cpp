// What alarm clocks do on the board from frame to frame.

#include "app/Game.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/meters/Component_ProgressMeterRider.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/values/HwDate.h"
#include "liveops/alarms/Component_AlarmBonus.h"
#include "liveops/alarms/HwAlarmClockManager.h"
#include "play_events/HwAnalyticsHelper.h"

#include <algorithm>
#include <cmath>

using engine::Ref;

namespace {

// A picture in a menu isn't, nor is a clock in a friend's camp.
bool IsOnOwnBoard(const DrawnObject &object) {
	return !object.IsIcon && !object.m_onlyForItsRecord && object.State() != MatchStateID::Keyhole &&
		   (Game::GameState == GameStateID::InLevel || Game::GameState == GameStateID::LoadingLevel);
}

} // namespace

void Component_AlarmBonus::Init(engine::Def<const HwAlarmClock> alarm) {
	alarmClock = alarm;
	alarm->attachedDrawnObjectGuid = m_drawnObject->GUID_String();
	startingTime = HwDate::UtcNow().Ticks();
	HwAnalyticsHelper::SendAlarmFunnelEvent("get", alarm->id, alarm->attachedDrawnObjectGuid);
}

void Component_AlarmBonus::Land() {
	// While this one lay in an orb, another may have taken over its alarm.
	auto hasMyAlarm = [this](const Ref<Component_AlarmBonus> &other) {
		return other->m_hasLanded && other->alarmClock == alarmClock;
	};
	if (!alarmClock || std::ranges::any_of(HwAlarmClockManager::GetAlarmBonusesOnBoard(), hasMyAlarm)) {
		alarmClock = nullptr;
		if (HwAlarmClockManager::Alarm next = HwAlarmClockManager::GetNextAlarmClock())
			Init(next);
	}
	m_hasLanded = true;
	if (!alarmClock)
		return;
	m_meter = m_drawnObject->AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_AlarmBonus, false, -0.15f);
	m_rider = m_meter->ProgressBar->Get<Component_ProgressMeterRider>();
	UpdateMeterProgress(GetTimeRemaining());
}

void Component_AlarmBonus::Update() {
	if (!m_hasLanded && isOnCell() && IsOnOwnBoard(*m_drawnObject))
		Land();
	if (!alarmClock || !m_meter)
		return;
	float remaining = GetTimeRemaining();
	if (remaining <= 0 || HwAlarmClockManager::IsPurchased(*alarmClock))
		m_drawnObject->DestroyDrawnObject();
	else if (std::abs(remaining - m_lastTimeShown) > 1)
		UpdateMeterProgress(remaining);
}

void Component_AlarmBonus::UpdateMeterProgress(float secondsRemaining) {
	m_meter->ProgressBarSlider->SetValue(secondsRemaining / float(alarmClock->timeout));
	m_rider->OptionalLabel_1->SetText(Timer::GetDisplayString(secondsRemaining, false));
	m_lastTimeShown = secondsRemaining;
}

// A template has nothing to set in it.
void Component_AlarmBonus::Describe(engine::Description<Component_AlarmBonus> &d) {}
REGISTER_COMPONENT(Component_AlarmBonus)

void Component_AlarmBonus_Merged::Start() {
	if (Ref<DrawnObject> clock = Get<DrawnObject>(); clock && IsOnOwnBoard(*clock))
		HwAlarmClockManager::OnAlarmsMerge();
}

// A template has nothing to set in it.
void Component_AlarmBonus_Merged::Describe(engine::Description<Component_AlarmBonus_Merged> &d) {}
REGISTER_COMPONENT(Component_AlarmBonus_Merged)
