// What stands in the way steps aside, goes elsewhere, or trades its place.

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"
#include "ui/motion/ObjectAnim.h"

#include <algorithm>

using engine::Ref;

namespace {

// Makes room on the board in three ways: a push shown while an object is held over others, an
// eviction when it is dropped on them, and an exchange of two places. The push list drives
// animation and gives up no cells. Eviction and exchange do change the grid, and both keep one
// order: everyone concerned vacates, the moving object is placed, and the displaced one looks for
// a new place last, when the grid already shows what is taken.
MetaCell FreePlaceFor(const DrawnObject &object, const MetaCell &near, int radius) {
	return Board::Instance()->GetEmptyMetaCellNear(
		near, true, radius, object.Definition->WidthInTiles, object.Definition->HeightInTiles,
		CellProximitySearchTypeID::PreferCloser, CellAdjacencySearchTypeID::PreferAdjacent, false, true);
}

} // namespace

// ---- Stepping aside, while the finger is down ----

void DrawnObject::ClearCurrentPushList() {
	// Taking the last entry each time keeps the index valid, and going through RemoveFromPushList
	// also stops the animation of each one.
	while (!m_pushList.empty())
		RemoveFromPushList(int(m_pushList.size()) - 1);
}

void DrawnObject::UpdatePushListForNewTargetMetaCell() {
	DrawnObjects inTheWay = m_targetMetaCell.GetOccupants();
	// The object may itself stand on part of its target, and must not push itself.
	std::erase(inTheWay, Ref<DrawnObject>(this));
	// Backwards, so that an erased entry does not shift those still to be checked. Objects in both
	// the old and the new list are left alone, so their animation does not start again.
	for (size_t i = m_pushList.size(); i-- > 0;)
		if (std::ranges::find(inTheWay, m_pushList[i]) == inTheWay.end())
			RemoveFromPushList(int(i));
	for (const Ref<DrawnObject> &pushed : inTheWay)
		if (std::ranges::find(m_pushList, pushed) == m_pushList.end())
			AddToPushList(pushed, m_targetMetaCell);
}

void DrawnObject::AddToPushList(Ref<DrawnObject> newPushedObj, const MetaCell &pushZone) {
	m_pushList.push_back(newPushedObj);
	ObjectAnim::PlayPushed(newPushedObj, pushZone);
}

void DrawnObject::RemoveFromPushList(int atIndex) {
	// Held in a reference of its own, because the erase drops the list's entry before the
	// animation is stopped. A bad index throws here, with the list still whole.
	Ref<DrawnObject> released = m_pushList.at(size_t(atIndex));
	m_pushList.erase(m_pushList.begin() + atIndex);
	if (released)
		ObjectAnim::StopPushed(released);
}

// ---- Making room ----

bool DrawnObject::TryOccupyTargetMetaCellByPushingOccupants() {
	const MetaCell target = m_targetMetaCell;
	if (!target || !target.OccupantsCanBePushedOutAndOccupiedBy(this))
		return false;
	// Listed before anyone vacates, since afterwards the cell no longer names them.
	DrawnObjects pushed = target.GetOccupants();
	std::erase(pushed, Ref<DrawnObject>(this));
	for (const Ref<DrawnObject> &occupant : pushed)
		occupant->VacateMetaCell();
	UpdateDragOrClickTargetCell(target, false, false, true);
	// Only after this object has taken the cell, or the search could offer an evicted one its old
	// place again.
	for (const Ref<DrawnObject> &occupant : pushed)
		occupant->ForcePushHomelessObjectToNewLocationOrOrb(target);
	return true;
}

void DrawnObject::TryOccupyTargetMetaCellByPushingOccupants_OtherwiseInvalidPlacementDrop() {
	if (!TryOccupyTargetMetaCellByPushingOccupants())
		InvalidPlacementDrop();
}

void DrawnObject::ForcePushHomelessObjectToNewLocationOrOrb(const MetaCell &nearCell) {
	if (m_metaCell) {
		Globals::ReportError("Calling ForcePushHomelessObjectToNewLocationOrOrb() on an object that still has a meta "
							 "cell. That's unexpected.\nObject: " +
							 ToString() + " in cell " + m_metaCell.ToString());
		// After the report the stray cell is given up, so the object's old footprint does not
		// block the search below.
		VacateMetaCell();
	}
	if (MetaCell place = FreePlaceFor(*this, nearCell, -1))
		UpdateDragOrClickTargetCell(place, false, true, true);
	else if (!GoIntoLootOrb())
		// An orb has no place to fly to any more, and stays where it is.
		SetMatchState(MatchStateID::Idle);
}

// ---- Trading places ----

bool DrawnObject::TrySwapObjectWith_OrMatchOverlap(Ref<DrawnObject> obj) {
	if (!obj)
		return false;
	if (obj == this) {
		Globals::ReportError("Trying to run TrySwapObjectWith_OrMatchOverlap() on the same object as itself: " +
							 ToString());
		return false;
	}
	auto canMove = [](const DrawnObject &one) {
		return one.m_metaCell && one.RequiresCellPlacement() && one.IsInADraggableState();
	};
	if (!canMove(*this) || !canMove(*obj))
		return false;
	// Kept as a copy, since the other object's cell changes as soon as things move.
	const MetaCell place = obj->m_metaCell;
	// Two of a kind with enough partners at that place are matched by overlap; a swap is what
	// remains for all other pairs.
	if (obj->Definition == Definition && place.CanBeOverlapOccupiedBy(this) &&
		CheckForEnoughMatchPartnersWithRespectToCell(place)) {
		UpdateDragOrClickTargetCell(place, true, true, false);
		return true;
	}
	return SwapMetaCellsWith(obj);
}

bool DrawnObject::SwapMetaCellsWith(Ref<DrawnObject> obj) {
	if (obj == this) {
		Globals::ReportError("Trying to run SwapMetaCellsWith() on the same object as itself: " + ToString());
		return false;
	}
	// Both places are needed after the vacating: to put everything back on failure, and as the
	// spot near which the other object settles.
	const MetaCell mine = m_metaCell;
	const MetaCell theirs = obj->m_metaCell;
	VacateMetaCell();
	obj->VacateMetaCell();
	// With both objects off the grid, the footprint found may cover cells that either of them has
	// just left.
	MetaCell place = FreePlaceFor(*this, theirs, 0);
	if (!place) {
		OccupyMetaCell(mine);
		obj->OccupyMetaCell(theirs);
		return false;
	}
	UpdateDragOrClickTargetCell(place, true, true, true);
	// The other object gets a free place near the old one, not surely that very cell, and may end
	// in an orb. So true means that this object has moved, not that the two cells were exchanged
	// exactly.
	obj->ForcePushHomelessObjectToNewLocationOrOrb(mine);
	return true;
}
