// What a home shows of those inside: particles, the meter with its offer of a video, and the sleep control.

#include "creatures/homes/Component_MonsterHome.h"

#include "ads_crm/ads/HwAds.h"
#include "app/Game.h"
#include "board/behaviours/InWorldUI.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/meters/Component_ProgressMeterRider.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/homes/Component_DragonSleepControl.h"
#include "creatures/homes/Component_SleepingBar.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/text/Numbers.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/Slider.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"

#include <cmath>

using engine::Ref;

namespace {

// So short a rest of a sleep is worth no video.
constexpr int LAST_MINUTE = 60;

// Meant to be called every frame, and acts only when the wish and the present state differ. The
// system is made when first wanted and then kept for later use. A null one counts as not emitting,
// so an unwanted null returns early and Stop never meets it.
void SetEmitting(Ref<engine::ParticleSystem> &particles, bool isWanted, const char *templateName,
				 Ref<engine::SceneObject> locator) {
	if (isWanted == (particles && particles->IsEmitting()))
		return;
	if (!isWanted) {
		particles->Stop();
	} else if (particles) {
		// Drops what is left of the last run before a new one begins.
		particles->Clear();
		particles->Play();
	} else if (Ref<engine::SceneObject> made = Globals::CreateFromPrefabAt(templateName, locator->Position())) {
		made->SetParent(locator);
		particles = made->GetBelow<engine::ParticleSystem>();
	}
}

// The dragon must not be null, and callers test that first.
int CapacityOf(const Ref<Monster> &dragon) {
	return dragon->MonsterDef()->WorkCapacity;
}

} // namespace

void Component_MonsterHome::UpdateParticles() {
	SetEmitting(m_zzzParticles, !Sleepers.empty(), PrefabDB::kPrefabName_Particles_Zzz, m_doorLocator);
	SetEmitting(m_chimneySmoke, !Relaxers.empty(), PrefabDB::kPrefabName_Particles_ChimneySmoke, m_chimneyLocator);
}

// ---- The meter ----

Ref<engine::Label> Component_MonsterHome::ProgressBar_Header() const {
	return m_progressMeterRider ? m_progressMeterRider->OptionalLabel_1 : nullptr;
}

Ref<engine::Label> Component_MonsterHome::ProgressBar_Time() const {
	return m_progressMeterRider ? m_progressMeterRider->OptionalLabel_2 : nullptr;
}

// Brings the meter in line with the queue, and does nothing if it already is, so it can be called
// after any change. A meter needs both a current sleeper and a queue that isn't empty.
void Component_MonsterHome::UpdateProgressMeterPresence() {
	bool isWanted = currentSleeper && !Sleepers.empty();
	if (m_progressMeter && !isWanted) {
		m_progressMeter->DetachProgressBar();
		m_progressMeter = nullptr;
		// The rider was found on the bar just detached, so it is dropped together with the meter.
		m_progressMeterRider = nullptr;
	} else if (!m_progressMeter && isWanted) {
		m_progressMeter = m_drawnObject->AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_InWorldSleep, false, 0);
		m_progressMeterRider = m_progressMeter->ProgressBar->GetBelow<Component_ProgressMeterRider>(true);
		m_progressMeter->TryInitSpeedUpButton({this, &Component_MonsterHome::Event_SpeedUpClicked});
		// ShowRewardedVideoOverlay passes over a home without a rider, so the offer is tried again
		// now that this home has one.
		UpdateMonsterHomeRewardedVideoOverlay();
	}
}

// The texts are set only when the bar moves, which is once a second.
void Component_MonsterHome::UpdateProgressMeter() {
	constexpr float UNSEEN = 1e-6f;
	Ref<engine::Slider> bar = m_progressMeter ? m_progressMeter->ProgressBarSlider : nullptr;
	if (!bar || !sleepAppointmentFinishTime)
		return;
	float secondsLeft = float(SecondsLeft());
	// The share of the sleep that is over: with 600 seconds in all and 150 left, (600 - 150) / 600
	// = 0.75.
	float slept = (SleepSeconds() - secondsLeft) / SleepSeconds();
	if (std::abs(bar->Value() - slept) < UNSEEN)
		return;
	bar->SetValue(slept);
	if (!ProgressBar_Time())
		return;
	// Three sleepers give "(3) " before the word, and a single one gives no number.
	std::string count = Sleepers.size() > 1 ? "(" + engine::ToText(Sleepers.size()) + ") " : "";
	ProgressBar_Header()->SetText(count + ScriptLocalization::Script::Sleeping() +
								  k_ellipses.at(size_t(m_ellispisCount)));
	ProgressBar_Time()->SetText(Timer::GetDisplayString(secondsLeft, false));
}

// ---- The offer of a video ----

void Component_MonsterHome::UpdateMonsterHomeRewardedVideoOverlay() {
	if (!BrightmarrowAppConfig::REWARDED_VIDEO_ENABLED() || !Monster::ActiveMonsters.empty())
		return;
	// With a threshold of 3 and 2 videos watched, 1 is left and the offer may show. After the
	// third, 0 are left and it may not.
	int videosLeft =
		BrightmarrowAppConfig::RV_DRAGON_SLEEP_DAILY_THRESHOLD() - Game::Instance->player.rvDragonSleepWatchCount;
	if (videosLeft < 1 || !HwAds::CanShowRewardedVideo() || Component_SleepingBar::activeRewardedVideoButton)
		return;
	// The offer goes to the best home of all, which need not be the one that asked.
	if (Ref<Component_MonsterHome> home = GetRewardedVideoCandidateHome(GetAllMonsterHomes()))
		ShowRewardedVideoOverlay(home);
}

// Finds the home of the ablest sleeper, among those whose sleep lasts long enough.
Ref<Component_MonsterHome> Component_MonsterHome::GetRewardedVideoCandidateHome(const Homes &homes) {
	Ref<Component_MonsterHome> candidate;
	Ref<Monster> ablest;
	for (const Ref<Component_MonsterHome> &home : homes) {
		// A home with exactly 60 seconds left is already out.
		Ref<Monster> best = home->SecondsLeft() > LAST_MINUTE ? home->GetBestMonster() : nullptr;
		// Only a greater capacity replaces the candidate, so the earlier home wins a tie.
		if (best && (!ablest || CapacityOf(best) > CapacityOf(ablest))) {
			ablest = best;
			candidate = home;
		}
	}
	return candidate;
}

void Component_MonsterHome::ShowRewardedVideoOverlay(Ref<Component_MonsterHome> home) {
	if (!home->m_progressMeterRider || BrightmarrowAppConfig::MANUAL_WAKE_SLEEP_ENABLED())
		return;
	if (Ref<Component_SleepingBar> bar = home->m_progressMeterRider->Get<Component_SleepingBar>())
		bar->ShowRewardedVideoButton(home);
}

Ref<Monster> Component_MonsterHome::GetBestMonster() const {
	// In the last minute the current sleeper is the answer, whatever its capacity. Suppose it has
	// 3 and another in the queue has 7: at 61 seconds the other is chosen, at 60 the current one.
	// The answer can thus change between two calls.
	if (SecondsLeft() <= LAST_MINUTE)
		return currentSleeper;
	Ref<Monster> best;
	// Destroyed dragons are skipped, and on a tie the one nearer the front stays. If none is left,
	// the result is null.
	for (const Ref<Monster> &dragon : Sleepers)
		if (dragon && (!best || CapacityOf(dragon) > CapacityOf(best)))
			best = dragon;
	return best;
}

// ---- The sleep control ----

void Component_MonsterHome::CreateSleepControl() {
	m_sleepControl = InWorldUI::Create(PrefabDB::kPrefabName_DragonSleepControl, Object()->Position());
	// Without a control UpdateSleepControl returns at once, so the home works on without it.
	if (!m_sleepControl)
		return;
	Ref<Component_DragonSleepControl> control = m_sleepControl->Get<Component_DragonSleepControl>();
	control->PositionOffset.y = m_drawnObject->m_originalHeightOffsetToTop;
	control->AttachTo(this);
}

void Component_MonsterHome::UpdateSleepControl() {
	if (!m_sleepControl)
		return;
	// SetHomeFocus is called before the comparison, so that a focus it sets counts in this same
	// frame. The control shows only while this home is the focused one.
	if (!FocusedHome)
		Monster::SetHomeFocus();
	m_sleepControl->SetActive(FocusedHome == this);
}
