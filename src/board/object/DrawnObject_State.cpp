// What an object is at this moment, and what may be done with it.
#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "creatures/dragons/Monster.h"
#include "creatures/enemies/Enemy.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/SceneObject.h"
#include "foundation/Reports.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_KeyObject.h"

#include <algorithm>
#include <initializer_list>

using engine::Def;
using engine::Ref;

namespace {

// Shared by the tests for selecting, selling, being attacked, spawning, timing out and losing
// lifetime. A state added here widens all of those at once, and dragging and sprite flips with
// them.
constexpr std::initializer_list<MatchStateID> AT_LARGE = {MatchStateID::Idle, MatchStateID::SwoopingToCell,
														  MatchStateID::SwoopingToOffGridLocation,
														  MatchStateID::PostSwoopStillSelected};

bool IsOneOf(MatchStateID state, std::initializer_list<MatchStateID> states) {
	return std::ranges::find(states, state) != states.end();
}

// The cast drops const so that const methods can still hand out a mutable reference. The IsA...
// tests below are no more than whether this reference is set.
template <class T>
Ref<T> As(const DrawnObject *object) {
	return Ref<DrawnObject>(const_cast<DrawnObject *>(object)).As<T>();
}

} // namespace

// ---- What it is ----

Ref<Level> DrawnObject::CurrentLevel() {
	// Null while there is no Game, so callers test the result before they read its ID.
	return Game::Instance ? Game::Instance->CurrentLevel : nullptr;
}

Ref<Monster> DrawnObject::AsMonster() const {
	return As<Monster>(this);
}

Ref<Enemy> DrawnObject::AsEnemy() const {
	return As<Enemy>(this);
}

Ref<Being> DrawnObject::AsBeing() const {
	return As<Being>(this);
}

bool DrawnObject::IsAMonster() const {
	return bool(AsMonster());
}

bool DrawnObject::IsAnEnemy() const {
	return bool(AsEnemy());
}

bool DrawnObject::IsABeing() const {
	return bool(AsBeing());
}

// ---- State ----

void DrawnObject::SetMatchState(MatchStateID state) {
	_matchState = state;
	// Each change of state wakes the object and also drops an earlier wish to stay awake: after
	// WakeUp(true), a SetMatchState() leaves m_stayAwakeOnIdle false.
	WakeUp(false);
}

void DrawnObject::WakeUp(bool stayAwakeOnIdle) {
	m_stayAwakeOnIdle = stayAwakeOnIdle;
	if (!Enabled())
		SetEnabled(true);
}

void DrawnObject::Sleep() {
	m_stayAwakeOnIdle = false;
	// With the optimisation switched off the object stays enabled and only the flag is cleared.
	if (BrightmarrowAppConfig::UPDATE_OPTIMISATION_ENABLED())
		SetEnabled(false);
}

bool DrawnObject::IsDying() const {
	return IsOneOf(_matchState, {MatchStateID::Dying, MatchStateID::Death});
}

bool DrawnObject::IsFlyingToUI() const {
	return _matchState == MatchStateID::FlyingToUI;
}

bool DrawnObject::IsInASelectableState() const {
	// The state alone is not enough: the kind must be selectable and neither component may be
	// present. ReservedForMatch is left out, so an object claimed by a match cannot be picked up.
	return (IsOneOf(_matchState, AT_LARGE) ||
			IsOneOf(_matchState, {MatchStateID::ReservedForMatchRecheck, MatchStateID::Keyhole})) &&
		   Definition->Selectable && !Get<Component_FilledWithDeath>() && !Get<Component_KeyObject>();
}

bool DrawnObject::IsInADraggableState() const {
	if (!Definition->Draggable || !IsInASelectableState())
		return false;
	// What stands on no cell has no anchor and may be dragged. On a sticky anchor an object can
	// still be selected, but not moved.
	Ref<Cell> anchor = m_metaCell ? m_metaCell.Anchor() : nullptr;
	return !anchor || !anchor->IsSticky;
}

bool DrawnObject::InTappableState() const {
	// This lists refusals, unlike the tests built on AT_LARGE, so a newly added state is tappable
	// until it is named here.
	return !IsOneOf(_matchState, {MatchStateID::BeingCarried, MatchStateID::FlyingToUI, MatchStateID::Dying,
								  MatchStateID::Death, MatchStateID::Icon, MatchStateID::DrawOnly});
}

bool DrawnObject::IsInASellableState(bool ignoreSellable) const {
	bool rightState = IsOneOf(_matchState, AT_LARGE) ||
					  IsOneOf(_matchState, {MatchStateID::ReservedForMatchRecheck, MatchStateID::ReservedByEnemy,
											MatchStateID::FlyingToUI, MatchStateID::Keyhole});
	// ignoreSellable waives only the check of the kinds. The state, the score puzzle area and an
	// active root still decide.
	return rightState && (ignoreSellable || IsSellable()) && !Game::InAnEventArea_Type2_ScorePuzzle() && m_root &&
		   m_root->IsActive();
}

std::vector<Def<MatchObjectDefinition>> DrawnObject::KindsThatGoWithIt() const {
	// The object's own kind comes first, and the order matters: the sale confirmation compares two
	// such lists element by element, and the search for a last one that must stay returns the
	// first match.
	std::vector<Def<MatchObjectDefinition>> kinds{Definition};
	if (m_customLootBundle)
		std::ranges::copy(m_customLootBundle->KindsAtAnyDepth(), std::back_inserter(kinds));
	return kinds;
}

bool DrawnObject::IsSellable() const {
	// One unsellable kind anywhere in the loot blocks the sale of the whole object.
	return std::ranges::all_of(KindsThatGoWithIt(), [isEvent = Game::InAnEventArea()](Def<MatchObjectDefinition> kind) {
		return kind->GetIsSellable(isEvent);
	});
}

bool DrawnObject::IsInAKillableState() const {
	// Another list of refusals: an object that is FlyingToUI or ReservedByEnemy can still be
	// killed.
	return !IsOneOf(_matchState, {MatchStateID::BeingCarried, MatchStateID::ReservedForMatch, MatchStateID::Matching,
								  MatchStateID::Death, MatchStateID::Icon, MatchStateID::DrawOnly});
}

bool DrawnObject::BeingIsAttackable() const {
	return IsOneOf(_matchState, AT_LARGE);
}

bool DrawnObject::CanSpawnObjectsRightNow() const {
	return (IsOneOf(_matchState, AT_LARGE) || _matchState == MatchStateID::ReservedForMatchRecheck) && !Dead();
}

bool DrawnObject::CanDieFromTimeoutRightNow() const {
	return IsOneOf(_matchState, AT_LARGE) ||
		   IsOneOf(_matchState, {MatchStateID::ReservedForMatchRecheck, MatchStateID::FlyingToUI});
}

bool DrawnObject::ShouldCheckForSpriteFlip() const {
	// Tied to the timeout rule, so a change to the states there also changes when sprites are
	// checked for a flip.
	return CanDieFromTimeoutRightNow();
}

bool DrawnObject::CanLoseLifetimeRightNow() const {
	// This differs from CanDieFromTimeoutRightNow() on purpose-bearing states: lifetime runs on
	// under ReservedForMatch and ReservedByEnemy, where a timeout may not kill, and stands still
	// under FlyingToUI, where it may.
	bool rightState = IsOneOf(_matchState, AT_LARGE) ||
					  IsOneOf(_matchState, {MatchStateID::ReservedForMatch, MatchStateID::ReservedForMatchRecheck,
											MatchStateID::ReservedByEnemy});
	return rightState && !Dead() && (!Game::InAnEventArea_Type2_ScorePuzzle() || Definition->IsUIKindOfObject);
}

bool DrawnObject::Dead() const {
	// Reads the component, not the match state; IsDying() answers for Dying and Death.
	return bool(DeathComponent);
}

bool DrawnObject::OnAnyDeadCell() const {
	return m_metaCell && m_metaCell.HasAnyDeadCells();
}

bool DrawnObject::HasTapsAvailable() const {
	return m_tapsLeft > 0 || Definition->InfiniteTaps;
}

bool DrawnObject::HasCustomLoot() const {
	// A bundle can exist and be empty, since CustomLootBundle() creates one on request, so both
	// are asked.
	return m_customLootBundle && m_customLootBundle->HasLoot();
}

bool DrawnObject::HasActiveTimers() const {
	// A timer that was never set counts as not going.
	auto goes = [](const std::optional<Timer> &timer) { return timer && timer->Going(); };
	return goes(m_deathTimer) || goes(m_tapRechargeTimer) || goes(m_autoTapTimer) || goes(m_harvestTimeoutTimer) ||
		   goes(m_meterTimeout);
}

int DrawnObject::SellValue() const {
	// Outside home and event areas even a dynamic value is ignored. An object set to 50 is worth 0
	// there, and selling it takes the trash path, with no coins credited.
	if (!Game::InAHomeArea() && !Game::InAnEventArea())
		return 0;
	return m_hasDynamicSellValue ? m_dynamicSellValue : Definition->GetSellValue(Game::InAnEventArea());
}

void DrawnObject::SetDynamicSellValue(int coinAmount) {
	m_dynamicSellValue = coinAmount;
	// The separate flag makes 0 a real value: after SetDynamicSellValue(0) the object is trash
	// even if its kind would fetch 5.
	m_hasDynamicSellValue = true;
}

bool DrawnObject::OnTapRequiresPayment() const {
	return Definition->OnTapGemCost() >= 1 && !m_onTapCostPaid && Game::InAHomeArea();
}

bool DrawnObject::WasUnlockedWithGems() const {
	// Not the plain opposite of OnTapRequiresPayment(): outside a home area, or for a kind with a
	// gem cost below 1, both are false.
	return Game::InAHomeArea() && Definition->OnTapGemCost() >= 1 && m_onTapCostPaid;
}

float DrawnObject::Strength() const {
	return Definition->UsesDynamicStrength ? m_dynamicStrength : Definition->Strength;
}

void DrawnObject::SetStrength(float strength) {
	// For other kinds Strength() reads the definition, so a stored value would have no effect; the
	// call is reported and changes nothing.
	if (Definition->UsesDynamicStrength)
		m_dynamicStrength = strength;
	else
		Globals::ReportError("Trying to set dynamic Strength value on an object that doesn't use dynamic strength: " +
							 ToString());
}

Ref<Component_MonsterHome> DrawnObject::Home() const {
	if (!m_homeComponent)
		Globals::ReportError("Calling the Home property on DrawnObject on an object that has it set to null. This "
							 "should never be possible.");
	// The report does not stop the call, and a null reference is still returned.
	return m_homeComponent;
}

std::shared_ptr<LootBundle> DrawnObject::CustomLootBundle() {
	// Asking is enough to create the bundle, so use HasCustomLoot() for a mere test. The caller
	// shares ownership, and loot added through the result belongs to this object too.
	if (!m_customLootBundle)
		m_customLootBundle = std::make_shared<LootBundle>();
	return m_customLootBundle;
}
