// An object takes a footprint, and gives it up.

#include "board/grid/Board.h"
#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"

// Ties an object to a group of board cells and releases it again. Taking a footprint first vacates
// the old one, then records the new one as both the current and the target cell, and last tells
// the cells. An object in the overlapping slot also remembers the regular place it came from, and
// saving prefers that place while it is still free.
void DrawnObject::OccupyMetaCell(const MetaCell &newMetaCell, bool useOverlappingSlot) {
	if (!RequiresCellPlacement()) {
		Globals::ReportError("Trying to make object " + ToString() +
							 " occupy a cell when it isn't a cell-placeable item.");
		return;
	}
	if (!newMetaCell) {
		Globals::ReportError("In OccupyMetaCell newMetaCell was null.");
		return;
	}
	// The caller may have handed over this object's own field.
	MetaCell place = newMetaCell;
	if (place.IsFullyOccupiedBy(this, true)) {
		m_targetMetaCell = place;
		return;
	}
	// Only a regular place is remembered, so going from one overlap to the next keeps the first.
	if (useOverlappingSlot && m_metaCell && !m_metaCell.IsOverlapObject(this))
		m_placeBeforeOverlap = m_metaCell;
	VacateMetaCell();
	m_metaCell = m_targetMetaCell = place;
	if (useOverlappingSlot)
		place.SetOverlapOccupant(this);
	else
		place.SetOccupant(this);
}

void DrawnObject::VacateMetaCell() {
	if (!m_metaCell)
		return;
	// A target elsewhere is kept, so the object can still move there.
	if (m_targetMetaCell == m_metaCell)
		m_targetMetaCell = MetaCell();
	// When the board has gone first, only the object's own record is cleared.
	if (Board::Exists())
		m_metaCell.Vacate(this);
	m_metaCell = MetaCell();
}

bool DrawnObject::TryOccupyTargetCell() {
	if (!m_targetMetaCell || !m_targetMetaCell.CanBeOccupiedBy(this))
		return false;
	OccupyMetaCell(m_targetMetaCell);
	return true;
}

bool DrawnObject::TryOverlapOccupyTargetCell() {
	if (!m_targetMetaCell || !m_targetMetaCell.CanBeOverlapOccupiedBy(this))
		return false;
	OccupyMetaCell(m_targetMetaCell, true);
	return true;
}

MetaCell DrawnObject::PlaceToSave() {
	if (!m_metaCell || !m_metaCell.IsOverlapObject(this))
		return m_metaCell;
	if (m_placeBeforeOverlap && m_placeBeforeOverlap.CanBeOccupiedBy(this))
		return m_placeBeforeOverlap;
	// Something has fallen there meanwhile.
	MetaCell free = Board::Instance()->GetEmptyMetaCellNear(
		m_metaCell, true, -1, m_metaCell.m_widthInCells, m_metaCell.m_heightInCells,
		CellProximitySearchTypeID::PreferCloser, CellAdjacencySearchTypeID::PreferAdjacent, false, true);
	return free ? free : m_metaCell;
}
