// Like objects that touch a footprint, and those that touch them.
#include "board/grid/Cell.h"
#include "board/grid/MetaCell.h"
#include "board/kinds/MatchObjectDefinition.h"
#include "board/object/DrawnObject.h"

using engine::Ref;

namespace {

// The cells that touch the footprint from outside, in the order in which partners are found. What is found may change
// the board, so no reference into it is kept.
template <class F>
void VisitOuterNeighbors(const MetaCell &footprint, F &&visit) {
	int lastColumn = footprint.m_widthInCells - 1;
	int lastRow = footprint.m_heightInCells - 1;
	for (int column = 0; column <= lastColumn; column++)
		for (int row = 0; row <= lastRow; row++) {
			Ref<Cell> cell = footprint.CellAt(column, row);
			if (column == 0 && cell->m_left)
				visit(*cell->m_left);
			if (column == lastColumn && cell->m_right)
				visit(*cell->m_right);
			if (row == 0 && cell->m_down)
				visit(*cell->m_down);
			if (row == lastRow && cell->m_up)
				visit(*cell->m_up);
		}
}

} // namespace

void MetaCell::FindAvailableMatchesFor_Recursive(engine::Def<MatchObjectDefinition> definition,
												 std::vector<Ref<DrawnObject>> &matchPartners,
												 Ref<DrawnObject> requesterToIgnore) const {
	VisitOuterNeighbors(*this,
						[&](Cell &cell) { cell.RecursiveFindMatches(definition, matchPartners, requesterToIgnore); });
}

void MetaCell::FindAvailableMatchesFor_Recursive_NoReservation(engine::Def<MatchObjectDefinition> definition,
															   std::vector<Ref<DrawnObject>> &matchPartners,
															   Ref<DrawnObject> requester,
															   std::unordered_set<Ref<Cell>> &cellsChecked) const {
	VisitOuterNeighbors(*this, [&](Cell &cell) {
		cell.RecursiveFindMatches_NoReservation(definition, matchPartners, requester, cellsChecked);
	});
}
