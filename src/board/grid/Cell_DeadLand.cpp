// How a square dies, shows it, and comes back to life.

#include "app/Game.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/meters/Component_ProgressMeter.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Clock.h"
#include "engine/core/Template.h"
#include "engine/widgets/Slider.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "foundation/text/ScriptLocalization.h"
#include "foundation/values/Chance.h"
#include "level/Level.h"
#include "level/goals/GoalManager.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_KeyObject.h"
#include "ui/hud/InLevel_UIEventHandler.h"
#include "ui/motion/ParticleManager.h"
#include "ui/motion/Tween.h"
#include "ui/sound/AudioManager.h"

using engine::Ref;

Ref<Component_FilledWithDeath> Cell::DeathComponent() const {
	return m_deathComponent;
}

bool Cell::Dead() const {
	// A component already marked Destroyed no longer counts, so the cell can be alive while
	// DeathComponent() still returns something.
	return m_deathComponent && !m_deathComponent->Destroyed;
}

// Progress is a fraction that adds up over calls, with 1 as the limit: three pushes of 0.4 give
// 0.4, 0.8 and 1.2, and the third one kills the cell at a random level. A dead cell takes no more.
void Cell::AddDeadeningProgress(float percentTowardDead, int maxPossibleDeadLevel) {
	if (Dead())
		return;
	m_deadeningProgressPercent += percentTowardDead;
	if (m_deadeningProgressPercent >= 1)
		MakeDead(Globals::RandomInt(1, maxPossibleDeadLevel));
	else
		TryShowDeadeningMeter();
}

// Kills the cell at once, whatever its progress. AddDeadeningProgress ends here, and
// CellReturnedToLife is the way back.
void Cell::MakeDead(int deadLevel) {
	if (deadLevel > DeadLevel::s_MaxDeadLevel) {
		Globals::ReportError("Trying to make cell dead in MakeDead() with dead level ( " + engine::ToText(deadLevel) +
							 " that is higher than the maximum dead level of " +
							 engine::ToText(DeadLevel::s_MaxDeadLevel));
		// A level that is too high is reported and lowered, and the cell still dies.
		deadLevel = DeadLevel::s_MaxDeadLevel;
	}
	Ref<Component_FilledWithDeath> death = m_board->AddDeathComponentToCell(this);
	death->InitDeadLevel(deadLevel, Object(), true);
	if (Occupied())
		m_occupant->TryAddDeathComponents();
	// Objects off the grid are not occupants, so they are looked up by position and take on death
	// separately.
	for (Ref<DrawnObject> above : GetOffGridObjectsAboveMe())
		above->TryAddDeathComponents();

	AudioManager::PlayAt(&AudioManager::SFX_TileKilled, Object());
	Tween::ShakeCamera_LandKilled();
	engine::InstantiateAt(PrefabDB::GetPrefab(PrefabDB::kPrefabName_ParticlesTileDeadened), Object()->Position());
	// A cell killed outright may have no meter, and then this does nothing.
	TryDestroyDeadeningMeter();
	m_board->TryAddLevelDyingVFX();
	if (IsLockedKeyhole() && KeyObjectSilhoutte)
		KeyObjectSilhoutte->MakeDead();
	// Losing the last living cell loses the game. The test of Instance lets a board without a game
	// go through the same steps.
	if (m_board->LivingCells.empty() && Game::Instance)
		Game::Instance->Defeated();
}

void Cell::CellReturnedToLife() {
	// The effect is known by the number of living cells, so this one must not count yet.
	m_board->TryRemoveLevelDyingVFX();
	std::erase(m_board->DeadCells, this);
	std::erase(m_board->OutterRingDeadCells, this);
	m_board->LivingCells.push_back(this);
	// Cleared before the occupant and the objects above are told, so that Dead() already answers
	// false when they drop their own death components.
	m_deathComponent = nullptr;

	// An empty DeadCells is not enough: dead cells in fog are asked about separately, and one of
	// them holds back the news that all land is healed.
	if (m_board->DeadCells.empty() && !CloudDungeon::IsThereAnyCellWithFogAndDead())
		AllLandHealed();
	// An occupied cell stays out of EmptyLivingCells; ClearOccupant adds it when the occupant
	// leaves.
	if (Occupied())
		m_occupant->TryRemoveDeathComponents();
	else
		m_board->EmptyLivingCells.push_back(this);
	if (IsLockedKeyhole() && KeyObjectSilhoutte)
		KeyObjectSilhoutte->MakeAlive();
	for (Ref<DrawnObject> above : GetOffGridObjectsAboveMe())
		above->TryRemoveDeathComponents();

	AudioManager::PlayAt(&AudioManager::SFX_ReviveDeadLand, Object()->Position());
	GoalManager::HealLandCell();
	// An object that covers both this cell and the neighbor is skipped, since it has been dealt
	// with above as the occupant.
	for (Ref<Cell> neighbor : {m_left, m_right, m_up, m_down})
		if (neighbor && neighbor->Occupied() && neighbor->m_occupant != m_occupant)
			neighbor->m_occupant->NeighborCellJustRevived(this);
}

// The goals are told in any case, but the banner and the sound need a level that is being played.
void Cell::AllLandHealed() {
	GoalManager::AllLandHealed();
	if (!Game::Instance || !Game::Instance->CurrentLevel ||
		Game::Instance->CurrentLevel->m_state != LevelStateID::Playing)
		return;
	if (InLevel_UIEventHandler::Exists())
		InLevel_UIEventHandler::Instance()->ShowBanner(ScriptLocalization::Script::Banner_AllLandHealed());
	AudioManager::Play(&AudioManager::SFX_AllLandHealed);
}

// ---- Healers ----

void Cell::TryInstantHeal() {
	if (Dead())
		DeathComponent()->InstantHeal(1);
}

// The answer says whether there was death to heal, which TryInfiniteHealNeighbors gathers from the
// four sides.
bool Cell::TryInfiniteHeal() {
	if (!Dead())
		return false;
	DeathComponent()->HitByInfiniteHeal();
	return true;
}

bool Cell::TryInfiniteHealNeighbors() {
	bool healed = false;
	// The |= works out its right side each time, so all four neighbors are healed. Joining them
	// with || would stop at the first success.
	for (Ref<Cell> neighbor : {m_left, m_right, m_up, m_down})
		healed |= neighbor && neighbor->TryInfiniteHeal();
	return healed;
}

// A missing neighbor, as at the edge of the board, does not count as living.
bool Cell::HasAnyLivingNeighbors() const {
	for (Ref<Cell> neighbor : {m_left, m_right, m_up, m_down})
		if (neighbor && !neighbor->Dead())
			return true;
	return false;
}

bool Cell::HasAnyEmptyAdjacentLivingCells() const {
	for (Ref<Cell> neighbor : {m_left, m_right, m_up, m_down})
		if (neighbor && neighbor->EmptyAndAlive())
			return true;
	return false;
}

// An object belongs to the one cell that holds its root position, however large it is. The result
// is a list of its own, so callers may change OffGridObjects while they walk it.
Cell::DrawnObjects Cell::GetOffGridObjectsAboveMe() const {
	DrawnObjects above;
	for (const Ref<DrawnObject> &object : DrawnObject::OffGridObjects)
		if (object && object->Root() && ContainsPoint(object->Root()->Position()))
			above.push_back(object);
	return above;
}

// ---- The meter that shows how the land dies ----

void Cell::TryShowDeadeningMeter() {
	// Restarted by each push, even when the meter is already up, so the meter goes only after a
	// full time-out without progress.
	m_deadeningMeterTimeOutTimer = Timer(k_deadingMeterTimout);
	if (m_deadeningMeter)
		return;
	Ref<Component_ProgressMeter> meter = Object()->Add<Component_ProgressMeter>();
	meter->Init(Object(), PrefabDB::kPrefabName_ProgressBar_InWorld_DeadeningTile, 0.4f, true);
	SetDeadeningMeter(meter);
	ParticleManager::AddLoopedParticlesTo(PrefabDB::kPrefabName_ParticlesTileDeadeningInProgress, Object(),
										  UniqueCellID());
}

void Cell::TryDestroyDeadeningMeter() {
	if (!m_deadeningMeter)
		return;
	m_deadeningMeter->DetachProgressBar();
	SetDeadeningMeter(nullptr);
	// The timer lives as long as the meter: it is set before the meter is and dropped along with
	// it. Update counts on that when it uses the timer without a test.
	m_deadeningMeterTimeOutTimer.reset();
	ParticleManager::RemoveLoopedParticlesFrom(PrefabDB::kPrefabName_ParticlesTileDeadeningInProgress, Object(),
											   UniqueCellID(), true);
}

// Only a cell with a meter has anything to do in a frame.
void Cell::SetDeadeningMeter(Ref<Component_ProgressMeter> meter) {
	m_deadeningMeter = meter;
	SetEnabled(bool(meter));
}

// The meter may have been put up before Start runs, so its presence decides; switching off
// outright would leave such a meter frozen.
void Cell::Start() {
	SetEnabled(bool(m_deadeningMeter));
}

void Cell::Update() {
	if (!m_deadeningMeter)
		return;
	if (Ref<engine::Slider> bar = m_deadeningMeter->ProgressBarSlider)
		bar->SetValue(m_deadeningProgressPercent);
	m_deadeningMeterTimeOutTimer->Update(engine::Clock::Delta());
	// Running out of time takes away the meter but not the progress, so a later push goes on from
	// the same value.
	if (m_deadeningMeterTimeOutTimer->Done())
		TryDestroyDeadeningMeter();
}
