// Who may stand in a cell, who comes and who leaves.
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "engine/core/Template.h"
#include "foundation/Reports.h"
#include "foundation/assets/PrefabDB.h"
#include "level/goals/GoalManager.h"
#include "level/land/CloudDungeon.h"
#include "level/land/Component_FilledWithDeath.h"
#include "level/land/Component_KeyObject.h"

#include <algorithm>

using engine::Ref;

namespace {

// Keeps a cell from being listed twice, as when ClearOccupant is called on a cell that is already
// empty.
void AddOnce(Board::Cells &list, Ref<Cell> cell) {
	if (std::ranges::find(list, cell) == list.end())
		list.push_back(cell);
}

std::string Describe(Ref<DrawnObject> object) {
	return object ? object->ToString() : "";
}

} // namespace

// An object does not stand in its own way, so it may move to a place that partly covers its old
// one. A locked keyhole takes only what fits it.
bool Cell::CanBeOccupiedBy(Ref<DrawnObject> obj) const {
	if (Dead() || (IsLockedKeyhole() && !CloudDungeon::FitsKeyhole(obj, *this)))
		return false;
	return !Occupied() || m_occupant == obj;
}

bool Cell::CanBeOverlapOccupiedBy(Ref<DrawnObject> obj) const {
	if (Dead() || (IsLockedKeyhole() && !CloudDungeon::FitsKeyhole(obj, *this)))
		return false;
	// It is enough that one of the two takes the other for its like.
	if (Occupied() && m_occupant->Definition != obj->Definition && !m_occupant->IsValidInputCategoryMatch(obj) &&
		!obj->IsValidInputCategoryMatch(m_occupant))
		return false;
	return !OverlapOccupied() || m_overlapOccupant == obj;
}

// Stricter than the two tests above about keyholes: a locked one refuses even the object that fits
// it.
bool Cell::OccupantsCanBePushedOutAndOccupiedBy(Ref<DrawnObject> pusher) const {
	if (Dead() || IsLockedKeyhole())
		return false;
	return !Occupied() || m_occupant == pusher || m_occupant->IsInADraggableState();
}

// The occupant must be cleared first, even if obj is the one already there. On refusal nothing
// changes. Here obj must not be null, since it is used once the cell is taken.
bool Cell::SetOccupant(Ref<DrawnObject> obj) {
	if (Occupied()) {
		Globals::ReportError("Trying to set the occupant of a cell that's already full.\nExisting occupant: " +
							 ::Describe(m_occupant) + "\nNew occupant: " + ::Describe(obj));
		return false;
	}
	m_occupant = obj;
	SetOccupant_TryKeyholeEffects(obj);
	std::erase(m_board->EmptyCells, this);
	std::erase(m_board->EmptyLivingCells, this);
	obj->TryAddDeathComponents();
	return true;
}

void Cell::SetOccupant_TryKeyholeEffects(Ref<DrawnObject> obj) {
	// Particles that are already pending stop a second set from being made over them.
	if (!IsLockedKeyhole() || m_pendingPlacementParticles || !CloudDungeon::FitsKeyhole(obj, *this))
		return;
	m_pendingPlacementParticles =
		engine::InstantiateAt(PrefabDB::GetPrefab(PrefabDB::kPrefabName_Particles_KeyholdPendingUnlock), {X(), Y(), 0});
	if (KeyObjectSilhoutte)
		KeyObjectSilhoutte->ValidUnlockPending();
}

void Cell::TryRemovePendingKeyholeParticles() {
	if (m_pendingPlacementParticles)
		engine::Destroy(m_pendingPlacementParticles);
	m_pendingPlacementParticles = nullptr;
	if (KeyObjectSilhoutte)
		KeyObjectSilhoutte->ValidUnlockPending_Ended();
}

// The lists of empty cells are left alone: an overlap occupant does not make a cell count as
// occupied.
bool Cell::SetOverlapOccupant(Ref<DrawnObject> obj) {
	if (OverlapOccupied()) {
		Globals::ReportError("Trying to set the Overlap Occupant of a cell that's already got one.\nExisting Overlap "
							 "Occupant: " +
							 ::Describe(m_overlapOccupant) + "\nNew Overlap Occupant: " + ::Describe(obj));
		return false;
	}
	m_overlapOccupant = obj;
	return true;
}

void Cell::ClearOccupant() {
	Ref<DrawnObject> leaving = m_occupant;
	// Emptied before the heal below, so that whatever the heal sets off sees the cell as free.
	// CellReturnedToLife, for one, asks Occupied() to decide whether the cell goes into
	// EmptyLivingCells.
	m_occupant = nullptr;
	AddOnce(m_board->EmptyCells, this);
	if (Dead()) {
		// Pulling an object off dead land heals the land, but it counts toward the goals only if
		// there really was an object.
		DeathComponent()->InstantHeal(k_pointMultiplierForHealingDeadTileByPullingObjectFromIt);
		if (leaving)
			GoalManager::MatchOnDeadLand(leaving);
	} else {
		// Dead() is asked before the heal, so this branch is for cells that were alive when the
		// object left.
		AddOnce(m_board->EmptyLivingCells, this);
	}
	TryRemovePendingKeyholeParticles();
}

void Cell::ClearOverlapOccupant() {
	m_overlapOccupant = nullptr;
	TryRemovePendingKeyholeParticles();
}
