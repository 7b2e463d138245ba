// What a dragon does in each frame, and what it decides to do when nobody tells it.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "creatures/dragons/Buildings.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/Clock.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "ui/text/FloatingText.h"

using engine::Ref;

namespace {

// With its first two hatchlings a camp sends out one harvester at a time, so that a new player can follow.
constexpr int POWER_OF_A_YOUNG_CAMP = 2;

} // namespace

// Runs one frame of the current state. Every case returns, so the report at the end is reached
// only by a state that has no case. Sleep and Relax share one update and differ only in the reason
// that they pass on.
void Monster::MonsterUpdate() {
	switch (MonsterState) {
	case MonsterStateID::Idle:
		return MonsterUpdate_Idle();
	case MonsterStateID::Attack:
		return MonsterUpdate_Attack();
	case MonsterStateID::Harvest:
		return MonsterUpdate_Harvest();
	case MonsterStateID::Build:
		return MonsterUpdate_Build();
	case MonsterStateID::WorkOn:
		return MonsterUpdate_WorkOn();
	case MonsterStateID::DropItem:
		return BeingUpdate_DropItem();
	case MonsterStateID::Wander:
		return BeingUpdate_Wander();
	case MonsterStateID::Sleep:
		return MonsterUpdate_SleepOrRelax(HomeEnterReasonID::Sleep);
	case MonsterStateID::Relax:
		return MonsterUpdate_SleepOrRelax(HomeEnterReasonID::Relax);
	}
	Globals::ReportError("Unhandled Monster State: " + engine::ToText(MonsterState));
}

void Monster::MonsterUpdate_Idle() {
	// The first switch stops idle dragons everywhere, CampAutonomyOn only those in a home area.
	// While either holds them back, the idle timer stands still too.
	if (!Cheat_AllAutonomyOn || (!Game::CampAutonomyOn && Game::InAHomeArea()))
		return;
	m_idleTimer.Update(engine::Clock::Delta());
	// The timer goes on running for a selected or highlighted dragon, but the decision waits until
	// the player lets go of it.
	if (!m_selected && !Highlighted() && m_idleTimer.Done())
		ChooseAnAutonomousAction();
}

// Tries the choices in order of rank and stops at the first that works: a foe, then sleep or rest
// in the camp, then building, then harvesting, and at last a filler. Foes come before the look at
// the work capacity, so a tired dragon still attacks.
void Monster::ChooseAnAutonomousAction() {
	if (DrawnObjects foes = GetPotentialEnemyTargets(); !foes.empty())
		return InitiateAttackOn(GetClosestEnemy(foes));

	if (Game::InAHomeArea()) {
		// The turn of a tired dragon ends here in either case. When it can't be sent to sleep it
		// fills its time, and doesn't fall through to building or harvesting.
		if (m_workCapacityLeft < 1 || DEBUG::ForceAllMonstersToSleep) {
			if (!TrySendToSleep())
				PickFillerAction();
			return;
		}
		// From 16 active dragons on, about one decision in three tries to relax. When that fails,
		// the dragon goes on to look for work.
		bool seeksQuiet = IsBoardTooFullOfActiveMonsters() && Globals::Chance(k_relaxChanceWhenBoardTooFullOfMonsters);
		if ((seeksQuiet || DEBUG::ForceAllMonstersToRelax) && TrySendToRelax())
			return;
	}

	// A Builder wants to build each time, any other type in about 3 of 10 decisions.
	bool wouldBuild =
		MonsterDef()->MonsterType == MonsterTypeID::Builder || Globals::Chance(k_buildChanceForNonBuilder);
	// An open site may still refuse this dragon, so a failed reservation leads on to the harvest
	// instead of ending the turn.
	if (wouldBuild && Buildings::BuildingAvailableForWork() &&
		Buildings::TryReserveABuildTarget(this, AutonomyLevelID::Autonomous))
		return;
	if (!TryChooseHarvest())
		PickFillerAction();
}

// Over dead tiles the dragon wanders in about one case of five and otherwise idles. Elsewhere it
// always wanders.
void Monster::PickFillerAction() {
	if (!IsOverDeadTile() || Globals::Chance(k_wanderChanceIfOverDeadTiles))
		SetToWander();
	else
		SetToIdle();
}

// ---- Harvests ----

bool Monster::TryChooseHarvest() {
	if (!MonsterDef()->Harvests || HarvesterCapHit())
		return false;
	// Holds only at a total power of exactly 2. There one harvester is enough to refuse a second,
	// even if the general cap allows more.
	if (Game::InAHomeArea() && TotalDragonPower == POWER_OF_A_YOUNG_CAMP && HarvesterCapForHomeStartHit())
		return false;
	// Comes after the silent refusals, so the player reads about the lack of space only for a
	// dragon that was otherwise allowed to harvest.
	if (!Board::Instance()->BoardTooFullForBeingToHarvest())
		return TryFindHarvestTarget();
	FloatingText::CreateInfoText(ScriptLocalization::Script::Info_NeedMoreSpace(), InfoTextColorID::Red, this);
	return false;
}

// Targets are shuffled and not sought by distance, which spreads the dragons over the board.
bool Monster::TryFindHarvestTarget() {
	// The player's last harvest order steers the choice: first that very object, then others of
	// its kind, then anything that can be harvested.
	if (m_userCampIntent.ItemsAvailableForIntent(MonsterStateID::Harvest)) {
		if (m_userCampIntent.Target && TryFindHarvestTarget_FromList({m_userCampIntent.Target}))
			return true;
		// The target may be gone while its kind is still on the board. ItemsAvailableForIntent has
		// already made sure that the kind has a list.
		if (TryFindHarvestTarget_FromList(Globals::RandomizedListCopy(DrawnObjectLists[m_userCampIntent.TargetDef])))
			return true;
	}
	return TryFindHarvestTarget_FromList(Globals::RandomizedListCopy(Harvestables));
}

// Reserving is both the test and the claim, so it must succeed before the harvest starts. The
// first object that agrees is taken, which makes the order of the list the order of preference.
bool Monster::TryFindHarvestTarget_FromList(const DrawnObjects &list) {
	for (const Ref<DrawnObject> &object : list)
		if (object->TryReserveForHarvest(this, AutonomyLevelID::Autonomous)) {
			InitiateHarvestOnReservedObject(object, AutonomyLevelID::Autonomous);
			return true;
		}
	return false;
}

// ---- Foes ----

// Enemies come before things that can be broken.
DrawnObject::DrawnObjects Monster::GetPotentialEnemyTargets() const {
	DrawnObjects targets;
	for (const Ref<Enemy> &enemy : Enemy::Enemies)
		if (CanAutonomouslyAttack(enemy))
			targets.push_back(enemy);
	// Breakables are gathered only when no enemy can be attacked. The two never share a list, so
	// the search for the closest can't prefer a near breakable to a more distant enemy.
	if (targets.empty())
		for (const Ref<DrawnObject> &thing : LivingDragonBreakables)
			if (CanAutonomouslyAttack(thing))
				targets.push_back(thing);
	return targets;
}

bool Monster::CanAutonomouslyAttack(Ref<DrawnObject> target) const {
	// Enemies and breakable things have different tests for being available, but the range applies
	// to both.
	return (target->IsAnEnemy() ? target->BeingIsAttackable() : target->AvailableForGeneralUse()) &&
		   InRangeToAttack(target);
}
