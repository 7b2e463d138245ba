// How an object dies, is removed, or becomes another one.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Placement.h"
#include "board/kinds/LootTable.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/merge/ChainMatchInfo.h"
#include "board/object/DrawnObject.h"
#include "creatures/Component_ProjectileLauncher.h"
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "engine/core/SceneObject.h"
#include "engine/log/Log.h"
#include "foundation/DEBUG.h"
#include "foundation/Globals.h"
#include "foundation/Reports.h"
#include "level/goals/GameActionHandler.h"
#include "ui/GuiManager.h"
#include "ui/motion/ObjectAnim.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"
#include "world/camera/CameraManager.h"

#include <algorithm>

using engine::Def;
using engine::Ref;
using engine::Vec2;

namespace {

// In these states an object belongs to somebody else, is on its way out, or is only a picture.
bool IsSpokenFor(MatchStateID state) {
	switch (state) {
	case MatchStateID::BeingCarried:
	case MatchStateID::ReservedForMatch:
	case MatchStateID::ReservedByEnemy:
	case MatchStateID::Matching:
	case MatchStateID::Dying:
	case MatchStateID::Death:
	case MatchStateID::Icon:
	case MatchStateID::Keyhole:
	case MatchStateID::DrawOnly:
		return true;
	default:
		return false;
	}
}

} // namespace

// ---- Dying ----

bool DrawnObject::TrySetToSetToDying(DeathReasonID deathReason, bool instakillOverride, float shrinkSeconds) {
	// Refuses an object that is already Dying as well, so a second call can change neither the
	// reason nor the timer.
	if (IsSpokenFor(_matchState))
		return false;
	SetMatchState(MatchStateID::Dying);
	m_deathReason = deathReason;
	if (s_dropTargetMostRecentTarget == this)
		HideDropTargetHighlightAndInfo();
	m_instakillOverride = instakillOverride;
	// Either flag skips the shrinking, and then no timer is set here. Update_Dying must test the
	// same two flags before it touches m_deathTimer, which may be empty.
	if (!instakillOverride && !Definition->InstaDeathOnDie) {
		// The timer that measured the object's lifetime is replaced; from here on it measures the
		// shrinking.
		m_deathTimer = Timer(shrinkSeconds);
		ObjectAnim::PlayDieFromTimeout(this);
	}
	return true;
}

void DrawnObject::Update_Dying() {
	if (!m_instakillOverride && !Definition->InstaDeathOnDie) {
		m_deathTimer->Update(engine::Clock::Delta());
		if (!m_deathTimer->Done())
			return;
	}
	TriggerDeathLootTableAndKillMe();
}

void DrawnObject::TriggerDeathLootTableAndKillMe() {
	// Registered while the object still stands, because the action is handed the object itself.
	if (m_deathReason == DeathReasonID::LifeTimedOut)
		GameActionHandler::RegisterAction(GameActionTypeID::DieFromTimeout, this, 1);
	// Has to be worked out before DestroyDrawnObject, which overwrites m_deathReason with its own
	// argument. NoHPLeft is not listed, since DieFromNoHP has dropped its remains by then.
	bool leavesLoot = m_deathReason == DeathReasonID::LifeTimedOut || m_deathReason == DeathReasonID::HarvestedAway ||
					  m_deathReason == DeathReasonID::Tapped;
	Def<LootTable> loot = leavesLoot ? Definition->DeathLootTable() : nullptr;
	std::string kind = loot ? loot->DropPrefab() : "";
	Vec2 place = Position2D();
	// The old object gives up its cells before the drop looks for a free one, so the drop can land
	// just where it stood. Kind and place are read beforehand for that reason.
	DestroyDrawnObject();
	if (kind.empty())
		return;
	CreateAtPointAndSwoopToFreeCell(kind, place);
	AudioManager::PlayAt(&AudioManager::SFX_ObjectGrowsOrMiscAppears, engine::Vec3(place));
}

bool DrawnObject::TryFlyToUIAtScreenLocation(Ref<engine::SceneObject> uiTarget, engine::Callback<> hitUICallback) {
	if (IsSpokenFor(_matchState))
		return false;
	// Only stored here; Update_FlyToUI works out the way anew in each frame, so the flight follows
	// a target or a camera that moves.
	m_uiTarget = uiTarget;
	m_hitUICallback = std::move(hitUICallback);
	SetMatchState(MatchStateID::FlyingToUI);
	return true;
}

void DrawnObject::Update_FlyToUI() {
	// Where the HUD lacks the target, the flight is over at once.
	Vec2 rest = m_uiTarget ? GuiManager::GetWorldPositionOfGUI(m_uiTarget).XY() - DrawnObjectPosition2D() : Vec2();
	// The distance for this frame. With a factor of 20, a speed of 0.5 and a frame of 0.02 seconds
	// it would be 0.2 world units.
	float step = CameraManager::Instance->ScreenWidthHeightFactorInWorldCoords() *
				 k_FlyToUISpeed_ScreenCoveredPerSecond * engine::Clock::Delta();
	// It moves only while at least one full step is left, so it cannot overshoot. On arrival a
	// callback decides what follows: the state stays FlyingToUI, and the callback comes again in
	// the next frame unless it ends the flight. Without one the object dies with no shrinking.
	if (m_uiTarget && rest.Length() >= step)
		MoveRootPosition(rest.Normalized() * step);
	else if (m_hitUICallback)
		m_hitUICallback();
	else
		TrySetToSetToDying(DeathReasonID::ReachedTarget, true);
}

// ---- Removal ----

void DrawnObject::DestroyDrawnObject(DeathReasonID deathReason) {
	if (m_destroyedProperly)
		return;
	// An object that never went through MainInitialization goes quietly: the flag keeps
	// OnObjectDestroy from firing below.
	if (!m_initialized)
		m_destroyedImmediately = true;
	m_deathReason = deathReason;
	if (DEBUG::PrintObjectDestruction)
		Globals::LogCorvaMessage("Destroying: " + (Definition ? Definition->PrefabName : Name()) +
								 " [GUID: " + m_guidString + "] (Reason: " + engine::ToText(deathReason) + ")");
	if (!m_destroyedImmediately)
		OnObjectDestroy.Fire(this);
	ReduceDragonPower();
	// Set before the handlers below run, so that whoever looks at the object from there sees it
	// dead, and UpdateHP and TrySetToSetToDying refuse it.
	SetMatchState(MatchStateID::Death);
	if (deathReason == DeathReasonID::SlaveMatched)
		ChainMatchInfo::PingFromDyingMatchSlaveInput(this);
	if (Definition && !IsIcon)
		Definition->Event_DestroyedFunction(this, deathReason);

	if (s_dropTargetMostRecentTarget == this)
		HideDropTargetHighlightAndInfo();
	RemoveGreenArrow();
	CleanUpProjectiles();
	// Must come before VacateMetaCell, which empties m_targetMetaCell when it equals the occupied
	// cell.
	if (m_selected)
		m_targetMetaCell.UnhighlightAnyRedCells();
	ClearCurrentPushList();
	VacateMetaCell();
	ClearMatchPartners();
	RemoveHighlight();
	DetachProgressBar();
	RemoveFromCategoryLists();
	Tween::StopTweensOn(this);
	// Set before the engine is asked to destroy the root, because OnDestroy reports an object that
	// arrives there without this flag.
	m_destroyedProperly = true;
	// With OnDestroy already running, the scene object is going anyway and is not destroyed a
	// second time.
	if (m_onDestroyCalled)
		return;
	// The root may still exist after this call, so it is switched off as well.
	engine::Destroy(m_root);
	if (m_root)
		m_root->SetActive(false);
}

void DrawnObject::DestroyDrawnObject_Immediate(DeathReasonID reason) {
	// Makes DestroyDrawnObject skip the OnObjectDestroy event; the rest of the removal is the
	// same.
	m_destroyedImmediately = true;
	DestroyDrawnObject(reason);
}

void DrawnObject::DestroyComponent() {
	// Tells OnDestroy that only the component goes, so that it neither cleans up nor reports.
	didDestroyComponent = true;
	engine::Destroy(Ref<engine::Component>(this));
}

void DrawnObject::CleanUpProjectiles() {
	if (m_projectileLauncher)
		m_projectileLauncher->StopShooting();
}

// Whoever destroys the scene object of a board object without asking the object itself is found here.
void DrawnObject::OnDestroy() {
	if (didDestroyComponent)
		return;
	m_onDestroyCalled = true;
	// A scene change or the end of the program sweeps objects away without DestroyDrawnObject, so
	// nothing is reported then.
	if (Game::IsChangingScenes || engine::Engine::IsQuitting())
		return;
	std::string text = (Definition ? Definition->PrefabName : Name()) + " " + m_guidString;
	if (!m_destroyedProperly) {
		// An icon may simply vanish with its widget and tidies up after itself; anything else
		// should have been destroyed through its own method.
		if (IsIcon)
			DestroyDrawnObject_UI_Icon();
		else
			engine::Log::Error(
				"DrawnObject has been destroyed, but somehow DestroyDrawnObject() was never called on it: " + text);
		return;
	}
	const DrawnObjects *alike = Definition ? DrawnObjectLists.TryGetValue(Definition) : nullptr;
	if (alike && std::ranges::find_if(*alike, [this](const auto &entry) { return entry == this; }) != alike->end()) {
		Globals::ReportError(
			"PROBLEM: DrawnObject has been destroyed properly, but is still in its category lists. Did "
			"we somehow skip calling DestroyDrawnObject()? " +
			text);
		// A stale entry would leave the list pointing at a destroyed object, so it is taken out
		// after the report.
		RemoveFromCategoryLists();
	}
}

// ---- Replacement ----

// The new object takes the old one's place, so a larger one must first find its own. When there is nothing to put
// there, the old object stays.
Ref<DrawnObject> DrawnObject::DestroyAndReplaceWith(Def<MatchObjectDefinition> definitionOfObjectToCreate,
													bool wasConstructed) {
	const MatchObjectDefinition &kind = *definitionOfObjectToCreate;
	// One larger dimension is enough: a kind of 1 by 2 counts as larger than one of 2 by 1,
	// although both cover two cells.
	bool isLarger = kind.WidthInTiles > Definition->WidthInTiles || kind.HeightInTiles > Definition->HeightInTiles;
	if (isLarger)
		Globals::ReportError("A drawn object (" + Definition->EnglishName +
							 ") is trying to replace is trying to replace itself with one that has a larger grid "
							 "footprint in at least one dimension (" +
							 kind.EnglishName + ")");
	Vec2 place = Position2D();
	Ref<DrawnObject> created;
	if (isLarger && kind.RequiresCellPlacement) {
		// Its land counts as free for the newcomer.
		MetaCell home = m_metaCell;
		// Clears m_metaCell, so the copy in home is what allows the old object to return when
		// nothing could be created.
		VacateMetaCell();
		created = CreateAtPointAndSwoopToFreeCell(kind.PrefabName, place);
		if (!created) {
			if (home)
				OccupyMetaCell(home);
			return nullptr;
		}
		created->m_justBuilt = wasConstructed;
		// Only now, when the newcomer exists, is the old object given up.
		DestroyDrawnObject(DeathReasonID::Replaced);
		return created;
	}

	created = Create(kind.PrefabName);
	if (!created)
		return nullptr;
	created->m_justBuilt = wasConstructed;
	MetaCell footprint;
	if (kind.RequiresCellPlacement) {
		// An object on its way to another cell is replaced where it is heading, not where it
		// stands.
		footprint = m_targetMetaCell ? m_targetMetaCell : m_metaCell;
		// Another size needs another footprint, centred on the old one: a 1 by 1 kind that
		// replaces a 2 by 2 one cannot use its four cells.
		if (!footprint || !Definition->IsSameSize(kind)) {
			Vec2 centre = footprint ? footprint.Center : place;
			footprint = Board::Instance()->GetMetaCell_CenteredOn(centre.x, centre.y, kind.WidthInTiles,
																  kind.HeightInTiles, true);
		}
	}
	// Must come before the question whether the footprint is occupied, since the old object itself
	// would count as the occupant.
	DestroyDrawnObject(DeathReasonID::Replaced);
	bool hasRoom = footprint && !footprint.Occupied();
	created->SetRootPosition(hasRoom ? footprint.Center : place);
	// Without room, a kind that needs cells is sent to a free place or into an orb, and what comes
	// back takes the place of created. Other kinds stay at the old position.
	if (hasRoom)
		created->OccupyMetaCell(footprint);
	else if (kind.RequiresCellPlacement)
		created = Globals::SwoopDropToFreeMetaCell_OrShoveIntoOrb(created, true);
	ObjectAnim::PlayNewObjectAppear(created);
	CreateMatchParticlesFor(created);
	created->PlayMatchCreatedSound();
	return created;
}
