/*
 * Keeps two buttons above a home and carries out their clicks. AttachTo has to name the home
 * first, because without one the control destroys itself in its next LateUpdate. Each frame it
 * follows the home and decides which buttons can be pressed. Waking concerns the attached home
 * alone, while forcing sleep goes through the list of all dragons.
 */
#include "creatures/homes/Component_DragonSleepControl.h"

#include "board/behaviours/InWorldUI.h"
#include "creatures/dragons/Monster.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/Description.h"
#include "engine/widgets/Button.h"
#include "play_events/HwAnalyticsHelper.h"
#include "ui/sound/AudioManager.h"
#include "ui/tips/TomeTip.h"

#include <algorithm>

using engine::Ref;

namespace {

// Empty references fail the test as well, so whoever uses the result can call each dragon without
// a check.
bool IsNonSleeper(const Ref<Monster> &dragon) {
	return dragon && dragon->MonsterState != MonsterStateID::Sleep;
}

} // namespace

void Component_DragonSleepControl::AttachTo(Ref<Component_MonsterHome> home) {
	_target = home;
	Object()->SetLocalScale(InWorldUI::ToPanelScale(SCALE));
}

// The control follows after the home has moved.
void Component_DragonSleepControl::LateUpdate() {
	if (!_target) {
		engine::Destroy(Object());
		return;
	}
	// The position is written only when it differs, so a home at rest causes no change.
	if (engine::Vec3 place = _target->Object()->Position() + PositionOffset; place != Object()->Position())
		Object()->SetPosition(place);
	// One dragon inside is enough, whether it sleeps or relaxes. Dragons still on their way do not
	// count here.
	ButtonWake->SetEnabled(!_target->Sleepers.empty() || !_target->Relaxers.empty());
	ButtonForceSleeping->SetEnabled(std::ranges::any_of(Monster::Monsters, IsNonSleeper));
}

std::vector<Ref<Monster>> Component_DragonSleepControl::GetNonSleepers() {
	std::vector<Ref<Monster>> dragons;
	std::ranges::copy_if(Monster::Monsters, std::back_inserter(dragons), IsNonSleeper);
	return dragons;
}

// The loop walks a copy of the list, so it stays valid even if a change of state alters the
// original.
void Component_DragonSleepControl::OnWake() {
	if (!_target)
		return;
	// Those on their way here turn back. One that is inside must not become idle, or it would take orders unseen.
	for (const Ref<Monster> &dragon : std::vector(Monster::Monsters))
		if (dragon && dragon->InAHome() && !dragon->HomeCurrentlyInside &&
			dragon->m_actionTarget == _target->HomeObject())
			dragon->SetToIdle();
	int woken = _target->WakeAllSleepers();
	const std::optional<TimeStamp> &appointment = _target->sleepAppointmentFinishTime;
	// The time slept is the full sleep less what is left: 600 seconds with 450 to go gives 150.
	// Without an appointment it is 0.
	float slept = appointment ? _target->SleepSeconds() - float(appointment->SecondsLeft()) : 0;
	AudioManager::Play(&AudioManager::SFX_ForceDragonsWakeUp);
	TomeTip::ShowGameTip(GameTipTypeID::Tip_WakeTest_WakeButton);
	HwAnalyticsHelper::SendManualWakeEvent(woken, slept);
}

void Component_DragonSleepControl::OnForceSleeping() {
	// The list is taken before anyone is sent to bed, so the number reported below is of those who
	// were awake at the click.
	std::vector<Ref<Monster>> dragons = GetNonSleepers();
	for (const Ref<Monster> &dragon : dragons)
		dragon->ForceSleep();
	AudioManager::Play(&AudioManager::SFX_ForceDragonsGoToSleep);
	TomeTip::ShowGameTip(GameTipTypeID::Tip_WakeTest_SendToSleepButton);
	HwAnalyticsHelper::SendManualSleepEvent(int(dragons.size()));
}

void Component_DragonSleepControl::Describe(engine::Description<Component_DragonSleepControl> &d) {
	d.Field("ButtonWake", &Component_DragonSleepControl::ButtonWake);
	d.Field("ButtonForceSleeping", &Component_DragonSleepControl::ButtonForceSleeping);
	d.Operation("OnWake", &Component_DragonSleepControl::OnWake);
	d.Operation("OnForceSleeping", &Component_DragonSleepControl::OnForceSleeping);
}
REGISTER_COMPONENT(Component_DragonSleepControl)
