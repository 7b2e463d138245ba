/*
 * Runs an enemy as a state machine: each update serves the current state, and when a wait or an
 * action ends the enemy becomes idle or chooses anew. A choice is either harmless or one of the
 * evil actions, which are drawn by weight until one can begin. Breaking and killing land each go
 * through an approach, an arrival and the deed itself, and both must be cleaned up when they end
 * or when the enemy is destroyed. The static list Enemies is shared by all of them;
 * MainInitialization enters an enemy and DestroyDrawnObject takes it out.
 */
#include "creatures/enemies/Enemy.h"

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "creatures/Component_ProjectileLauncher.h"
#include "creatures/dragons/Monster.h"
#include "creatures/enemies/EnemyDefinition.h"
#include "engine/core/Clock.h"
#include "engine/core/Description.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "foundation/collections/WeightedCollections.h"
#include "foundation/values/Chance.h"
#include "level/goals/GoalManager.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/ParticleManager.h"
#include "ui/sound/AudioManager.h"
#include "ui/text/Shouts.h"
#include "world/map/HwIvroHud.h"

#include <algorithm>

using engine::Ref;

namespace {

constexpr float CHANCE_TO_SHOUT = 0.2f;
constexpr float CHANCE_TO_LAUGH = 0.33f;
constexpr float CHANCE_TO_WORRY_THE_GUIDE = 0.2f;

// An event can't be lost: enemies leave it some land, and spare all of it while no dragon is there to stop them.
bool MayKillLand() {
	// In an event area 31 living cells are the fewest that allow it. This is asked only when an
	// action is chosen, so a spell already begun goes on even if the land shrinks meanwhile.
	return !Game::InAnEventArea() ||
		   (int(Board::Instance()->LivingCells.size()) > Enemy::k_LIVING_CELLS_NEEDED_TO_KILL_IN_EVENT_LEVEL &&
			!Monster::ActiveMonsters.empty());
}

// Such objects never join Enemies, so DestroyDrawnObject must not complain that they are missing
// there.
bool IsOnlyAPicture(const DrawnObject &object) {
	return object.IsIcon || !object.HasSavablePosition();
}

} // namespace

// ---- All of them ----

Ref<Enemy> Enemy::GetEnemyWithLeastLife() {
	// Stays empty when no enemy qualifies, so callers must expect none.
	Ref<Enemy> weakest;
	for (const Ref<Enemy> &enemy : Enemies)
		if (enemy && !enemy->Killed && enemy->IsInAKillableState() && (!weakest || enemy->HP < weakest->HP))
			weakest = enemy;
	return weakest;
}

int Enemy::CountNumInState(EnemyStateID state) {
	return int(std::ranges::count_if(Enemies, [state](const Ref<Enemy> &enemy) { return enemy->EnemyState == state; }));
}

void Enemy::TryForceAllEnemiesToIdle() {
	// The loop runs over a copy, so that the list may change while an enemy reacts. Carried items
	// may be dropped but not destroyed; an enemy that can't let go of its item keeps carrying it.
	for (const Ref<Enemy> &enemy : std::vector(Enemies))
		enemy->SetToIdleIfInterruptible(true, false);
}

// ---- Coming and going ----

engine::Def<EnemyDefinition> Enemy::EnemyDef() const {
	return Definition ? dynamic_cast<EnemyDefinition *>(&*Definition) : nullptr;
}

void Enemy::Awake() {
	Being::Awake();
	// One factor serves both width and height, so the shape is kept: a scale of 2 by 2 with a
	// factor of 1.1 becomes 2.2 by 2.2. Both stored scales take the varied size, and depth is set
	// to 1.
	float factor = k_scaleVariation.Random();
	engine::Vec3 scale = Object()->LocalScale();
	m_restingScale = m_originalScale = {scale.x * factor, scale.y * factor, 1};
	Object()->SetLocalScale(m_restingScale);
}

void Enemy::MainInitialization() {
	// Once the enemy is initialized, another call must not enter it in the list a second time.
	if (m_initialized)
		return;
	Being::MainInitialization();
	// This is asked after the base set-up, because an enemy that is destroyed by then must not
	// join the list. The definition is needed for the idle timer just below.
	if (IsOnlyAPicture(*this) || !Definition || m_destroyedProperly)
		return;
	m_idleTimer = Timer(EnemyDef()->IdleTimeRange);
	Enemies.push_back(this);
}

void Enemy::SpawnInit() {
	EnemyState = EnemyStateID::Spawning;
	m_spawnTimer = Timer(k_spawnIdleTimeRange);
}

void Enemy::DieFromNoHP() {
	// The goals are told here and not in DestroyDrawnObject, so an enemy that is removed for
	// another reason isn't counted by this call.
	GoalManager::GrubbetKilled();
	Being::DieFromNoHP();
}

void Enemy::DestroyDrawnObject(DeathReasonID deathReason) {
	if (m_destroyedProperly)
		return;
	// An evil action leaves traces beyond the enemy itself: looping sound and particles, or an
	// object that stays reserved. They are undone first, while the state still tells which of them
	// there are.
	if (EnemyState == EnemyStateID::KillTile)
		KillTile_StopSpell();
	else if (EnemyState == EnemyStateID::BreakSomething)
		BreakObject_StopAndCleanUp();
	if (!std::erase(Enemies, Ref<Enemy>(this)) && m_initialized && !IsOnlyAPicture(*this) && !m_destroyedImmediately)
		Globals::ReportError("Trying to remove Enemy from Enemies List, but it isn't there: " + Name() + " " +
							 GUID_String());
	Being::DestroyDrawnObject(deathReason);
}

void Enemy::Tapped() {
	Being::Tapped();
	if (BeingIsAttackable())
		Monster::TrySendAttackerToTarget(this);
}

void Enemy::DoubleTapped() {
	if (BeingIsAttackable())
		Monster::TrySendAllAttackersToTarget(this);
}

// ---- Its states ----

void Enemy::Update() {
	Being::Update();
	// Idle() asks about the object and not about EnemyState, so a wandering or spell-casting enemy
	// must pass it too. While the simulation is paused the timers of the states stand still,
	// though Being::Update goes on.
	if (CurrentLevel() && !Game::IsSimulationPaused() && Idle())
		EnemyUpdate();
}

void Enemy::EnemyUpdate() {
	switch (EnemyState) {
	case EnemyStateID::Idle:
		m_idleTimer.Update(engine::Clock::Delta());
		if (m_idleTimer.Done())
			ChooseAction();
		return;
	case EnemyStateID::Spawning:
		return EnemyUpdate_Spawning();
	case EnemyStateID::DropItem:
		return BeingUpdate_DropItem();
	case EnemyStateID::Wander:
		return BeingUpdate_Wander();
	case EnemyStateID::KillTile:
		return EnemyUpdate_KillTile();
	// TryInitiateEvilAction never enters this state, so there is nothing to update.
	case EnemyStateID::StealSomething:
		return;
	case EnemyStateID::BreakSomething:
		return EnemyUpdate_BreakSomething();
	}
	Globals::ReportError("Unandled Enemey State: " + engine::ToText(EnemyState));
}

void Enemy::EnemyUpdate_Spawning() {
	m_spawnTimer.Update(engine::Clock::Delta());
	if (m_spawnTimer.Going())
		return;
	if (Globals::Chance(CHANCE_TO_SHOUT))
		Shouts::Shout(ShoutCategoryID::EnemyAppear, ShoutPrefabID::FloatingTextPro_ShoutRed, this);
	ChooseAction();
}

void Enemy::SetToIdle() {
	Being::SetToIdle();
	EnemyState = EnemyStateID::Idle;
	// The eyes go out only here, so every evil action has to end through SetToIdle.
	if (m_EyesEvil)
		m_EyesEvil->SetActive(false);
}

void Enemy::SetToWander() {
	Being::SetToWander();
	EnemyState = EnemyStateID::Wander;
}

void Enemy::CarryAndDrop(Ref<DrawnObject> carryObject) {
	EnemyState = EnemyStateID::DropItem;
	Being::CarryAndDrop(carryObject);
}

bool Enemy::SetToIdleIfInterruptible(bool allowForceDropOfItem, bool allowDestructionOfDropItem) {
	if (EnemyState == EnemyStateID::DropItem) {
		// The item must be gone before the state changes. If dropping isn't allowed or fails, the
		// enemy goes on carrying, and that is no error. An enemy that is still spawning, however,
		// is refused below with a report, just like one in mischief.
		if (!allowForceDropOfItem || !TryForceDropCarriedItem(allowDestructionOfDropItem))
			return false;
	} else if (EnemyState != EnemyStateID::Idle && EnemyState != EnemyStateID::Wander) {
		Globals::ReportError("Unhandled state in Enemy::SetToIdleIfInterruptible()");
		return false;
	}
	SetToIdle();
	return true;
}

// ---- Choosing ----

void Enemy::ChooseAction() {
	// The order of the tests matters, since the last one already starts an action when it
	// succeeds. With a chance of 0.3, seven choices in ten are harmless at once, and so are those
	// of the other three for which no evil action can begin.
	if (Game::InAHomeArea() || !Globals::Chance(EnemyDef()->Chance_EvilAction) || !TryChooseEvilAction())
		ChooseBenignAction();
	else if (m_EyesEvil)
		m_EyesEvil->SetActive(true);
}

void Enemy::ChooseBenignAction() {
	// Over living land it always wanders. Over dead land it does so with a chance of 0.8 and
	// otherwise stays idle for another wait.
	if (!IsOverDeadTile() || Globals::Chance(k_wanderChanceIfOverDeadTiles))
		SetToWander();
	else
		SetToIdle();
}

bool Enemy::TryChooseEvilAction() {
	const EnemyDefinition &kind = *EnemyDef();
	ChanceBag<EnemyStateID> bag;
	if (kind.Steals)
		bag.Add(EnemyStateID::StealSomething, kind.Weight_Steal);
	if (kind.Breaks)
		bag.Add(EnemyStateID::BreakSomething, kind.Weight_Break);
	if (kind.KillsTiles && MayKillLand())
		bag.Add(EnemyStateID::KillTile, kind.Weight_KillTile);
	// An action that can't begin is taken out of the bag before the next draw, so there are at
	// most three draws. With weights of 3 for breaking and 1 for killing land, breaking comes
	// first in three cases of four; if nothing can be broken, killing land is all that is left to
	// draw.
	while (auto drawn = bag.HasElements() ? bag.RandomPair() : nullptr) {
		if (TryInitiateEvilAction(drawn->Item))
			return true;
		bag.Remove(drawn);
	}
	return false;
}

bool Enemy::TryInitiateEvilAction(EnemyStateID action) {
	if (action == EnemyStateID::KillTile)
		return TryKillTile();
	if (action == EnemyStateID::BreakSomething)
		return TryBreakSomething();
	// Stealing passes without a report but begins nothing, so the caller moves on to another
	// action.
	if (action != EnemyStateID::StealSomething)
		Globals::ReportError("Unhandled EnemyStateID in TryInitiateEvilAction() --> " + engine::ToText(action));
	return false;
}

void Enemy::SometimesLaugh() {
	if (Globals::Chance(CHANCE_TO_LAUGH))
		AudioManager::PlayAt(&AudioManager::SFX_Bundle_EnemyLaugh, Object());
}

// ---- Breaking things ----

bool Enemy::TryBreakSomething() {
	// The list is shuffled, so the first object that fits is a random one among all that fit. An
	// item level equal to the limit still counts.
	DrawnObjects things = Globals::RandomizedListCopy(EnemyBreakables);
	auto target = std::ranges::find_if(things, [upTo = EnemyDef()->Break_UpToLevel](const Ref<DrawnObject> &thing) {
		return thing->EnemeyCanTargetForUse() && thing->Definition->ItemLevel <= upTo;
	});
	// The state is left alone until both tests have passed, so that after a failure the caller can
	// try another action.
	if (target == things.end() || Board::Instance()->BoardTooFullForBeingToMakeNewObjects())
		return false;
	EnemyState = EnemyStateID::BreakSomething;
	m_actionTarget = *target;
	BeingSubstate_InBattleState = BeingSubstate_InBattleID::GetIntoPosition;
	ChooseDesiredAttackPosition();
	// The first shots fly while it is still on its way.
	m_projectileLauncher->StartShootingAt(m_actionTarget);
	SometimesLaugh();
	return true;
}

void Enemy::EnemyUpdate_BreakSomething() {
	// A target that goes bad in any phase falls through to the clean-up at the end. So does the
	// attack itself, when its time is up or the target is killed.
	if (!BadActionTarget()) {
		if (BeingSubstate_InBattleState == BeingSubstate_InBattleID::GetIntoPosition)
			return BeingUpdate_Attack_GetIntoPosition(m_actionTarget, EnemyDef()->FastSpeed);
		if (BeingSubstate_InBattleState == BeingSubstate_InBattleID::JustArrivedAtTarget)
			return BreakObject_Arrived();
		m_usageTimer.Update(engine::Clock::Delta());
		if (m_usageTimer.Going() && !m_actionTarget->Killed)
			return;
	}
	BreakObject_StopAndCleanUp();
	SetToIdle();
}

void Enemy::BreakObject_Arrived() {
	// The target was free for others during the approach, so the claim may fail now. With a full
	// board it isn't even tried.
	if (Board::Instance()->BoardTooFullForBeingToMakeNewObjects() || !m_actionTarget->TryClaimForEnemyAction()) {
		BreakObject_StopAndCleanUp();
		return SetToIdle();
	}
	// Set only after the claim has succeeded, so the clean-up can't release an object that someone
	// else holds.
	m_claimedObject = m_actionTarget;
	m_usageTimer.Set(EnemyDef()->SecondsToAttackForRange);
	SetFlipTarget(m_actionTarget);
	BeingSubstate_InBattleState = BeingSubstate_InBattleID::Attacking;
}

void Enemy::BreakObject_StopAndCleanUp() {
	DetachProgressBar();
	ClearFlipTarget();
	m_projectileLauncher->StopShootingAt(m_actionTarget);
	// This is also called before anything is claimed, and then only the shooting and the display
	// end. A claim is given back only if the object is still reserved by an enemy, as its state
	// may have changed since.
	Ref<DrawnObject> claimed = std::exchange(m_claimedObject, nullptr);
	if (claimed && claimed->MatchState() == MatchStateID::ReservedByEnemy)
		claimed->UnclaimByEnemy();
}

// ---- Killing land ----

bool Enemy::TryKillTile() {
	// With no living cell to aim at, the state stays unchanged and the caller draws again.
	m_targetCell = Globals::RandomElement(Board::Instance()->LivingCells);
	if (!m_targetCell)
		return false;
	EnemyState = EnemyStateID::KillTile;
	BeingSubState_InteractingWithCellState = BeingSubState_InteractWithCellID::EnRoute;
	SometimesLaugh();
	return true;
}

void Enemy::EnemyUpdate_KillTile() {
	switch (BeingSubState_InteractingWithCellState) {
	case BeingSubState_InteractWithCellID::EnRoute:
		return Update_InteractWithCell_EnRoute(EnemyDef()->AttackObjectRange, EnemyDef()->FastSpeed);
	case BeingSubState_InteractWithCellID::JustArrived:
		return KillTile_StartSpell();
	case BeingSubState_InteractWithCellID::Interacting:
		return KillTile_Channel();
	case BeingSubState_InteractWithCellID::NONE:
		return;
	}
}

void Enemy::KillTile_StartSpell() {
	// KillTile_StopSpell has to name the same effect, object and GUID to find these particles
	// again.
	ParticleManager::AddLoopedParticlesTo(EnemyDef()->ChannelSpellPrefabEffectName, m_projectileLauncher->Object(),
										  GUID_String());
	BeingSubState_InteractingWithCellState = BeingSubState_InteractWithCellID::Interacting;
	AudioManager::PlayAt(&AudioManager::SFX_Bundle_EnemyChamberDarkMagic, Object());
	AudioManager &audio = *AudioManager::Instance();
	m_darkMagicAudioLoopID = audio.LoopAt(audio.SFX_EnemyChannelMagic_LOOP, Object());
}

void Enemy::KillTile_Channel() {
	// Each frame adds its share of the whole time: with 20 seconds and a frame of 0.05 seconds
	// that is 0.0025, so 400 frames add up to 1.
	m_targetCell->AddDeadeningProgress(engine::Clock::Delta() / EnemyDef()->KillTile_Seconds,
									   EnemyDef()->KillTile_UpToLevel);
	if (!m_targetCell->Dead())
		return;
	if (Ref<HwIvroHud> guide = InLevel_UIEventHandler::Exists() ? InLevel_UIEventHandler::Instance()->ivroHud : nullptr)
		guide->SetExpression(HwIvroHud::Expression::Worried, CHANCE_TO_WORRY_THE_GUIDE);
	KillTile_StopSpell();
	SetToIdle();
}

void Enemy::KillTile_StopSpell() {
	ParticleManager::RemoveLoopedParticlesFrom(EnemyDef()->ChannelSpellPrefabEffectName, m_projectileLauncher->Object(),
											   GUID_String(), false);
	// An enemy destroyed on its way to the cell comes here without having started the loop, and
	// its ID is then still -1. The exchange also keeps a loop from being stopped twice.
	if (m_darkMagicAudioLoopID != -1)
		AudioManager::Instance()->StopLoop(std::exchange(m_darkMagicAudioLoopID, -1));
}

void Enemy::Describe(engine::Description<Enemy> &d) {
	d.Base<DrawnObject>();
	d.Field("m_EyesEvil", &Enemy::m_EyesEvil);
}
REGISTER_COMPONENT(Enemy)
