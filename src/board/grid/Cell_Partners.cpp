// The search for merge partners, from cell to cell.

#include "board/grid/Cell.h"
#include "board/object/DrawnObject.h"
#include "foundation/Reports.h"

using engine::Ref;

namespace {

// Either the kind is the same or the requester accepts the occupant by category. The occupant is
// not asked in return, unlike in CanBeOverlapOccupiedBy.
bool IsLike(Ref<DrawnObject> occupant, engine::Def<MatchObjectDefinition> definition, Ref<DrawnObject> requester) {
	return occupant->Definition == definition || requester->IsValidInputCategoryMatch(occupant);
}

// A partner without a footprint stays in the list of matches; the search just cannot spread from
// it.
bool VerifyFootprint(Ref<DrawnObject> partner) {
	if (!partner->m_metaCell)
		Globals::ReportError("ERROR: Found a match partner through a cell, but the partner's m_metaCell is null: " +
							 partner->ToString());
	return bool(partner->m_metaCell);
}

} // namespace

// Cell and MetaCell call each other in turn: a cell adds its occupant, whose footprint then visits
// the cells around it. No visited cells are kept, so the claim is what ends the search. An object
// that could be claimed twice would send it back and forth between two neighbors.
void Cell::RecursiveFindMatches(engine::Def<MatchObjectDefinition> definition, DrawnObjects &matchPartners,
								Ref<DrawnObject> requesterToIgnore) {
	Ref<DrawnObject> occupant = m_occupant;
	// The claim comes last because it leaves a mark on the object; unlike occupants must not be
	// claimed.
	if (!occupant || !IsLike(occupant, definition, requesterToIgnore) || !occupant->TryClaimForMatch(requesterToIgnore))
		return;
	matchPartners.push_back(occupant);
	if (VerifyFootprint(occupant)) {
		// A copy, so the walk keeps its bounds even if the object's m_metaCell changes during the
		// search.
		MetaCell footprint = occupant->m_metaCell;
		footprint.FindAvailableMatchesFor_Recursive(definition, matchPartners, requesterToIgnore);
	}
}

void Cell::RecursiveFindMatches_NoReservation(engine::Def<MatchObjectDefinition> definition,
											  DrawnObjects &matchPartners, Ref<DrawnObject> requester,
											  std::unordered_set<Ref<Cell>> &cellsChecked) {
	// With no claims to stop it, this search ends by the set, which must be shared through the
	// whole search and start empty for a new one.
	if (!cellsChecked.insert(this).second)
		return;
	Ref<DrawnObject> occupant = m_occupant;
	if (!occupant || !IsLike(occupant, definition, requester))
		return;
	matchPartners.push_back(occupant);
	if (VerifyFootprint(occupant))
		occupant->m_metaCell.FindAvailableMatchesFor_Recursive_NoReservation(definition, matchPartners, requester,
																			 cellsChecked);
}

// ---- Off the grid ----

bool Cell::CheckForOffGridMatchPartners(Ref<DrawnObject> master, DrawnObjects &matchPartners,
										Ref<DrawnObject> requesterToIgnore) {
	// What is here may be left from an earlier search for another kind.
	if (m_offGridMatchObjects.empty() || !m_offGridMatchObjects.front() ||
		m_offGridMatchObjects.front()->Definition != master->Definition)
		return false;
	bool found = false;
	// Walks a copy, since a claim may change the list. Only the first entry's kind was compared
	// above, so the list is taken to hold one kind at a time.
	for (Ref<DrawnObject> object : DrawnObjects(m_offGridMatchObjects))
		if (object && object != master && object->TryClaimForMatch(requesterToIgnore)) {
			matchPartners.push_back(object);
			found = true;
		}
	return found;
}

// The neighbors are asked even if nothing was found here, as the master may be alone in its cell.
void Cell::FindAvailableMatchesFor_OffGrid(Ref<DrawnObject> master, DrawnObjects &matchPartners,
										   Ref<DrawnObject> requesterToIgnore) {
	CheckForOffGridMatchPartners(master, matchPartners, requesterToIgnore);
	for (Ref<Cell> neighbor : {m_left, m_right, m_up, m_down})
		if (neighbor)
			neighbor->RecursiveFindMatches_OffGrid(master, matchPartners, requesterToIgnore);
}

void Cell::RecursiveFindMatches_OffGrid(Ref<DrawnObject> master, DrawnObjects &matchPartners,
										Ref<DrawnObject> requesterToIgnore) {
	// Spreads only from a cell that gave a new partner, so one cell without any breaks the chain,
	// and a cell whose objects are all claimed ends it.
	if (!CheckForOffGridMatchPartners(master, matchPartners, requesterToIgnore))
		return;
	for (Ref<Cell> neighbor : {m_left, m_right, m_up, m_down})
		if (neighbor)
			neighbor->RecursiveFindMatches_OffGrid(master, matchPartners, requesterToIgnore);
}
