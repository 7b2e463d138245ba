// From the moment an object stands in the scene to what it does in each frame.

#include "app/Game.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/Component_Spawner.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/kinds/OnTapBehaviorDefinition.h"
#include "board/kinds/SpawnBehaviorDefinition.h"
#include "board/meters/TapsLeft_Visualizer.h"
#include "board/object/DrawnObject.h"
#include "creatures/Component_ProjectileLauncher.h"
#include "creatures/book/DragonBookPip.h"
#include "creatures/dragons/Monster.h"
#include "creatures/dragons/WorkableOn.h"
#include "creatures/homes/Component_MonsterHome.h"
#include "engine/core/Clock.h"
#include "engine/graphics/Renderer.h"
#include "engine/input/Colliders.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "foundation/SceneHelpers.h"
#include "level/Level.h"
#include "level/goals/GameActionHandler.h"
#include "level/goals/GoalManager.h"
#include "play_events/HwAnalyticsHelper.h"
#include "play_events/Track.h"
#include "ui/hud/Menu_ItemsDiscovered.h"
#include "ui/motion/Component_BaseAnimTween.h"
#include "ui/motion/Tween.h"
#include "world/input/Component_DragMomentum.h"

using engine::Def;
using engine::Ref;

// ---- Set-up ----

void DrawnObject::Awake() {
	instantiationFrame = engine::Clock::FrameCount();
	// Entered before anything below can fail, so even an object that is destroyed in here has been
	// listed.
	Newborns.push_back(this);
	m_baseAnimComponent = Get<Component_BaseAnimTween>();
	Constructible = Get<Component_Constructible>();
	WorkableComponent = Get<WorkableOn>();
	// Checked only with the slow checks on. The object is not initialized yet, so it goes without
	// firing OnObjectDestroy.
	if (DEBUG::CheckErrors_ThisIsASlowOperation && !Get<engine::Collider>()) {
		Globals::ReportError(ToString() + " has no box or polygon collider, and needs one.");
		DestroyDrawnObject_Immediate();
		return;
	}

	Ref<engine::SceneObject> object = Object();
	// An object without a root gets one at its own position and is hung below it, because
	// movement, depth and removal all work through the root.
	if (!m_root) {
		if (object->Parent())
			Globals::ReportError(ToString() +
								 ": ERROR>> Root needs to be set in the editor on the DrawnObject component. "
								 "Drag the root object into the root field.");
		m_root = Globals::CreateNewRoot();
		m_root->SetPosition(object->Position());
		object->SetParent(m_root);
	}
	// The new level takes the object's place among its siblings, which may be coming to life one after the other.
	size_t place = object->SiblingIndex();
	// The result is a chain of three: the root, this level, and the object.
	m_localPositionAnimTarget = Globals::CreateNewRoot();
	m_localPositionAnimTarget->SetName("PosAnimTarget");
	m_localPositionAnimTarget->SetPosition(object->Position());
	m_localPositionAnimTarget->SetParent(m_root);
	object->SetParent(m_localPositionAnimTarget);
	m_localPositionAnimTarget->SetSiblingIndex(place);

	// Read after the relinking, since it is this level that now hangs directly under the root.
	m_originalPosition = m_localPositionAnimTarget->LocalPosition();
	// Both start out alike. The resting scale shrinks later with taps and harvests, while the
	// original one stays as the measure for it.
	m_restingScale = m_originalScale = object->LocalScale();
	m_originalRotation = object->LocalRotation();
	if (Renderer()) {
		m_originalSortingLayerID = m_renderer->SortingLayer();
		engine::Bounds bounds = m_renderer->WorldBounds();
		// How far the picture reaches above the object's own position: a top at 3.5 with the
		// object at 2 gives 1.5. Empty bounds would give a meaningless height, hence the 0.
		m_originalHeightOffsetToTop = bounds.IsEmpty() ? 0 : bounds.max.y - Y();
	}
}

void DrawnObject::MainInitialization() {
	if (m_initialized)
		return;
	// Set before the work starts, so a nested or later call returns at once. Any destruction from
	// here on also fires OnObjectDestroy, unless it is an immediate one.
	m_initialized = true;
	initializationFrame = engine::Clock::FrameCount();
	SetGuid();
	if (_matchState == MatchStateID::Death) {
		Globals::ReportError(ToString() + " is being initialized, but it is dead already.");
		return;
	}
	if (!Definition) {
		Def<MatchObjectDefinition> definition = MatchObjectDefinition::TryGetDef(Name());
		// Tries the plain name first and then the same name with the suffix, so an object called
		// Tree may also find the definition Tree_Root.
		SetDefinition(definition ? definition : MatchObjectDefinition::TryGetDef(Name() + "_Root"));
		if (!Definition) {
			Globals::ReportError("** NOT attaching definition to: " + Name());
			// Everything below reads the definition, so an object without one cannot go on.
			engine::Destroy(m_root);
			return;
		}
	}
	// A keyhole is not counted as an icon here and goes through most of what follows.
	bool isIcon = _matchState == MatchStateID::Icon || _matchState == MatchStateID::DrawOnly;
	m_root->SetName((isIcon ? "ICON: " : "") + Definition->PrefabName + " [" + m_guidString + "]");
	if (isIcon)
		return;
	InitLocalDataFromDefinition_Universal();
	// Without a level there is no board to stand on. A no from Init_TryTakePlace means that the
	// object has been destroyed, so it must not get into the lists below.
	if (!CurrentLevel() || !Init_TryTakePlace())
		return;

	AddToCategoryLists();
	InitLocalDataFromDefinition_InLevel();
	// Needs the counts of taps and charges, which are either freshly set or restored by now.
	RefreshShrinkScaleFromTapOrHarvest();
	Init_TrySatisfyGoals();
	if (Definition->Draggable && !Definition->RequiresCellPlacement)
		m_dragMomentum = Object()->GetOrAdd<Component_DragMomentum>();
	Definition->Event_CreatedFunction(this);
	if (_matchState != MatchStateID::Keyhole) {
		TryInitTapVisualizer();
		TryGiveCreationPoints();
		TryCreateChainBonusEssence();
		TryAddLock();
		TryAddTapArrow(false);
		TryAddWinObjectParticles();
		TryShowCreationDialog();
		TryTrackNewDragonPower();
	}
	// Forced, because an idle object that has not moved would otherwise keep the depth it was
	// created with.
	UpdateZ(true);
	if (Definition->IsFog)
		SetEnabled(false);
	if (!IsAMonster() && !m_onlyForItsRecord)
		TriggerObjSpawnEvent();
	// Together with LoadedFromSave, this tells InitLocalDataFromDefinition_Universal to leave the
	// saved counts alone.
	if (!IsTemporary)
		isOriginalObjectInitialized = true;
}

// What a level brings without a footprint finds it here. The answer is no when the object has gone into a loot orb.
bool DrawnObject::Init_TryTakePlace() {
	if (!RequiresCellPlacement()) {
		// An object that was alive when saved does not get them again; one that was dead when
		// saved does, as does a new one unless it was made immune.
		if (!MakeImmuneToDeathOnCreation && (!LoadedFromSave || WasDeadWhenSaved))
			TryAddDeathComponents();
		return true;
	}
	// These either have their place or are not supposed to take one now.
	if (m_metaCell || m_onlyForItsRecord || _matchState == MatchStateID::BeingCarried ||
		_matchState == MatchStateID::Keyhole)
		return true;
	bool isOrb = bool(Get<LootOrb>());
	// Once the level stands, an ordinary object is left where it was put; whoever created it gives
	// it a footprint.
	if (CurrentLevel()->LoadComplete) {
		// An orb that holds what lost its place appears over that.
		if (isOrb && _matchState == MatchStateID::Idle)
			Globals::SwoopDropToFreeMetaCell(this);
		return true;
	}

	MetaCell place = Board::Instance()->GetMetaCell_CenteredOn(X(), Y(), this, true);
	if (place && !place.Occupied()) {
		// Moves the object to the exact centre of the cells it is about to take, since its stored
		// position may be slightly off.
		SetRootPosition(place.Center);
		OccupyMetaCell(place);
		return true;
	}
	// An orb is itself the remedy for lack of room, so it is sent to a free place and not put into
	// another orb.
	if (isOrb) {
		Globals::SwoopDropToFreeMetaCell(this);
		return true;
	}
	if (place)
		Globals::RecordLog(m_root->Name() + " is trying to occupy a cell that's already occupied, at " +
						   place.ToString());
	else
		Globals::RecordLog("Could not get meta cell for: " + ToString() +
						   ". Board is too full. Putting it into a loot orb intead.");
	// If no orb can be made, the object stays in the scene without a footprint and its set-up goes
	// on.
	if (!LootOrb::CreateFromInstance(this))
		return true;
	// The orb stands for the object from now on, so this copy leaves without firing
	// OnObjectDestroy.
	DestroyDrawnObject_Immediate();
	return false;
}

void DrawnObject::InitLocalDataFromDefinition_Universal() {
	// Comes before the test for saved data, because a loaded object needs its spawner set up as
	// well.
	if (Definition->SpawnsObjects()) {
		m_spawnComponent = Object()->GetOrAdd<Component_Spawner>();
		m_spawnComponent->Init(this);
	}
	// What was saved stands.
	if (LoadedFromSave && isOriginalObjectInitialized)
		return;
	if (m_spawnComponent && !Definition->SpawnDefinition->HasInfiniteSpawns())
		m_spawnChargesLeft = Definition->SpawnDefinition->SpawnCycleCharges;
	// Drawn once and kept in both fields: the first counts down, the second remains as the whole
	// for the shrinking.
	m_tapsLeft = m_startingTaps = Definition->NumTaps.Random();
	if (Definition->TapBehavior && Definition->TapBehavior->RechargesTaps)
		m_tapRechargeTimer = Timer(Definition->TapBehavior->RechargeTapEveryNSeconds);
	if (Definition->HarvestIsExhaustible())
		m_harvestChargesLeft = m_startingHarvestCharges = Definition->HarvestCharges;
	if (Definition->DiesAfterTimeout())
		m_deathTimer = Timer(*Definition->LifetimeRange);
	HP = float(Definition->StartingHP);
}

void DrawnObject::InitLocalDataFromDefinition_InLevel() {
	if (HasCategory(CategoryID::MonsterHouse))
		m_homeComponent = Get<Component_MonsterHome>();
	if (Definition->Shoots()) {
		m_projectileLauncher = Object()->GetBelow<Component_ProjectileLauncher>(true);
		if (m_projectileLauncher)
			m_projectileLauncher->Init(this);
		else
			Globals::ReportError("Prefab for " + m_root->Name() +
								 " has projectile data, but has no Component_ProjectileLauncher on it. That should be "
								 "attached to a separate game object at the location of projectile origin under the "
								 "DrawnObject.");
	}
	// Made anew for loaded objects too, so the wait for the first automatic tap starts from the
	// beginning after loading.
	if (Definition->TapBehavior && Definition->TapBehavior->Has_AutoTap)
		m_autoTapTimer = Timer(Definition->TapBehavior->AutoTap_Seconds);
	if (m_tapVisualizer)
		m_tapVisualizer->TapAmountChanged();
}

void DrawnObject::Init_TrySatisfyGoals() {
	if (_matchState == MatchStateID::Keyhole)
		return;
	Ref<Level> level = CurrentLevel();
	Ref<Monster> dragon = AsMonster();
	// A loaded object was counted when it first appeared. A summoned dragon is the exception and
	// counts as created although it comes from a save.
	if (!LoadedFromSave || (dragon && dragon->Summoned())) {
		// What a fresh map brings with it is no creation by the player, but it still counts as
		// owned in HaveObjects below.
		if (!CreatedDuringFreshMapLoad) {
			// Read beforehand, because the discovery below may change it; the event is sent only
			// when the state goes from undiscovered to just discovered.
			DiscoveryItemStateID before = Definition->m_discoveryState;
			GameActionHandler::RegisterAction(GameActionTypeID::Create, this, 1);
			Menu_ItemsDiscovered::TryItemDiscovered(this);
			DragonBookPip::TryUpdateDragonBookPIP(this);
			if (before == DiscoveryItemStateID::Undiscovered &&
				Definition->m_discoveryState == DiscoveryItemStateID::JustDiscoveredAndUnlockable && !Definition->IsFog)
				HwAnalyticsHelper::SendDiscoverEvent(level->ID, Definition, int64_t(m_guid));
		}
		GoalManager::HaveObjects(this);
		if (Definition->TrackCreationInHomeLevels && Game::InAHomeArea())
			Track::ObjectCreated(level->ID, this, GetObjectCountOfType(Definition));
	}
	// Asked for loaded objects as well, since they too can complete a level.
	GoalManager::CheckForLevelCompletion(*this);
}

// How much of its taps and harvests is left shows in its size.
void DrawnObject::RefreshShrinkScaleFromTapOrHarvest() {
	bool shrinksOnTap = Definition->TapBehavior && Definition->TapBehavior->ShrinkOnTap;
	if (_matchState == MatchStateID::BeingCarried || _matchState == MatchStateID::Icon ||
		_matchState == MatchStateID::DrawOnly || (!shrinksOnTap && !Definition->ShrinkWithHarvest))
		return;
	if (m_startingHarvestCharges == 0 && m_startingTaps == 0) {
		Globals::ReportError("Requesting RefreshShrink due to harvest or tap, but " + ToString() +
							 " has no starting number of taps or harvest charges recorded.");
		return;
	}
	int total = 0;
	int left = 0;
	// Harvests and taps are added into one measure. With 3 of 4 charges and 1 of 4 taps left, 4 of
	// 8 remain, and the size becomes the constant times 1.5.
	if (Definition->ShrinkWithHarvest && m_startingHarvestCharges > 0) {
		total += m_startingHarvestCharges;
		left += m_harvestChargesLeft;
	}
	if (shrinksOnTap && m_startingTaps > 0) {
		total += m_startingTaps;
		left += m_tapsLeft;
	}
	// The same count as last time needs no new animation.
	if (total == 0 || left == m_lastHarvestTapChargeTotalForShrink)
		return;
	m_lastHarvestTapChargeTotalForShrink = left;
	// Runs from the constant itself, with nothing left, to twice the constant when all is left.
	float size = k_MIN_SHRINK_SCALE_FROM_TAP_AND_HARVEST * (1 + float(left) / float(total));
	// Scaled from the original and not from the current size, or each refresh would shrink the
	// object further. The depth keeps its scale.
	m_restingScale = {m_originalScale.x * size, m_originalScale.y * size, m_restingScale.z};
	Tween::EaseBackToOriginalScale(this);
}

// ---- Each frame ----

void DrawnObject::Update() {
	// Without a Game instance the object still runs; with one it waits until there is a level.
	if ((Game::Instance && !CurrentLevel()) || Game::IsSimulationPaused())
		return;
	switch (_matchState) {
	case MatchStateID::Idle:
		Update_Idle();
		break;
	case MatchStateID::SwoopingToCell:
		Update_SwoopToCell();
		break;
	case MatchStateID::SwoopingToOffGridLocation:
		Update_SwoopToOffGridLocation();
		break;
	case MatchStateID::PostSwoopStillSelected:
	case MatchStateID::Icon:
		// Sleeping ends these updates, so it has to wait until no timer needs them.
		if (!HasActiveTimers())
			Sleep();
		break;
	case MatchStateID::Matching:
		Update_Matching();
		break;
	case MatchStateID::FlyingToUI:
		Update_FlyToUI();
		break;
	case MatchStateID::Dying:
		Update_Dying();
		break;
	default:
		break;
	}
	if (_matchState != MatchStateID::Icon && _matchState != MatchStateID::DrawOnly)
		Update_LifetimeAndTimers();
}

void DrawnObject::Update_Idle() {
	if (DEBUG::CheckErrors_ThisIsASlowOperation && RequiresCellPlacement() && !(m_metaCell == m_targetMetaCell)) {
		const std::string &kind = Definition->PrefabName;
		Globals::ReportError(!m_metaCell         ? "ZOIKS! " + kind + "'s MetaCell is NULL"
							 : !m_targetMetaCell ? "ZOIKS! " + kind + "'s Target MetaCell is NULL"
												 : "ZOIKS!\n      " + kind + m_metaCell.ToString() +
													   "\n      != target cell\n      " + m_targetMetaCell.ToString());
	}
	// The first idle frame fixes the depth and looks for a chain reaction, and sleep can follow in
	// the next one at the earliest. An object told to stay awake repeats this in each idle frame.
	if (!m_didFirstIdleUpdate || m_stayAwakeOnIdle) {
		m_didFirstIdleUpdate = true;
		UpdateZ(true);
		TryChainReactionMatch();
	} else if (!HasActiveTimers()) {
		Sleep();
	}
}

void DrawnObject::Update_LifetimeAndTimers() {
	if (IsTemporary)
		return;
	float seconds = engine::Clock::Delta();
	if (m_harvestTimeoutTimer)
		m_harvestTimeoutTimer->Update(seconds);
	if (m_meterTimeout) {
		m_meterTimeout->Update(seconds);
		// The meter hides itself once no hit has come for the length of the timeout.
		if (m_meterTimeout->Done())
			DetachProgressBar();
	}
	if (m_autoTapTimer) {
		m_autoTapTimer->Update(seconds);
		// A timer that runs out while the object is busy does not tap; the tap waits until the
		// object is Idle.
		if (m_autoTapTimer->Done() && Idle()) {
			TriggerTapBehavior();
			// With no taps left, the timer is dropped, so HasActiveTimers need not count it any
			// more.
			if (HasTapsAvailable())
				m_autoTapTimer->Reset();
			else
				m_autoTapTimer.reset();
		}
	}
	if (m_tapRechargeTimer) {
		m_tapRechargeTimer->Update(seconds);
		if (m_tapRechargeTimer->Done()) {
			TryReplenishTap();
			m_tapRechargeTimer->Reset();
		}
	}
	// The same timer serves the shrinking once the object is Dying. Time counts only while the
	// object may lose lifetime, so the remaining life is otherwise kept.
	if (m_deathTimer && Definition->DiesAfterTimeout() && CanLoseLifetimeRightNow()) {
		m_deathTimer->Update(seconds);
		// If the state forbids dying just now, the call is refused and made again in a later
		// frame.
		if (m_deathTimer->Done())
			TrySetToSetToDying(DeathReasonID::LifeTimedOut);
	}
}

void DrawnObject::LateUpdate() {
	if (_matchState == MatchStateID::Icon || _matchState == MatchStateID::DrawOnly)
		return;
	UpdateZ(false);
	// Stored after UpdateZ, which compares with it to see whether the object has moved since the
	// last frame.
	LastPosition = Object()->Position();
}

// ---- Depth ----

float DrawnObject::GetProperZDepth() const {
	if (!m_root)
		return 0;
	// Depth follows height on the board: at a Y of 3 with a ZPush of 0.5 it is 3.5, and a selected
	// object gets less by k_heldZPush.
	if (_matchState != MatchStateID::BeingCarried)
		return Y() + Definition->ZPush - (m_selected ? k_heldZPush : 0);
	// A carried object takes the height of its topmost carrier, so that its depth changes with the
	// carrier and not with its own offset. Carried without a parent, it gets 0.
	return m_root->Parent() ? m_root->Topmost()->Position().y : 0;
}

void DrawnObject::UpdateZ(bool forceUpdate) {
	if (!m_root || !Definition)
		return;
	if (!forceUpdate && !ForceUpdateZ) {
		bool moved = X() != LastPosition.x || Y() != LastPosition.y;
		// An idle object that is not selected keeps its depth even when it has moved, unless it is
		// a being. Beings change their place while idle.
		if (!moved || (Idle() && !m_selected && !IsABeing()))
			return;
	}
	m_root->SetPosition({X(), Y(), GetProperZDepth()});
}

// Forced, because the object may be idle again by the end of the movement, and the ordinary call
// in LateUpdate would then leave the old depth.
void DrawnObject::Tween_MoveTo_Root_OnCompleteCallback() {
	UpdateZ(true);
}
