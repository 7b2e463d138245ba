#include "board/object/DrawnObject.h"

#include "app/Game.h"
#include "board/grid/Cell.h"
#include "board/kinds/LootBundle.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "creatures/Component_MonsterHome.h"
#include "creatures/Enemy.h"
#include "creatures/Monster.h"
#include "engine/core/Description.h"
#include "engine/graphics/Renderer.h"
#include "framework/BrightmarrowAppConfig.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_KeyObject.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <initializer_list>

UberDictionary<engine::Def<MatchObjectDefinition>, DrawnObject::DrawnObjects> DrawnObject::DrawnObjectLists{"DrawnObjectLists", "DrawnObject"};
UberDictionary<uint64_t, engine::Ref<DrawnObject>> DrawnObject::GuidMap{"GuidMap", "DrawnObject"};
UberDictionary<CategoryID, DrawnObject::DrawnObjects> DrawnObject::CategoryObjects{"CategoryObjects", "DrawnObject"};
DrawnObject::DrawnObjects DrawnObject::Harvestables;
DrawnObject::DrawnObjects DrawnObject::OffGridObjects;
DrawnObject::DrawnObjects DrawnObject::Buildables;
DrawnObject::DrawnObjects DrawnObject::Stealables;
DrawnObject::DrawnObjects DrawnObject::EnemyBreakables;
DrawnObject::DrawnObjects DrawnObject::LivingDragonBreakables;
DrawnObject::DrawnObjects DrawnObject::Newborns;
std::unordered_map<std::string, std::string> DrawnObject::halloweenEventItemsToNormalItems;
engine::Event<engine::Ref<DrawnObject>> DrawnObject::OnMergeStart;
engine::Event<engine::Ref<DrawnObject>> DrawnObject::OnBecomeAlive;
engine::Event<engine::Ref<DrawnObject>> DrawnObject::OnObjectSpawn;
engine::Event<engine::Ref<DrawnObject>> DrawnObject::OnObjectDestroy;

using engine::Def;
using engine::Ref;
using engine::Vec2;
using engine::Vec3;

namespace {

constexpr std::initializer_list<MatchStateID> AT_LARGE = {MatchStateID::Idle, MatchStateID::SwoopingToCell,
	MatchStateID::SwoopingToOffGridLocation, MatchStateID::PostSwoopStillSelected};

bool IsOneOf(MatchStateID state, std::initializer_list<MatchStateID> states) {
	return std::ranges::find(states, state) != states.end();
}

template <class T>
Ref<T> As(const DrawnObject *object) {
	return Ref<DrawnObject>(const_cast<DrawnObject *>(object)).As<T>();
}

// Animations bring things back only almost.
bool IsNear(Vec3 a, Vec3 b) {
	return (a - b).LengthSquared() < 1e-10f;
}

} // namespace

// ---- What it is ----

Ref<engine::Renderer> DrawnObject::Renderer() const {
	if (!m_renderer)
		m_renderer = Object()->GetBelow<engine::Renderer>(true);
	return m_renderer;
}

Ref<Level> DrawnObject::CurrentLevel() {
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

bool DrawnObject::HasCategory(CategoryID category) const {
	return Definition && Definition->HasCategory(category);
}

bool DrawnObject::HasSameMetaCellSizeAs(Ref<DrawnObject> other) const {
	return Definition->IsSameSize(*other->Definition);
}

bool DrawnObject::RequiresCellPlacement() const {
	return OriginalDefinition ? OriginalDefinition->RequiresCellPlacement : _requiresCellPlacement;
}

void DrawnObject::SetDefinition(Def<MatchObjectDefinition> definition) {
	Definition = OriginalDefinition = definition;
}

void DrawnObject::SetDefinition(std::string_view prefabName) {
	Def<MatchObjectDefinition> definition = MatchObjectDefinition::TryGetDef(prefabName);
	if (!definition)
		GuiManager::ErrorMessage("Trying to create a DrawnObject from a prefab name that does not link to any "
								 "MatchObjectDefinition: " +
								 std::string(prefabName));
	SetDefinition(definition);
}

bool DrawnObject::Verify(const Ref<DrawnObject> &object) {
	if (object)
		return true;
	if (object.WasSet())
		GuiManager::ErrorMessage("Error: DrawnObject has been destroyed (gameobject is null), but something is attempting "
								 "to access it with DrawnObject.Verify().");
	return false;
}

int DrawnObject::CompareTo(const DrawnObject &other) const {
	int mine = Definition->CollectionBookSortOrder;
	int others = other.Definition->CollectionBookSortOrder;
	return mine < others ? -1 : mine > others;
}

std::string DrawnObject::ToString() const {
	return Object() ? Name() : "";
}

// ---- State ----

void DrawnObject::SetMatchState(MatchStateID state) {
	_matchState = state;
	WakeUp(false);
}

void DrawnObject::WakeUp(bool stayAwakeOnIdle) {
	m_stayAwakeOnIdle = stayAwakeOnIdle;
	if (!Enabled())
		SetEnabled(true);
}

void DrawnObject::Sleep() {
	m_stayAwakeOnIdle = false;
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
	return (IsOneOf(_matchState, AT_LARGE) ||
			   IsOneOf(_matchState, {MatchStateID::ReservedForMatchRecheck, MatchStateID::Keyhole})) &&
		   Definition->Selectable && !Get<Component_FilledWithDeath>() && !Get<Component_KeyObject>();
}

bool DrawnObject::IsInADraggableState() const {
	if (!Definition->Draggable || !IsInASelectableState())
		return false;
	Ref<Cell> anchor = m_metaCell ? m_metaCell.Anchor() : nullptr;
	return !anchor || !anchor->IsSticky;
}

bool DrawnObject::InTappableState() const {
	return !IsOneOf(_matchState, {MatchStateID::BeingCarried, MatchStateID::FlyingToUI, MatchStateID::Dying,
									 MatchStateID::Death, MatchStateID::Icon, MatchStateID::DrawOnly});
}

bool DrawnObject::IsInASellableState(bool ignoreSellable) const {
	bool rightState = IsOneOf(_matchState, AT_LARGE) ||
					  IsOneOf(_matchState, {MatchStateID::ReservedForMatchRecheck, MatchStateID::ReservedByEnemy,
											   MatchStateID::FlyingToUI, MatchStateID::Keyhole});
	return rightState && (ignoreSellable || Definition->GetIsSellable(Game::InAnEventArea())) &&
		   !Game::InAnEventArea_Type2_ScorePuzzle() && m_root && m_root->IsActive();
}

bool DrawnObject::IsInAKillableState() const {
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
	return CanDieFromTimeoutRightNow();
}

bool DrawnObject::CanLoseLifetimeRightNow() const {
	bool rightState = IsOneOf(_matchState, AT_LARGE) ||
					  IsOneOf(_matchState, {MatchStateID::ReservedForMatch, MatchStateID::ReservedForMatchRecheck,
											   MatchStateID::ReservedByEnemy});
	return rightState && !Dead() && (!Game::InAnEventArea_Type2_ScorePuzzle() || Definition->IsUIKindOfObject);
}

bool DrawnObject::Dead() const {
	return bool(DeathComponent);
}

bool DrawnObject::OnAnyDeadCell() const {
	return m_metaCell && m_metaCell.HasAnyDeadCells();
}

bool DrawnObject::HasTapsAvailable() const {
	return m_tapsLeft > 0 || Definition->InfiniteTaps;
}

bool DrawnObject::HasCustomLoot() const {
	return m_customLootBundle && m_customLootBundle->HasLoot();
}

bool DrawnObject::HasActiveTimers() const {
	auto goes = [](const std::optional<Timer> &timer) { return timer && timer->Going(); };
	return goes(m_deathTimer) || goes(m_tapRechargeTimer) || goes(m_autoTapTimer) || goes(m_harvestTimeoutTimer);
}

int DrawnObject::SellValue() const {
	if (!Game::InAHomeArea() && !Game::InAnEventArea())
		return 0;
	return m_hasDynamicSellValue ? m_dynamicSellValue : Definition->GetSellValue(Game::InAnEventArea());
}

void DrawnObject::SetDynamicSellValue(int coinAmount) {
	m_dynamicSellValue = coinAmount;
	m_hasDynamicSellValue = true;
}

bool DrawnObject::OnTapRequiresPayment() const {
	return Definition->OnTapGemCost() >= 1 && !m_onTapCostPaid && Game::InAHomeArea();
}

bool DrawnObject::WasUnlockedWithGems() const {
	return Game::InAHomeArea() && Definition->OnTapGemCost() >= 1 && m_onTapCostPaid;
}

float DrawnObject::Strength() const {
	return Definition->UsesDynamicStrength ? m_dynamicStrength : Definition->Strength;
}

void DrawnObject::SetStrength(float strength) {
	if (Definition->UsesDynamicStrength)
		m_dynamicStrength = strength;
	else
		GuiManager::ErrorMessage("Trying to set dynamic Strength value on an object that doesn't use dynamic strength: " +
								 ToString());
}

Ref<Component_MonsterHome> DrawnObject::Home() const {
	if (!m_homeComponent)
		GuiManager::ErrorMessage("Calling the Home property on DrawnObject on an object that has it set to null. This "
								 "should never be possible.");
	return m_homeComponent;
}

std::shared_ptr<LootBundle> DrawnObject::CustomLootBundle() {
	if (!m_customLootBundle)
		m_customLootBundle = std::make_shared<LootBundle>();
	return m_customLootBundle;
}

// ---- Place ----

float DrawnObject::X() const {
	return m_root ? m_root->Position().x : 0;
}

float DrawnObject::Y() const {
	return m_root ? m_root->Position().y : 0;
}

float DrawnObject::Z() const {
	return m_root ? m_root->Position().z : 0;
}

Vec2 DrawnObject::Position2D() const {
	return m_root ? m_root->Position().XY() : Vec2();
}

float DrawnObject::DrawnX() const {
	return DrawnObjectPosition2D().x;
}

float DrawnObject::DrawnY() const {
	return DrawnObjectPosition2D().y;
}

Vec3 DrawnObject::DrawnObjectPosition() const {
	return Vec3(DrawnObjectPosition2D(), Z());
}

Vec2 DrawnObject::DrawnObjectPosition2D() const {
	return m_localPositionAnimTarget ? Position2D() + m_localPositionAnimTarget->LocalPosition().XY() : Position2D();
}

Vec3 DrawnObject::PositionTopCenter() const {
	return {DrawnX(), DrawnY() + HalfHeight(), Z()};
}

Vec3 DrawnObject::DrawnPivotOffsetFromCenter() const {
	return Object()->Position() - DrawnCenter();
}

Vec3 DrawnObject::DrawnCenter() const {
	return Renderer() ? m_renderer->WorldBounds().Center() : Object()->Position();
}

float DrawnObject::Width() const {
	return Renderer() ? m_renderer->WorldBounds().Size().x : 0;
}

float DrawnObject::Height() const {
	return Renderer() ? m_renderer->WorldBounds().Size().y : 0;
}

float DrawnObject::HalfWidth() const {
	return Width() / 2;
}

float DrawnObject::HalfHeight() const {
	return Height() / 2;
}

bool DrawnObject::AtOriginalLocalTransform() const {
	if (!m_localPositionAnimTarget) {
		GuiManager::ErrorMessage(ToString() + " was supposed to have a valid m_localPositionAnimTarget as all DrawnObjects "
											  "do, but it didn't have one. Maybe this object was re-parented improperly.");
		return true;
	}
	engine::Quat turn = Object()->LocalRotation();
	float likeness = turn.x * m_originalRotation.x + turn.y * m_originalRotation.y + turn.z * m_originalRotation.z +
					 turn.w * m_originalRotation.w;
	return IsNear(m_localPositionAnimTarget->LocalPosition(), m_originalPosition) && likeness > 0.999999f &&
		   IsNear(Object()->LocalScale(), m_restingScale);
}

void DrawnObject::Describe(engine::Description<DrawnObject> &d) {
	d.Field("m_root", &DrawnObject::m_root);
}
REGISTER_COMPONENT(DrawnObject)
