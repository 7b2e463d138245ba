// The player holds a dragon, drops it on something, or calls dragons to a target.

#include "app/Game.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/MonsterDefinition.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Numbers.h"
#include "engine/text/Strings.h"
#include "foundation/SceneHelpers.h"
#include "foundation/assets/PrefabNames.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/goals/GameActionHandler.h"
#include "play_events/LevelUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/AsTyped.h"
#include "ui/text/FloatingText.h"
#include "ui/text/Shouts.h"

#include <functional>

using engine::Ref;
namespace Script = ScriptLocalization::Script;

namespace {

constexpr float CHANCE_TO_ANSWER_AN_ORDER = 0.05f;
constexpr float CHANCE_OF_A_BATTLE_CRY = 0.15f;

bool CanBeBroken(const DrawnObject &target) {
	return target.Definition->DragonBreakable && target.AvailableForGeneralUse();
}

// What a dragon would do with the target, in a word; empty for nothing.
std::string ActionTextFor(const DrawnObject &target) {
	// The order matches DroppedOnPotentialActionObject: breaking goes before building, and
	// building before harvesting, so the word shown names what the drop will try first.
	if (CanBeBroken(target))
		return Script::ActionText_Destroy();
	if (target.Build_IsAvailable())
		return Script::ActionText_Build();
	if (target.Harvest_IsAvailable(AutonomyLevelID::UserDirected))
		return Script::ActionText_Harvest();
	return "";
}

// Whether the dragon has actions left, and no order yet.
bool TakesOrders(const Monster &dragon) {
	return dragon.AutonomyLevel == AutonomyLevelID::Autonomous && dragon.HasWorkCapacityAvailable();
}

bool IsAtLeisure(const Monster &dragon) {
	return dragon.MonsterState == MonsterStateID::Idle || dragon.MonsterState == MonsterStateID::Wander;
}

// The first of the dragons that is wanted and lets itself be interrupted.
template <class Test>
Ref<Monster> InterruptFirst(Monster::Dragons dragons, bool allowForceDropOfItem, Test isWanted) {
	// The list is a copy, so an interruption that changes the original cannot upset the loop. The
	// test runs first, because SetToIdleIfInterruptible already ends the dragon's work when it
	// succeeds.
	for (const Ref<Monster> &dragon : dragons)
		if (isWanted(*dragon) && dragon->SetToIdleIfInterruptible(allowForceDropOfItem))
			return dragon;
	return nullptr;
}

bool IsNotAttacking(const Monster &dragon) {
	return dragon.MonsterState != MonsterStateID::Attack;
}

// The dragon must be idle by now, or DroppedOnPotentialActionObject returns without doing
// anything.
void Send(Ref<Monster> dragon, Ref<DrawnObject> target) {
	dragon->DroppedOnPotentialActionObject(target, true);
	// A selected target would make the dragon give up: the harvest, build and monument updates all
	// stop when they find it selected.
	target->Deselect();
	LevelUtils::Stats().orderCount++;
}

// Stays silent when someone is already using or attacking the target, since then the call was not
// in vain.
void SayThatNobodyComes(Ref<DrawnObject> target) {
	if (!target->HasUsers() && !target->HasDragonAttackers())
		FloatingText::CreateInfoText(Script::Info_NoDragonsAvailable(), InfoTextColorID::Red, target);
}

} // namespace

// ---- In the player's hand ----

void Monster::Select() {
	Being::Select();
	// The result is ignored, so a held dragon need not be idle: one whose load finds no room keeps
	// its state. The methods that take a drop check for this themselves.
	SetToIdleIfInterruptible(true);
	SetLabel(AsTyped(FirstName));
}

void Monster::Deselect() {
	Being::Deselect();
	ClearLabel();
}

std::string Monster::GetDescriptionForInfoBar() const {
	// Actions are counted only in a home area, as in TryUseAWorkCapacity. A hatch bonus can make
	// the first number the larger one, such as 18 left with a capacity of 10.
	std::string actions = Script::Dragon_ActionsLeft_Unlimited();
	if (Game::InAHomeArea()) {
		actions = engine::Replace(Script::Dragon_ActionsLeft_Counted(), "{0}", engine::ToText(m_workCapacityLeft));
		actions = engine::Replace(actions, "{1}", engine::ToText(MonsterDef()->WorkCapacity));
	}
	return actions + " " + Definition->DescriptionShort_Base();
}

bool Monster::TryClaimForMatch(Ref<DrawnObject> requesterToIgnore) {
	// The dragon's own conditions come first, so that a summoned or sleeping one is turned down
	// before Being can claim it.
	return !Summoned() && !InAHome() && Being::TryClaimForMatch(requesterToIgnore);
}

bool Monster::IsMergeableFromDragonBookUI() const {
	if (!Definition->Matchable() || !m_matchPartners.empty())
		return false;
	// Being inside a home is no obstacle here, unlike in TryClaimForMatch.
	return HomeCurrentlyInside || Being::IsMergeableFromDragonBookUI();
}

bool Monster::UpdateDragTargetFeedback(Ref<DrawnObject> dropTarget) {
	// A dragon that is not idle would ignore the drop, so it gets no highlight either.
	std::string action = dropTarget && MonsterState == MonsterStateID::Idle ? ActionTextFor(*dropTarget) : "";
	if (action.empty()) {
		HideDropTargetHighlightAndInfo();
		return false;
	}
	ClearLabel();
	ShowDropTargetHighlight(dropTarget, action);
	return true;
}

// ---- Taking an order ----

void Monster::DroppedOnPotentialActionObject(Ref<DrawnObject> potentialTarget, bool showFeedbackTextIfAvailable) {
	if (MonsterState != MonsterStateID::Idle)
		return;
	// Breaking comes before the capacity check, so a tired dragon can still attack.
	if (CanBeBroken(*potentialTarget)) {
		GameActionHandler::RegisterAction(GameActionTypeID::DropDragonOn, potentialTarget, 1);
		return InitiatePlayerDirectedAttackOn(potentialTarget);
	}
	if (!HasWorkCapacityAvailable()) {
		if (showFeedbackTextIfAvailable)
			FloatingText::CreateInfoText(Script::Info_TooTired(), InfoTextColorID::Red, this);
		return;
	}

	// A successful reservation holds the target for this dragon until StopBuilding or
	// StopHarvesting releases it. Each attempt is made only if the one before failed, so no second
	// reservation is left behind.
	if (potentialTarget->TryReserveForBuild(this))
		InitiateBuildOnReservedObject(potentialTarget, AutonomyLevelID::UserDirected);
	else if (potentialTarget->TryReserveForHarvest(this, AutonomyLevelID::UserDirected))
		InitiateHarvestOnReservedObject(potentialTarget, AutonomyLevelID::UserDirected);
	else if (potentialTarget->WorkOnIsAvailable())
		InitiateWorkOnObject(potentialTarget, AutonomyLevelID::UserDirected);
	else
		return;
	// Must follow the Initiate call, which sets the m_actionTarget that the particles are placed
	// on.
	PlayUserDirectedFeedback();
	GameActionHandler::RegisterAction(GameActionTypeID::DropDragonOn, potentialTarget, 1);
}

void Monster::PlayUserDirectedFeedback() {
	AudioManager::PlayAt(&AudioManager::SFX_MonsterUserDirectedActionDrop, DrawnObjectPosition());
	Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_Particles_UserDirectedMonster,
								m_actionTarget->Object()->Position());
	if (Globals::Chance(CHANCE_TO_ANSWER_AN_ORDER))
		Shouts::Shout(ShoutCategoryID::UserDirect, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, this);
}

void Monster::InitiatePlayerDirectedAttackOn(Ref<DrawnObject> target) {
	// A selected dragon may have been sent to work since, or still hold a load that found no room.
	if (MonsterState != MonsterStateID::Idle && !SetToIdleIfInterruptible(true))
		return;
	InitiateAttackOn(target);
	if (Globals::Chance(CHANCE_OF_A_BATTLE_CRY))
		Shouts::Shout(ShoutCategoryID::BattleCry, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, this);
	if (Ref<engine::SceneObject> mark =
			Globals::CreateFromPrefabAt(PrefabDB::kPrefabName_RedTarget, target->DrawnCenter())) {
		// The parent is set first, because the local position that follows is measured from it.
		// Only the depth changes; x and y stay where the parent puts them.
		mark->SetParent(target->Object()->Parent());
		mark->SetLocalPosition(engine::Vec3(mark->LocalPosition().XY(), -1));
		AudioManager::PlayAt(&AudioManager::SFX_TargetEnemy, mark->Position());
	}
	// InitiateAttackOn does not remember the player's wish, whereas SetOutFor does so for other
	// orders, so it is noted here.
	m_userCampIntent.Set(target, MonsterStateID::Attack);
}

// ---- Calling dragons to a target ----

void Monster::TrySendAttackerToTarget(Ref<DrawnObject> target) {
	// Work capacity is not asked for, since an attack uses none. If the first candidate cannot be
	// interrupted, the next one is tried.
	if (Ref<Monster> dragon = InterruptFirst(Monsters, true, IsNotAttacking))
		dragon->InitiatePlayerDirectedAttackOn(target);
}

void Monster::TrySendAllAttackersToTarget(Ref<DrawnObject> enemy) {
	// Walks over a copy, since dragons are interrupted on the way and the list may change.
	for (Ref<Monster> dragon : Dragons(Monsters))
		if (IsNotAttacking(*dragon) && dragon->SetToIdleIfInterruptible(true))
			dragon->InitiatePlayerDirectedAttackOn(enemy);
}

void Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(Ref<DrawnObject> target) {
	if (!target->HasActionsAvailable(AutonomyLevelID::UserDirected))
		return;
	if (Ref<Monster> dragon = FindAvailableDragon())
		Send(dragon, target);
	else
		SayThatNobodyComes(target);
}

// Work on a monument reserves nothing, so any number of dragons can join.
void Monster::SendAllAvailableToWorkOn(Ref<DrawnObject> target) {
	if (!target->WorkOnIsAvailable())
		return;
	bool anySent = false;
	for (Ref<Monster> dragon : Dragons(Monsters)) {
		// Dragons that attack, build or already work on a monument are left to it.
		bool canLeave = IsAtLeisure(*dragon) || dragon->MonsterState == MonsterStateID::Harvest ||
						dragon->MonsterState == MonsterStateID::DropItem;
		// TakesOrders must be asked before the interruption, because SetToIdle puts AutonomyLevel
		// back to Autonomous and would hide an earlier order of the player.
		if (canLeave && TakesOrders(*dragon) && dragon->SetToIdleIfInterruptible(true)) {
			Send(dragon, target);
			anySent = true;
		}
	}
	if (!anySent)
		SayThatNobodyComes(target);
}

Ref<Monster> Monster::FindAvailableDragon() {
	// Three rounds, from the least disturbance to the greatest: a dragon at leisure, then one busy
	// with anything but an attack, and last a sleeper. Dragons in a home drop out of the first
	// two, since SetToIdleIfInterruptible refuses them.
	if (Ref<Monster> idler = InterruptFirst(
			Monsters, true, [](const Monster &dragon) { return IsAtLeisure(dragon) && TakesOrders(dragon); }))
		return idler;
	if (Ref<Monster> worker = InterruptFirst(
			Monsters, true, [](const Monster &dragon) { return IsNotAttacking(dragon) && TakesOrders(dragon); }))
		return worker;
	if (!BrightmarrowAppConfig::MANUAL_WAKE_SLEEP_ENABLED())
		return nullptr;
	// Each dragon inside a home only leads to that home, which chooses whom to wake; the one
	// returned may be another. If nobody wakes, the search goes on with the next dragon.
	for (Ref<Monster> dragon : Dragons(Monsters))
		if (dragon->InAHome() && dragon->HomeCurrentlyInside)
			if (Dragons woken = dragon->HomeCurrentlyInside->Wake_N_Sleepers(1, 0); !woken.empty())
				return woken.front();
	return nullptr;
}

Ref<Monster> Monster::GetMostEligibleBuilder() {
	// BestBuilders runs from fast to slow, so the fastest free dragon wins, and a busy one is
	// interrupted only when none is free. Passing false lets carriers keep their load.
	if (Ref<Monster> free = InterruptFirst(BestBuilders, false, std::mem_fn(&Monster::IsFreeToBuild)))
		return free;
	return InterruptFirst(BestBuilders, false, std::mem_fn(&Monster::CanInterruptToBuild));
}
