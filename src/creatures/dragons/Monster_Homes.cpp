// The dragon's side of a home: it chooses one, flies there, slips in and comes out again.

#include "app/Game.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterAnim.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/Clock.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "foundation/values/Chance.h"

#include <algorithm>

using engine::Ref;
using Step = BeingSubState_UseObjectStateID;

namespace {

// The homes of the level, or none.
const DrawnObject::DrawnObjects *FindHomes() {
	const DrawnObject::DrawnObjects *homes = DrawnObject::CategoryObjects.TryGetValue(CategoryID::MonsterHouse);
	if (!homes) {
		engine::Log::Warning("Monster could not find any Monster Homes in this level!");
		return nullptr;
	}
	if (!homes->empty())
		return homes;
	// When the last homes have just merged, the new one joins the list in the next frame.
	auto isNewHome = [](const Ref<DrawnObject> &object) {
		return object && !object->m_initialized && object->HasCategory(CategoryID::MonsterHouse);
	};
	if (std::ranges::none_of(DrawnObject::Newborns, isNewHome))
		Globals::ReportError("Monster found a list of Monster Homes, but nothing was in it for this level!");
	return nullptr;
}

} // namespace

// ---- Choosing one ----

// The dragon takes the home with the shortest queue. A coin decides between equals.
bool Monster::TrySendToSleep() {
	const DrawnObjects *homes = FindHomes();
	if (!homes)
		return false;
	Ref<DrawnObject> best;
	float shortest = 0;
	for (const Ref<DrawnObject> &home : *homes) {
		float queue = home->Home()->GetSleepSecondsLeftForAllOccupants();
		if (!best || queue < shortest || (queue == shortest && Globals::CoinFlip())) {
			best = home;
			shortest = queue;
		}
	}
	SetOutFor(best, MonsterStateID::Sleep, AutonomyLevelID::Autonomous);
	return true;
}

bool Monster::TrySendToRelax() {
	const DrawnObjects *homes = FindHomes();
	if (!homes)
		return false;
	Ref<DrawnObject> home = Globals::RandomElement(*homes);
	if (!home) {
		Globals::ReportError("Got a Monster Home from a category list, but it was null: ");
		return false;
	}
	SetOutFor(home, MonsterStateID::Relax, AutonomyLevelID::Autonomous);
	return true;
}

void Monster::ForceSleep() {
	if (!InAHome() || !HomeCurrentlyInside) {
		// A carrier that finds no room stays up: its load would be lost in bed.
		if (SetToIdleIfInterruptible(true) || InAHome())
			TrySendToSleep();
	} else if (MonsterState == MonsterStateID::Relax) {
		std::erase(HomeCurrentlyInside->Relaxers, Ref<Monster>(this));
		HomeCurrentlyInside->Sleepers.push_back(this);
		MonsterState = MonsterStateID::Sleep;
	}
}

// The home with the most sleepers wins, and of equals the finest.
void Monster::SetHomeFocus() {
	const DrawnObjects *homes = CategoryObjects.TryGetValue(CategoryID::MonsterHouse);
	if (!homes || homes->empty())
		return;
	auto score = [](const Ref<DrawnObject> &home) {
		return float(home->Home()->Sleepers.size()) + 0.01f * float(home->Definition->ItemLevel);
	};
	Component_MonsterHome::FocusedHome = std::ranges::max(*homes, {}, score)->Home();
}

// ---- Going in ----

void Monster::MonsterUpdate_SleepOrRelax(HomeEnterReasonID reason) {
	if (BadActionTarget() || m_selected || Highlighted())
		return SetToIdle();
	switch (BeingSubState_UseObjectState) {
	case Step::EnRoute:
		return Update_EnRoute(MonsterDef()->WalkSpeed);
	case Step::JustArrivedAtObject:
		if (reason == HomeEnterReasonID::Relax && !IsBoardTooFullOfActiveMonsters() && !DEBUG::ForceAllMonstersToRelax)
			return SetToIdle();
		m_monsterStateDelay.Set(MonsterAnim::k_PlayGoInside_AnimTime);
		BeingSubState_UseObjectState = Step::StartUsingObject;
		return MonsterAnim::PlayGoInside(this, m_actionTarget->Home());
	case Step::StartUsingObject:
		m_monsterStateDelay.Update(engine::Clock::Delta());
		if (m_monsterStateDelay.Going())
			return;
		BeingSubState_UseObjectState = Step::UsingObject;
		return m_actionTarget->Home()->EnterHome(this, reason, false);
	default:
		return;
	}
}

// A dragon that has begun to shrink into the door gets its size back.
void Monster::CancelGoingInside() {
	if (BeingSubState_UseObjectState == Step::StartUsingObject)
		MonsterAnim::StopGoInside(this);
}

void Monster::SetActiveState(bool active) {
	m_root->SetActive(active);
	if (!active)
		std::erase(ActiveMonsters, Ref<Monster>(this));
	else if (!IsActive())
		ActiveMonsters.push_back(this);
}

void Monster::InitMonsterFromSaveData_TryRestoreSleepingOrRelaxingState() {
	if (!Game::InAHomeArea())
		return;
	bool sleeps = LoadingSleeperToHomeGuidMap.ContainsKey(m_guid);
	UberDictionary<uint64_t, uint64_t> &table = sleeps ? LoadingSleeperToHomeGuidMap : LoadingRelaxerToHomeGuidMap;
	const uint64_t *homeGuid = table.TryGetValue(m_guid);
	if (!homeGuid)
		return;
	Ref<DrawnObject> home = TryGetFromGuidMap(*homeGuid);
	table.Remove(m_guid);
	if (!home || !home->m_homeComponent)
		return;
	BeingSubState_UseObjectState = Step::UsingObject;
	MonsterState = sleeps ? MonsterStateID::Sleep : MonsterStateID::Relax;
	home->m_homeComponent->EnterHome(this, sleeps ? HomeEnterReasonID::Sleep : HomeEnterReasonID::Relax, sleeps);
}

// ---- Coming out ----

void Monster::ExitedHome(bool setToWander, Ref<DrawnObject> homeObject) {
	m_beingHomeObject = homeObject;
	if (setToWander)
		SetToWander();
	else
		SetToIdle();
}

void Monster::TryEjectFromHome() {
	if (HomeCurrentlyInside)
		HomeCurrentlyInside->ForceDragonOutOfHome(this, Component_MonsterHome::ExitHomeMovementTypeID::SwoopNearby,
												  false);
}
