// What creatures do with an object: they reserve it, harvest it, build it, and claim it for mischief.

#include "app/Game.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/grid/Board.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/WorkableOn.h"
#include "engine/core/SceneObject.h"
#include "foundation/DEBUG.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "level/goals/GameActionHandler.h"
#include "ui/motion/Flasher.h"
#include "ui/sound/AudioManager.h"

#include <algorithm>

using engine::Ref;

namespace {

// Decides which creatures may work on an object, keeps track of them and carries out the harvest.
// The availability tests come first and need an Idle object; a reservation then enters the
// creature in m_users, and for a harvest in m_harvesters too, without leaving the Idle state, so
// several can share one object. Harvest hands out a drop, starts the pause and uses up a charge,
// and the last charge sets the object dying. An enemy's claim does change the state, which shuts
// everybody else out.
bool IsAutonomous(const Ref<Monster> &harvester) {
	return harvester && harvester->AutonomyLevel == AutonomyLevelID::Autonomous;
}

// Takes out one entry at most: from A, B, A the request for A leaves B, A. An absent entry gives
// false and leaves the list alone.
template <class T>
bool RemoveFirst(std::vector<Ref<T>> &list, Ref<T> entry) {
	auto place = std::ranges::find(list, entry);
	if (place == list.end())
		return false;
	list.erase(place);
	return true;
}

// Null when the creature is no Being or has no target at present, so callers have to test it.
Ref<DrawnObject> ActionTargetOf(const DrawnObject &creature) {
	Ref<Being> being = creature.AsBeing();
	return being ? being->m_actionTarget : nullptr;
}

void ShowActivity(const DrawnObject &object, const char *particles, AudioClips AudioManager::*sounds) {
	Globals::CreateFromPrefabAt(particles, {object.X(), object.Y(), object.Z() + DrawnObject::k_particleZPush});
	AudioManager::PlayAt(sounds, object.Root());
}

} // namespace

// ---- What it is free for ----

bool DrawnObject::AvailableForGeneralUse() const {
	if (!Idle())
		return false;
	// A missing scene object is only reported; the answer still depends on Dead().
	if (!m_root)
		Globals::ReportError("Asked whether an object is free, but its scene object is gone: " + ToString() + " [" +
							 m_guidString + "]");
	return !Dead();
}

bool DrawnObject::HasActionsAvailable(AutonomyLevelID forAutonomyLevel) const {
	return (Definition->DragonBreakable && AvailableForGeneralUse()) || Harvest_IsAvailable(forAutonomyLevel) ||
		   Build_IsAvailable();
}

// Nobody is sent to a site that has nothing to become.
bool DrawnObject::Build_IsAvailable() const {
	return Constructible && Constructible->m_targetDefinition && AvailableForGeneralUse();
}

bool DrawnObject::WorkOnIsAvailable() const {
	return AvailableForGeneralUse() && WorkableComponent;
}

bool DrawnObject::EnemeyCanTargetForUse() const {
	return AvailableForGeneralUse();
}

// A user's order also finds room where an autonomous creature could be sent away. With a limit of
// 2 and two at work, one of them autonomous, a user-directed creature gets yes and an autonomous
// one no.
bool DrawnObject::HarvestSlotsAvailable(AutonomyLevelID autonomyLevel) const {
	return int(m_harvesters.size()) < Definition->MaxConcurrentHarvesters ||
		   (autonomyLevel == AutonomyLevelID::UserDirected && std::ranges::any_of(m_harvesters, IsAutonomous));
}

bool DrawnObject::Harvest_IsAvailable(AutonomyLevelID autonomyLevel) const {
	if (!AvailableForGeneralUse() || !Definition->HarvestLoot())
		return false;
	// The rules on dead land and on home and event areas bind autonomous creatures only; a user's
	// order passes them.
	bool isAutonomous = autonomyLevel == AutonomyLevelID::Autonomous;
	if (isAutonomous && Definition->HarvestRequiresDeadLand && Board::Instance()->DeadCells.empty())
		return false;
	if (isAutonomous && Definition->PreventHomeAutonomyHarvest && (Game::InAHomeArea() || Game::InAnEventArea()))
		return false;
	// An object without a timer has no pause to wait for. A running one turns everybody away,
	// whoever gave the order.
	if (!HarvestSlotsAvailable(autonomyLevel) || (m_harvestTimeoutTimer && !m_harvestTimeoutTimer->Done()))
		return false;
	if (!Definition->HarvestIsExhaustible())
		return true;
	if (m_harvesters.empty() && m_harvestChargesLeft < 1)
		return false;
	// Each harvester at work is counted against one charge. With 2 charges and 2 harvesters an
	// autonomous third is refused, since 2 is not more than 2.
	return !isAutonomous || m_harvestChargesLeft > int(m_harvesters.size());
}

// ---- Reservations ----

bool DrawnObject::TryReserveForGeneralUse(Ref<DrawnObject> reserver) {
	if (!AvailableForGeneralUse())
		return false;
	// The search for a double entry is made only with the slow checks on; otherwise the list takes
	// whatever it is given.
	if (DEBUG::CheckErrors_ThisIsASlowOperation && std::ranges::find(m_users, reserver) != m_users.end()) {
		Globals::ReportError("Adding a user from an object that is already reserving it. Object: " + Name() +
							 ". User: " + reserver->Name());
		return false;
	}
	// Each reservation needs its own ReleaseFromUse, which takes out a single entry.
	m_users.push_back(reserver);
	return true;
}

void DrawnObject::ReleaseFromUse(Ref<DrawnObject> user) {
	if (!RemoveFirst(m_users, user) && DEBUG::CheckErrors_ThisIsASlowOperation)
		Globals::ReportError("Trying to remove a user from an object that isn't using it. Object: " + Name() +
							 ". User: " + user->Name());
}

bool DrawnObject::TryReserveForBuild(Ref<DrawnObject> reserver) {
	if (!Build_IsAvailable())
		return false;
	// Build_IsAvailable has asked for general availability already, so a refusal here comes from
	// the check for double entries.
	if (TryReserveForGeneralUse(reserver))
		return true;
	Globals::ReportError(
		"Error: Failed to reserve an object for general use after reserving it for build succeeded. Object: " + Name() +
		". Reserver: " + reserver->Name());
	return false;
}

bool DrawnObject::TryReserveForHarvest(Ref<Monster> reserver, AutonomyLevelID autonomyLevel) {
	// The order matters: the second call changes m_harvesters and may interrupt another creature,
	// so it runs only after the first has said yes.
	if (!Harvest_IsAvailable(autonomyLevel) || !AddReserverToHarvestList(reserver, autonomyLevel))
		return false;
	if (TryReserveForGeneralUse(reserver))
		return true;
	Globals::ReportError(
		"Error: Failed to reserve an object for general use after reserving it for harvest succeeded. Object: " +
		Name() + ". Reserver: " + reserver->Name());
	// Takes back the entry that AddReserverToHarvestList has just put last. It holds only as long
	// as nothing else is added in between.
	m_harvesters.pop_back();
	return false;
}

bool DrawnObject::AddReserverToHarvestList(Ref<Monster> reserver, AutonomyLevelID autonomyLevel) {
	if (int(m_harvesters.size()) >= Definition->MaxConcurrentHarvesters) {
		if (autonomyLevel == AutonomyLevelID::Autonomous) {
			Globals::ReportError("Trying to add harvester to reservation list m_harvesters, but it's full and this "
								 "monster is autonomous so can't kick any others out : " +
								 reserver->ToString() + " for object " + ToString());
			return false;
		}
		// Whoever makes room leaves the list, so a copy is walked.
		auto makesRoom = [](Ref<Monster> other) {
			return IsAutonomous(other) && other->SetToIdleIfInterruptible(false);
		};
		// The search stops at the first one that gives way, so no more creatures are interrupted
		// than needed. One that cannot be interrupted is passed over.
		if (std::ranges::none_of(std::vector(m_harvesters), makesRoom)) {
			Globals::ReportError("Trying to add harvester to reservation list m_harvesters, but it's full of all "
								 "user-directed monsters.");
			return false;
		}
	}
	m_harvesters.push_back(reserver);
	return true;
}

// The counterpart of TryReserveForHarvest: the creature has to leave both lists, or it would go on
// taking a slot or counting as a user.
void DrawnObject::ReleaseFromHarvestReservation(Ref<Monster> harvester) {
	RemoveFirst(m_harvesters, harvester);
	ReleaseFromUse(harvester);
}

// ---- The harvest ----

Ref<DrawnObject> DrawnObject::Harvest() {
	GameActionHandler::RegisterAction(GameActionTypeID::HarvestFrom, this, 1);
	// The kind must have harvest loot; Harvest_IsAvailable has made sure of that for whoever
	// reserved first.
	Ref<DrawnObject> drop = Definition->HarvestLoot()->Drop();
	if (Definition->HarvestTimeoutSeconds > 0) {
		m_harvestTimeoutTimer = Timer(Definition->HarvestTimeoutSeconds);
		// An object that sleeps counts no time.
		WakeUp(m_stayAwakeOnIdle);
	}
	if (Definition->HarvestIsExhaustible()) {
		// With 3 charges the count goes 2, 1, 0, and the third harvest exhausts the object. The
		// size is refreshed after the count, because it is worked out from it.
		m_harvestChargesLeft--;
		RefreshShrinkScaleFromTapOrHarvest();
		if (m_harvestChargesLeft < 1)
			HarvestExhausted();
	}
	// The caller gets the drop even when this harvest was the last and the object has begun to
	// die.
	return drop;
}

void DrawnObject::HarvestExhausted() {
	// HarvestedAway is among the reasons for which the death loot is dropped at the end of the
	// shrinking.
	TrySetToSetToDying(DeathReasonID::HarvestedAway);
}

// ---- What is seen of the work ----

// A creature's animations call these two after each swing, and every other swing shows on what it works at.
void DrawnObject::TweenRotateByOnCompleteCallback(const std::string &animationName) {
	// Runs 0, 1, 0, 1 and so on. It advances on each call, whatever the animation and even without
	// a target.
	m_tweenRotateThrottle = (m_tweenRotateThrottle + 1) % 2;
	if (Ref<DrawnObject> target = ActionTargetOf(*this);
		target && m_tweenRotateThrottle == 1 && animationName == "Harvest_MonsterAnim")
		target->ActivateHarvestVFX();
}

void DrawnObject::TweenBuildOnUpdateCallback(const std::string &animationName) {
	// Counts like the throttle for the harvest, but here the swings at 0 are the ones that show.
	m_tweenBuildVFXThrottle = (m_tweenBuildVFXThrottle + 1) % 2;
	if (Ref<DrawnObject> target = ActionTargetOf(*this);
		target && m_tweenBuildVFXThrottle == 0 && animationName == "Build_MonsterAnim") {
		target->ActivateBuildVFX();
		Flasher::NudgeHue(target, true);
	}
}

void DrawnObject::ActivateHarvestVFX() {
	ShowActivity(*this, PrefabDB::kPrefabName_Particles_HarvestActivity, &AudioManager::SFX_Bundle_HarvestSwoop);
}

void DrawnObject::ActivateBuildVFX() {
	ShowActivity(*this, PrefabDB::kPrefabName_Particles_BuildActivity, &AudioManager::SFX_Bundle_BuildSwoop);
}

// ---- Enemies ----

bool DrawnObject::TryClaimForEnemyAction() {
	if (!AvailableForGeneralUse())
		return false;
	// No longer Idle, the object fails AvailableForGeneralUse, so neither a creature nor a second
	// enemy can take it.
	SetMatchState(MatchStateID::ReservedByEnemy);
	return true;
}

// Sets Idle without asking for the present state, so it is meant for an object that is still
// claimed.
void DrawnObject::UnclaimByEnemy() {
	SetMatchState(MatchStateID::Idle);
}
