// The queue of sleepers, and the ways in which they wake.

#include "creatures/homes/Component_MonsterHome.h"

#include "app/Game.h"
#include "board/meters/Component_ProgressMeter.h"
#include "creatures/dragons/Monster.h"
#include "economy/Currencies.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Format.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/Level.h"
#include "play_events/Track.h"
#include "ui/dialogs/PopupManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/FloatingText.h"

#include <algorithm>
#include <utility>

using engine::Ref;

void Component_MonsterHome::Start() {
	// Sleep that ran out while the game was closed is settled here, before the first Update could
	// deal with the finish time.
	if (m_drawnObject->LoadedFromSave)
		CheckForAppointmentProgress();
	// A home that is only an icon or a drawing gets no sleep control.
	bool isPicture = m_drawnObject->IsIcon || m_drawnObject->State() == MatchStateID::DrawOnly;
	if (BrightmarrowAppConfig::MANUAL_WAKE_SLEEP_ENABLED() && !isPicture)
		CreateSleepControl();
}

// The wall clock doesn't stop for a dialog, and so neither does this.
void Component_MonsterHome::Update() {
	// Cleared first, so that a dragon leaving further down in this same call can be heard.
	m_playedEnterExitSoundThisFrame = false;
	if (!Sleepers.empty())
		UpdateSleepers();
	if (!Relaxers.empty())
		UpdateRelaxers();
	// The looks come after the lists have changed, so they show at once who left in this frame.
	UpdateParticles();
	UpdateProgressMeter();
	UpdateSleepControl();
}

// ---- In their own time ----

void Component_MonsterHome::UpdateSleepers() {
	// Each call either picks a sleeper or tests the present one. The finish time needs no check
	// here, because the places that set a current sleeper either set a finish time too or first
	// make sure there is one.
	if (!currentSleeper)
		SetNextSleeper();
	else if (sleepAppointmentFinishTime->Done())
		SleeperDone();
	// After SleeperDone there is no current sleeper until the next frame, so the meter comes down
	// for that moment and a new one is put up for the next sleeper.
	UpdateProgressMeterPresence();

	m_ellipsisTimer.Update(engine::Clock::Delta());
	if (m_ellipsisTimer.Done()) {
		// The remainder keeps the count a valid index into k_ellipses.
		m_ellispisCount = (m_ellispisCount + 1) % int(k_ellipses.size());
		m_ellipsisTimer.Reset();
	}
}

void Component_MonsterHome::SetNextSleeper() {
	// One that was destroyed in its bed must not hold up the queue.
	std::erase_if(Sleepers, [](const Ref<Monster> &dragon) { return !dragon; });
	// Dragons sleep one after another, each for a full sleep from the moment its turn comes: with
	// 600 seconds and three sleepers, the last wakes after about 1800. An empty queue leaves the
	// old finish time as it is.
	currentSleeper = Sleepers.empty() ? nullptr : Sleepers.front();
	if (currentSleeper)
		sleepAppointmentFinishTime = TimeStamp(int(SleepSeconds()));
}

// The next one begins its sleep with the next frame.
void Component_MonsterHome::SleeperDone() {
	// The local reference keeps hold of the dragon while the home already counts as having no
	// current sleeper.
	Ref<Monster> dragon = std::exchange(currentSleeper, nullptr);
	dragon->RefreshWorkCapacity(GetNewPlayerBonusEnergyForSingleDragon());
	std::erase(Sleepers, dragon);
	ExitHome(dragon, ExitHomeMovementTypeID::OverlapHome, Monster::IsBoardTooFullOfActiveMonsters());
}

// ---- While the game was away ----

void Component_MonsterHome::CheckForAppointmentProgress() {
	if (!sleepAppointmentFinishTime || sleepAppointmentFinishTime->Going())
		return;
	// The number of elapsed cycles is taken as the number to wake, from the front of the queue.
	// With 5 cycles and 3 sleepers, all 3 wake and the surplus is dropped.
	int cycle = int(SleepSeconds());
	if (cycle < 0)
		Globals::ReportError("Energy Appointment wants to credit the player with negative energy. Something is wrong!");
	else
		Wake_N_Sleepers(sleepAppointmentFinishTime->Appointment_GetElapsedCycles(cycle, true), 0);
}

void Component_MonsterHome::Application_UnSuspended() {
	const DrawnObject::DrawnObjects *objects = DrawnObject::CategoryObjects.TryGetValue(CategoryID::MonsterHouse);
	if (!objects || Game::GameState == GameStateID::InFriendCamp)
		return;
	// The loop walks a copy, so it stays valid even if waking dragons changes the category's own
	// collection.
	for (const Ref<DrawnObject> &object : DrawnObject::DrawnObjects(*objects)) {
		if (!object)
			continue;
		if (Ref<Component_MonsterHome> home = object->Get<Component_MonsterHome>())
			home->UnSuspended();
		else
			Globals::ReportError("Monster Home Component is NULL when it should not be.");
	}
}

// ---- Early ----

void Component_MonsterHome::Wake(Ref<Monster> dragon, int bonusEnergy) {
	// ExitHome takes a null dragon too, so only the refresh needs the test.
	if (dragon)
		dragon->RefreshWorkCapacity(bonusEnergy);
	ExitHome(dragon, ExitHomeMovementTypeID::SwoopToAnywhere, false);
}

// Wakes from the front, in the order of the queue, and returns those taken. The new front takes
// over the present finish time and doesn't start a full sleep of its own. Zero or less changes
// nothing, not even the current sleeper.
Component_MonsterHome::Dragons Component_MonsterHome::Wake_N_Sleepers(int numToWake, int bonusEnergy) {
	if (numToWake <= 0)
		return {};
	// The smaller number keeps the end within the queue: 5 asked of 3 gives 3.
	auto end = Sleepers.begin() + std::min(numToWake, int(Sleepers.size()));
	Dragons woken(Sleepers.begin(), end);
	// Erased before anyone is woken, so that the queue no longer holds them when they step out.
	Sleepers.erase(Sleepers.begin(), end);
	for (const Ref<Monster> &dragon : woken)
		Wake(dragon, bonusEnergy);
	// Before the very first sleep has begun there is no time to take over.
	currentSleeper = Sleepers.empty() || !sleepAppointmentFinishTime ? nullptr : Sleepers.front();
	if (Sleepers.empty())
		UpdateProgressMeterPresence();
	return woken;
}

int Component_MonsterHome::EmptyTheQueue(int bonusEnergy) {
	return int(Wake_N_Sleepers(int(Sleepers.size()), bonusEnergy).size());
}

int Component_MonsterHome::WakeAllSleepers() {
	return EmptyTheQueue(0);
}

// Sleepers get the bonus for new players, which WakeAllSleepers doesn't give. Relaxers are
// refreshed as well, but with a bonus of 0.
void Component_MonsterHome::ForceWakeAllDragons() {
	EmptyTheQueue(GetNewPlayerBonusEnergyForSingleDragon());
	for (const Ref<Monster> &dragon : std::exchange(Relaxers, {}))
		Wake(dragon, 0);
}

void Component_MonsterHome::AwakeAllDragons() {
	for (const Ref<Component_MonsterHome> &home : GetAllMonsterHomes())
		home->ForceWakeAllDragons();
}

void Component_MonsterHome::ForceWakeUpDragon(Ref<Monster> dragon) {
	std::erase(Sleepers, dragon);
	Wake(dragon, 0);
	// If another dragon was asleep at the front, its sleep runs on: with 300 seconds left it still
	// has 300. If the woken one was the current sleeper, the next begins a full sleep now.
	if (currentSleeper == dragon) {
		SetNextSleeper();
		UpdateProgressMeterPresence();
	}
	FloatingText::CreateInfoText(engine::Format(ScriptLocalization::Get("Script/Rewarded_Woke_Up_N_Dragons"), 1),
								 InfoTextColorID::Blue, m_drawnObject);
}

// ---- For gems ----

void Component_MonsterHome::Event_SpeedUpClicked() {
	// The price is kept, so that the sum charged later is the one the dialog showed.
	m_agreedUponSpeedUpCost = GetSpeedUpCost();
	if (m_agreedUponSpeedUpCost == 0) {
		Globals::RecordException("Invalid sleep speed up cost",
								 engine::Format("cost: {0}; currentSleeper not null: {1}; Sleeper Count: {2}",
												m_agreedUponSpeedUpCost, bool(currentSleeper), Sleepers.size()));
		return;
	}
	PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
						   ScriptLocalization::Script::Dialog_WakeAll_Title(),
						   ScriptLocalization::Script::Dialog_WakeAll_Body(), CurrencyID::Premium,
						   m_agreedUponSpeedUpCost, true, nullptr, false,
						   {this, &Component_MonsterHome::Event_SpeedUpConfirmed}, nullptr),
					   PopupAdditionMode::STACK);
}

void Component_MonsterHome::Event_SpeedUpConfirmed() {
	// They may have woken by themselves under the dialog.
	if (Sleepers.empty())
		return;
	int cost = m_agreedUponSpeedUpCost;
	// Tested before anything is shown or charged, since the balance may have changed while the
	// dialog was open.
	if (!Currencies::CanAfford(CurrencyID::Premium, cost)) {
		Globals::ReportError("Somehow confirmed a speed up when the player can't afford it. Cost: " +
							 engine::ToText(cost) + " " + engine::ToText(CurrencyID::Premium));
		return;
	}
	// Must come before the waking, which empties the queue and so detaches the meter.
	if (m_progressMeter)
		m_progressMeter->ActivateSpeedUp();
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_SpeedUp, Object()->Position());
	AudioManager::Play(&AudioManager::SFX_WakeDragons);
	Currencies::Charge(CurrencyID::Premium, cost, EnumEconSpendType::WAKE_UP, m_drawnObject->Definition,
					   int64_t(m_drawnObject->GUID()));
	Track::SpendGems(DrawnObject::CurrentLevel()->ID, cost, "Sleep Speed Up");
	Track::SpendGems_SpeedUpSleep(cost);
	SpedUp_WakeAllDragons();
}

void Component_MonsterHome::SpedUp_WakeAllDragons() {
	// The bonus depends on the number of sleepers, so it is worked out before the queue is
	// emptied.
	int bonus = CalculateBonusWorkCapacityPerDragonForPurchaseWakeAll(int(Sleepers.size())) +
				GetNewPlayerBonusEnergyForSingleDragon();
	// The cap holds for both bonuses together: if it were 10, then 8 and 5 would give 10, not 13.
	EmptyTheQueue(std::min(bonus, k_BONUS_WORK_CAPACITY_CAP_PER_DRAGON));
	FloatingText::CreateInfoText(ScriptLocalization::Script::Info_BonusEnergy(), InfoTextColorID::Green, m_drawnObject);
}
