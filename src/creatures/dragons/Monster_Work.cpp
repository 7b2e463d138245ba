// A dragon attacks, harvests, builds and works on monuments: how each begins, goes on and ends.

#include "app/Game.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/meters/Component_ProgressMeter.h"
#include "creatures/Component_ProjectileLauncher.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterAnim.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/dragons/WorkableOn.h"
#include "engine/core/Clock.h"
#include "engine/widgets/Slider.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabNames.h"

#include <algorithm>

using engine::Ref;
using Step = BeingSubState_UseObjectStateID;

// ---- Beginning and ending ----

void Monster::SetToIdle() {
	// This releases no reservation by itself. A dragon that may hold one must go through GiveUp.
	CancelGoingInside();
	Being::SetToIdle();
	// Ends the player's order, so that TakesOrders accepts the dragon again.
	AutonomyLevel = AutonomyLevelID::Autonomous;
	MonsterState = MonsterStateID::Idle;
}

void Monster::SetToWander() {
	Being::SetToWander();
	MonsterState = MonsterStateID::Wander;
}

bool Monster::SetToIdleIfInterruptible(bool allowForceDropOfItem) {
	if (InAHome())
		return false;
	// The load is put down only if the caller allows it. When that is refused or there is no room,
	// the dragon keeps carrying and the caller gets false.
	if (MonsterState == MonsterStateID::DropItem && !(allowForceDropOfItem && TryForceDropCarriedItem(false)))
		return false;
	GiveUp();
	return true;
}

void Monster::Save_TryForceAllMonstersToIdle() {
	// With false, carriers and dragons in a home stay as they are; the others drop their work and
	// release what they had reserved.
	for (Ref<Monster> dragon : Dragons(Monsters))
		dragon->SetToIdleIfInterruptible(false);
}

// Gives back what the current action holds but leaves MonsterState as it is, so the caller must
// set the next state.
void Monster::StopCurrentAction() {
	switch (MonsterState) {
	case MonsterStateID::Attack:
		return StopAttacking();
	case MonsterStateID::Harvest:
		return StopHarvesting();
	case MonsterStateID::Build:
		return StopBuilding();
	case MonsterStateID::WorkOn:
		return StopWorkingOn();
	default:
		return;
	}
}

void Monster::GiveUp() {
	// The order matters: StopCurrentAction chooses by MonsterState, which SetToIdle overwrites.
	// The other way round, a target would stay reserved.
	StopCurrentAction();
	SetToIdle();
}

void Monster::SetOutFor(Ref<DrawnObject> target, MonsterStateID state, AutonomyLevelID autonomyLevel) {
	// Comes before the step is set to EnRoute, for it acts only on a dragon that is still in
	// StartUsingObject.
	CancelGoingInside();
	MonsterState = state;
	m_actionTarget = target;
	BeingSubState_UseObjectState = Step::EnRoute;
	AutonomyLevel = autonomyLevel;
	if (autonomyLevel == AutonomyLevelID::UserDirected)
		m_userCampIntent.Set(target, state);
}

float Monster::SpeedToWork() const {
	bool isOrdered = AutonomyLevel == AutonomyLevelID::UserDirected;
	return MonsterDef()->WalkSpeed * (isOrdered ? k_userDirectedMoveSpeedMultiplier : 1);
}

// ---- Actions ----

void Monster::TryUseAWorkCapacity() {
	// An action costs 1 in a home area and nothing elsewhere, and the count stops at 0.
	m_workCapacityLeft = std::max(m_workCapacityLeft - (Game::InAHomeArea() ? 1 : 0), 0);
}

void Monster::RefreshWorkCapacity(int bonusEnergy) {
	m_workCapacityLeft = m_workCapacityInitial = MonsterDef()->WorkCapacity + bonusEnergy;
}

// ---- Attacking ----

void Monster::InitiateAttackOn(Ref<DrawnObject> enemy) {
	SetFlipTarget(enemy);
	BeingSubstate_InBattleState = BeingSubstate_InBattleID::GetIntoPosition;
	MonsterState = MonsterStateID::Attack;
	m_actionTarget = enemy;
	if (m_projectileLauncher)
		m_projectileLauncher->StartShootingAt(enemy);
	ChooseDesiredAttackPosition();
}

void Monster::MonsterUpdate_Attack() {
	if (BadActionTarget())
		return GiveUp();
	switch (BeingSubstate_InBattleState) {
	case BeingSubstate_InBattleID::GetIntoPosition:
		return BeingUpdate_Attack_GetIntoPosition(m_actionTarget, MonsterDef()->FastSpeed);
	case BeingSubstate_InBattleID::JustArrivedAtTarget:
		// Remembers whom the dragon was counted for, so that StopAttacking takes back exactly this
		// count.
		m_countedAsAttackerOf = m_actionTarget;
		m_actionTarget->Attackers_DragonStartedAttacking();
		return BeingUpdate_Attack_JustArrivedAtTarget();
	case BeingSubstate_InBattleID::Attacking:
		return BeingUpdate_Attack_Attacking(MonsterDef()->FastSpeed);
	case BeingSubstate_InBattleID::NONE:
		break;
	}
	Globals::ReportError("Unhandled Attack State in Monster: " + engine::ToText(BeingSubstate_InBattleState));
	GiveUp();
}

void Monster::StopAttacking() {
	// Null if the dragon never arrived, and then no count is taken back. The exchange also keeps a
	// second call from taking it back twice.
	if (Ref<DrawnObject> target = std::exchange(m_countedAsAttackerOf, nullptr))
		target->Attackers_DragonFinishedAttacking();
	ClearFlipTarget();
	if (m_projectileLauncher)
		m_projectileLauncher->StopShootingAt(m_actionTarget);
}

// ---- Harvesting ----

void Monster::InitiateHarvestOnReservedObject(Ref<DrawnObject> target, AutonomyLevelID autonomyLevel) {
	SetOutFor(target, MonsterStateID::Harvest, autonomyLevel);
}

void Monster::MonsterUpdate_Harvest() {
	if (BadActionTarget())
		return GiveUp();
	// A crop of 6 seconds takes a dragon with a multiplier of 2 only 3 seconds.
	float seconds = m_actionTarget->Definition->HarvestSeconds / MonsterDef()->HarvestSpeedMultiplier;
	if (BeingSubState_UseObjectState == Step::EnRoute)
		return Update_EnRoute(SpeedToWork());
	if (BeingSubState_UseObjectState == Step::JustArrivedAtObject) {
		m_harvestSecondsLeft = seconds;
		BeingSubState_UseObjectState = Step::UsingObject;
		_meter = AttachProgressBar(PrefabDB::kPrefabName_ProgressBar_InWorldHarvest, false, 0);
		MonsterAnim::PlayHarvest(this);
	} else if (m_actionTarget->Selected()) {
		return GiveUp();
	} else {
		m_harvestSecondsLeft -= engine::Clock::Delta();
		if (m_harvestSecondsLeft <= 0)
			return FinishHarvest();
	}
	// With 1 of 3 seconds left the bar stands at two thirds. A duration of 0 is skipped to avoid
	// dividing by it.
	if (_meter && _meter->ProgressBarSlider && seconds > 0)
		_meter->ProgressBarSlider->SetValue((seconds - m_harvestSecondsLeft) / seconds);
}

void Monster::FinishHarvest() {
	DetachProgressBar();
	// The crop must be taken before StopHarvesting, which lets go of m_actionTarget.
	Ref<DrawnObject> crop = m_actionTarget->Harvest();
	if (crop)
		CarryAndDrop(crop);
	TryUseAWorkCapacity();
	// GiveUp would not do here: CarryAndDrop may have changed the state to DropItem, so
	// StopCurrentAction would no longer find the harvest, and SetToIdle would undo the carrying.
	StopHarvesting();
	if (!crop)
		SetToIdle();
}

void Monster::StopHarvesting() {
	MonsterAnim::StopHarvest(this);
	// The target is cleared as it is read, so a second call releases nothing.
	if (Ref<DrawnObject> target = std::exchange(m_actionTarget, nullptr))
		target->ReleaseFromHarvestReservation(this);
}

void Monster::CarryAndDrop(Ref<DrawnObject> carryObject) {
	MonsterState = MonsterStateID::DropItem;
	Being::CarryAndDrop(carryObject);
	m_idleTimer.TimeTravelTo(k_idleTimeRangeJustHarvested.Random());
}

// A dragon builds the site that it has just brought.
void Monster::JustDroppedCarryItem(Ref<DrawnObject> carryItem, bool wasForcedByPlayerInteraction) {
	// After a forced drop the player has other plans for the dragon, so it does not even try to
	// reserve the site.
	if (!wasForcedByPlayerInteraction && carryItem->TryReserveForBuild(this))
		InitiateBuildOnReservedObject(carryItem, AutonomyLevelID::Autonomous);
}

// ---- Building ----

void Monster::InitiateBuildOnReservedObject(Ref<DrawnObject> target, AutonomyLevelID autonomyLevel) {
	SetOutFor(target, MonsterStateID::Build, autonomyLevel);
}

void Monster::MonsterUpdate_Build() {
	if (BadActionTarget())
		return GiveUp();
	if (BeingSubState_UseObjectState == Step::EnRoute) {
		Update_EnRoute(SpeedToWork());
	} else if (BeingSubState_UseObjectState == Step::JustArrivedAtObject) {
		BeingSubState_UseObjectState = Step::UsingObject;
		MonsterAnim::PlayBuild(this);
		// A build is paid for on arrival, so giving up halfway still costs the action. A harvest
		// is paid for only at its end.
		TryUseAWorkCapacity();
	} else if (m_actionTarget->Selected()) {
		GiveUp();
	} else {
		Ref<Component_Constructible> site = m_actionTarget->Constructible;
		// Half a second at a multiplier of 2 adds 1 to the progress.
		site->AddProgress(engine::Clock::Delta() * MonsterDef()->BuildSpeedMultiplier);
		// GiveUp is also the normal end, for it releases the site through StopBuilding.
		if (site->Done)
			GiveUp();
	}
}

void Monster::StopBuilding() {
	MonsterAnim::StopBuild(this);
	if (Ref<DrawnObject> target = std::exchange(m_actionTarget, nullptr))
		target->ReleaseFromUse(this);
}

// ---- Monuments ----

void Monster::InitiateWorkOnObject(Ref<DrawnObject> target, AutonomyLevelID autonomyLevel) {
	SetOutFor(target, MonsterStateID::WorkOn, autonomyLevel);
}

void Monster::MonsterUpdate_WorkOn() {
	if (BadActionTarget())
		return GiveUp();
	if (BeingSubState_UseObjectState == Step::EnRoute)
		return Update_EnRoute(SpeedToWork());
	if (BeingSubState_UseObjectState == Step::JustArrivedAtObject) {
		// The component is checked once, on arrival; the later steps use it without asking again.
		if (!m_actionTarget->WorkableComponent) {
			Globals::ReportError("Dragon is trying to Work On an object that has now WorkableOn component: " +
								 m_actionTarget->ToString());
			return GiveUp();
		}
		BeingSubState_UseObjectState = Step::UsingObject;
		MonsterAnim::PlayBuild(this);
		// Pays for the first round of the timer in advance.
		TryUseAWorkCapacity();
		return m_workOnTimer.Reset();
	}

	float seconds = engine::Clock::Delta();
	m_workOnTimer.Update(seconds);
	if (m_actionTarget->Selected())
		return GiveUp();
	// Each action adds as much work as the dragon has levels.
	float actions = seconds / m_workOnTimer.OriginalTime();
	// With a timer of 5 seconds, an update of 0.5 seconds is 0.1 of an action, and a dragon of
	// level 3 adds 0.3. A whole round adds 3.
	m_actionTarget->WorkableComponent->AddWorkProgress(actions * float(Definition->VisibleLevel));
	if (m_workOnTimer.Going())
		return;
	// The round just ended was paid for at its start, so the next needs a new action. In a home
	// area, a dragon that arrives with 2 left works two rounds and then gives up.
	if (!HasWorkCapacityAvailable())
		return GiveUp();
	m_workOnTimer.Reset();
	TryUseAWorkCapacity();
}

void Monster::StopWorkingOn() {
	MonsterAnim::StopBuild(this);
	// Nothing was reserved, so forgetting the target is enough.
	m_actionTarget = nullptr;
}
